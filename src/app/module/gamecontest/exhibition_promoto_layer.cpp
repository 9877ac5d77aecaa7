// A stand at a show. For a minute the player taps it to draw a crowd, which wanders off again all the while.
#include <random>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/net_status.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/pass_detail_1.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/gamecontest/contest_stage.h"
#include "app/module/gamecontest/heat.h"
#include "app/net/commands/gamecontest.h"
#include "stage/bars.h"
#include "stage/canvas.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Passes a minute of tapping to heat_ and shows what it says. Each tap may light stars, each
// second lets some heat leak away, and both redraw the bar and the crowd. The show ends when the
// time is up or the third star is reached; then the stand is shut and the taps are sent, and the
// stage is over once the answer or the result is there. Chains of quick taps change only the
// effects.
constexpr int seconds = 60, levels = 4, chains_for_streak = 7, rows = 4;
constexpr double quick = 0.5;  // seconds between two taps of one chain
constexpr int above = 999;
constexpr const char* effects[] = {"tuiguangdianji", "tuiguanglizi"};  // of each level

class ExhibitionPromotoLayer final : public ContestStage {
 public:
  explicit ExhibitionPromotoLayer(const StageCall& call) : ContestStage("gamecontest/ExhibitionPromoto", call, {.failed = "PASS_GAME_FAILED2", .pause = 2}) {
    window_->child<Label>("title")->setText(row_->name);
    window_->child("rule")->onTouch(app.commClickHandler([] { helper::pop::rule({.title = LANG("PASS_TYPE_NAME_1"), .content = LANG("PASS_HOT_TUI_RULE")}); }));
    begin_->child<Label>("name")->setText(LANG("PASS_HOT_TUI_BEGIN"));
    setRich(*begin_->child<Label>("need"), "<*1>" + helper::mystring::grouped(detail_->b_cost));
    begin_->onTouch(app.commClickHandler([this] { begin(detail_->b_cost); }));
    const int64_t needs[] = {detail_->star1, detail_->star2, detail_->star3};
    for (int i = 1; i <= 3; ++i) {
      const auto mark = star(i);
      // The same scale as the bar's, so the bar reaches a star when its heat is reached: a need of
      // 50 out of 200 on a width of 400 stands at x = 100.
      mark->setPosition(progress_->size().w * float(needs[i - 1]) / float(detail_->need_heat), mark->position().y);
      setRich(*mark->child<Label>("num"), "<gb>" + std::to_string(needs[i - 1]));
    }
    for (int level = 1; level <= levels; ++level)  // their pictures are there before the first tap
      after(0.3f + 0.1f * float(level), [level] {
        for (const char* name : effects) helper::animation::createByName(name + std::to_string(level));
      });
    stand_->child("time_bg")->setVisible(false);
    stand_->setTouchable(false);
    stand_->onTouch([this](Node&, const Touch& touch) {
      // Counts on the press, not the release, in the stand's own coordinates, as the effects are
      // added there.
      if (touch.phase == Touch::began) tapped(stand_->toLocal(touch.at));
    });
  }

 private:
  Ref<Node> star(int number) { return progress_->child("star" + std::to_string(number)); }

  // ---- The minute ----
  void started(const PassDetailInfo&) override {
    begin_->setVisible(false);
    window_->child("tip2")->setVisible(false);
    const auto host = helper::armature::createByName("secretary");
    host->setPosition(346, 200);
    host->play("front_stand");
    stand_->child("scene")->add(host);
    stand_->setTouchable(true);
    stand_->child("time_bg")->setVisible(true);
    showTime();
    timer_ = every(1, [this] { second(); });
  }
  void second() {
    // Such a second is not counted at all: the clock stands still and no heat leaks.
    if (NetStatus::nobodyTaps()) return;
    ++past_;
    showTime();
    heat_.leak();
    showHeat();
    if (past_ < seconds) return;
    waits_.take();
    shutStand(heat_.percent);
  }
  void showTime() { setRich(*stand_->child<Label>("time_bg/time"), "<*99999>" + helper::time::intToCountDown(seconds - past_, {.color = "w"})); }
  void showHeat(bool tapped = false) {
    progress_->child<Bar>("progress")->setPercent(std::min(100.f, 100 * float(heat_.percent) / float(detail_->need_heat)));
    showCrowd(tapped);
  }

  void rest() {
    unschedule(timer_);
    stand_->setTouchable(false);
  }
  // Nobody taps any more; the server judges.
  void shutStand(int64_t heat) {
    // Shut first, so that no tap or second changes the counts any more. finished also reads from
    // it that the show has ended.
    rest();
    tell(heat);
  }
  void tell(int64_t heat) {
    PassFinishReq taps;
    taps.set_tap_1(heat_.touch_num_list[0]);
    taps.set_tap_2(heat_.touch_num_list[1]);
    taps.set_tap_3(heat_.touch_num_list[2]);
    taps.set_heat(int32_t(heat));
    finish(taps);
  }

  void closedWhileRunning() override {
    askToLeave(LANG("PASS_TYPE_NAME_1"), [this] { tell(heat_.touch_num); });
  }
  void finished(bool) override {
    // A stand that can still be tapped means the question about leaving sent the taps; then the
    // stage waits for resulted.
    if (!stand_->touchable()) over();  // the result follows; should it be lost, he may leave
  }
  void resulted() override {
    // The result may come without shutStand having run, so the clock and the stand are stopped
    // here too.
    rest();
    over();
  }

  // ---- A tap ----
  void tapped(Point at) {
    const int stars = heat_.tap();
    for (int i = 1; i <= stars; ++i) light(i);
    showHeat(true);
    showGain();
    std::uniform_int_distribution<int> aside(-20, 20);
    showEffects(at + Point{float(aside(chance())), float(aside(chance()))});
    if (stars == 3) shutStand(heat_.touch_num);
  }

  void light(int number) {
    // lit_ only grows, so leaking heat never takes a star back. With lit_ at 1, number 2 gets 1
    // back, goes on and leaves 2; a second call with 2 stops here.
    if (std::exchange(lit_, std::max(lit_, number)) >= number) return;
    const auto picture = star(number)->child<Sprite>("star");
    picture->setPicture("#GameContest/img_star_light");
    helper::action::scalePop(*picture);
    helper::music::playSound("star_gained");
  }

  // The higher the heat, the more rows of people, who hop at each tap.
  void showCrowd(bool hop) {
    enum { coming = 1, hopping };
    for (int row = 1; row <= rows; ++row) {
      const auto people = stand_->child("scene/crowd_" + std::to_string(row));
      // Row n comes once the heat passes n - 1 quarters: with 100 needed, 30 gives rows 1 and 2,
      // 25 only row 1, and 0 none. Multiplying instead of dividing avoids rounding.
      const bool there = heat_.percent * rows > detail_->need_heat * (row - 1);
      if (there != (row <= rows_)) {
        // A fade in the other direction may still be running.
        people->stop(coming);
        if (!people->visible()) people->setOpacity(0);
        people->setVisible(true);
        people->run(fadeTo(there ? 255 : 0, 0.4f).tagged(coming));
      }
      if (hop && there && !people->running(hopping)) people->run(jumpBy({0, 0}, 5 + 2 * float(row), 1, 0.22f).tagged(hopping));
    }
    // Updated after the loop, which compares with the old count, and by the same test.
    rows_ = 0;
    while (rows_ < rows && heat_.percent * rows > detail_->need_heat * rows_) ++rows_;
  }

  void showGain() {
    const auto gain = make<Sprite>("#GameContest/hot_img");
    const auto number = make<Label>("", 30.f);
    setRich(*number, "<o>+" + std::to_string(detail_->add_count));
    number->setPosition(gain->size().w * 0.62f, gain->size().h / 2);
    gain->add(number);
    gain->setPosition(346, 300);
    gain->run(moveTo({346, 400}, 1).with(fadeOut(1)).then(removeSelf()));
    stand_->add(gain, above);
  }

  void showEffects(Point at) {
    // Must be read before last_tap_ is set to now. The first tap has none before it to be chained
    // to.
    const bool chained = heat_.touch_num > 1 && now() - last_tap_ <= quick;
    last_tap_ = now();
    if (!chained) {
      if (const auto streak = stand_->find("big_tx")) streak->remove();
      four_combo_num_ = 0;
      combo_num_ = heat_.touch_num == 1 ? 1 : 0;
      return burst(1, at);
    }
    // The first chain bursts at levels 1, 2, 3, 4 and then 1 again; at the fourth combo_num_ turns
    // to 0, which stands for level 4 below.
    if (++combo_num_ == levels) {
      combo_num_ = 0;
      ++four_combo_num_;
    }
    burst(combo_num_ ? combo_num_ : levels, at);
    // Seven fours, so the first chain gets there at its 28th tap, and each further tap of it
    // starts the streak anew.
    if (four_combo_num_ >= chains_for_streak) showStreak();
  }
  void burst(int level, Point at) {
    helper::music::playSound("coin_" + std::to_string(level));
    for (const char* name : effects) {
      const auto effect = helper::animation::createByName(name + std::to_string(level), removeSelf());
      effect->setPosition(at);
      stand_->add(effect, above);
    }
  }
  void showStreak() {
    // Only one streak at a time, so that the name big_tx finds the one on show.
    if (const auto last = stand_->find("big_tx")) last->remove();
    const auto streak = helper::animation::createByName("tuiguangxiantiao", removeSelf());
    streak->setName("big_tx");
    streak->setPosition(stand_->centre() + Point{-8, 30});
    streak->run(wait(0.5f).then(fadeOut(0.3f)));
    stand_->add(streak, above);
  }

  const csv::Row<csv::PassDetail1> detail_ = csv::pass_detail_1(row_->detail_id);
  // Built in this order: window_ before the nodes found in it, and detail_ before heat_, which
  // takes it.
  Ref<Node> window_ = main_node->child("img_bg"), stand_ = window_->child("hall/bg"), progress_ = window_->child("star_progress");
  Ref<Button> begin_ = window_->child<Button>("begin");
  Hold waits_{*this, {PASS_FINISH, PASS_RESULT_NOTIFY}, {.coins = false, .spinner = true}};
  Heat heat_{*detail_};
  int past_ = 0, timer_ = 0;                // seconds
  int lit_ = 0;                             // stars
  int rows_ = 0;                            // of people
  int combo_num_ = 0, four_combo_num_ = 0;  // taps of the chain that goes on, and how many fours of them
  double last_tap_ = 0;
};
WINDOW(doors::tappingStage, ExhibitionPromotoLayer);

}  // namespace
