// Before a game begins, somebody boasts. The player lets it be, or bets on him: what he boasts of gets better, or there is one bug more.
#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/even_lines.h"
#include "app/component/long_toucher.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/config/prices.h"
#include "app/csv/tables/challenge.h"
#include "app/csv/tables/employee.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/studio/making.h"
#include "app/net/commands/develop.h"
#include "stage/bars.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

using prices::least_stake, prices::most_stake;
// A part is a number from 1 to 6 and a line a number from 1 to 5; together they are the key of a
// row in the challenge table.
constexpr int parts = 6, lines = 5;  // parts of the work; what can be said of each
constexpr std::array part_icons = {"#ui/book", "#ui/paint", "#ui/note", "#ui/bulb", "#ui/target", "#ui/chip"};

// Sends the prepared game as the whole request. No window is closed here: each caller sees to that
// itself, either before the call or when DEVELOP_START is answered.
void begin(const DevelopStart& game) {
  app.net.send<DEVELOP_START>([&](auto& request) { request = game; });
}

// What the three windows have in common: who it is, and of what he speaks.
class Challenge : public PopupLayer {
 protected:
  // The part is clamped before anything uses it, because it later serves as an index: 0 becomes 1,
  // and 9 becomes 6. The game is copied, so the window doesn't depend on whoever opened it.
  Challenge(Options options, int64_t who, int part, const DevelopStart& game)
      : PopupLayer("studio/StudioWorkChallenge", std::move(options)), who_(who), part_(std::clamp(part, 1, parts)), game_(game) {
    window_->child<Label>("title")->setText(LANG("STUDIO_WORK_CHALLENGE_TYPE", part_));
    helper::action::panelComeIn(*main_node);
    listen<DEVELOP_LIST>([this](const auto&) {  // it may have begun as the link broke
      // A list without a game for this company leaves the window open. If there is one, the way
      // back is emptied before closing, so that no earlier window of the challenge comes up again.
      if (!global->develop.getDevelop(game_.company_no())) return;
      back = {};
      removePopSelf();
    });
  }
  void askServer() override {}  // the game that was set up has no other way to begin
  auto kind() const {
    const auto& one = global->employee.getEmployee(who_);
    // For an employee who is no longer found, kind 0 is looked up, so callers must test the row
    // before they use it.
    return csv::employee(one ? EmployeeManager::kindOf(one->employee_id()) : 0);
  }
  void showHero() {
    const auto row = kind();
    if (!row) return;
    helper::logic::setQualityName(*window_->child<Label>("hero_name"), row->name, int(row->quality));
    helper::armature::createHalf(row->ui_action, *window_->child("hero_panel"));
  }
  // Declines the bet, so no data points are staked. Nothing closes here; the windows go on when
  // the answer to DEVELOP_CHALLENGE arrives.
  void quit() {
    app.net.send<DEVELOP_CHALLENGE>([this](auto& request) {
      request.set_company_no(game_.company_no());
      request.set_is_quit(true);
      request.set_data_point(0);
    });
  }

  int64_t who_;
  int part_;
  DevelopStart game_;
  Ref<Node> window_ = main_node->child("img_bg");
};

// ---- The boast ----

class StudioWorkChallenge final : public Challenge {
 public:
  StudioWorkChallenge(int64_t who, int part, const DevelopStart& game) : Challenge({.pop_layer = 2}, who, part, game) {
    setName("StudioWorkChallenge");
    showHero();
    // One of the five lines for this part is drawn at random each time the window is built, so
    // coming back from the bet may show another.
    if (const auto row = csv::challenge(part_, stage::random(1, lines))) setEven(*window_->child<Label>("guide_bg/tex1"), "<bb>" + std::string(row->doc));
    if (const auto& one = global->employee.getEmployee(who)) {
      const auto values = abilities(one->attrs());
      // Labels count from 1 and values from 0: tex1 shows values[0], tex6 shows values[5].
      for (int i = 1; i <= parts; ++i)
        setRich(*window_->child<Label>("panel2/tex" + std::to_string(i)), LANG("STUDIO_WORK_STAFF_DOC", i, {{"num", double(values[size_t(i) - 1])}}));
    }
    window_->child("give_up")->onTouch(app.commClickHandler([this] { quit(); }));
    // Who, part and game are copied into the inner function, so opening the next window doesn't
    // need this one to be alive.
    window_->child("challenge")->onTouch(app.commClickHandler([this] {
      goOn(*this, [who = who_, part = part_, game = game_] { doors::studioWorkChallengeDetail(who, part, game); });
    }));
    // An answer without a type begins the game at once, one with a type is left alone. A failed
    // request takes the same way as giving up.
    listen<DEVELOP_CHALLENGE>(
        [this](const auto& answer) {
          if (!answer.type()) start();
        },
        [this] { start(); });  // there is no other way out
  }

 private:
  // This window closes before the request goes out, while the two later ones stay until
  // DEVELOP_START has been answered.
  void start() {
    removePopSelf();
    begin(game_);
  }
};
WINDOW(doors::studioWorkChallenge, StudioWorkChallenge);

// ---- The bet ----

class StudioWorkChallengeDetail final : public Challenge {
 public:
  // Uses the same layout as the boast, with the abilities in panel2 exchanged for the stake in
  // panel1 and the boast for two other texts.
  StudioWorkChallengeDetail(int64_t who, int part, const DevelopStart& game) : Challenge({.mask_closable = true, .pop_layer = 2}, who, part, game) {
    setName("StudioWorkChallengeDetail");
    // Closing by a tap beside the window leads back to the boast with the same values. Whatever
    // ends the challenge for good must empty this first.
    back = doors::studioWorkChallenge.back(who, part, game);
    showHero();
    window_->child("panel2")->setVisible(false);
    window_->child("panel1")->setVisible(true);
    window_->child("guide_bg/tex1")->setVisible(false);
    for (const char* text : {"guide_bg/tex2", "guide_bg/tex3"}) window_->child(text)->setVisible(true);
    // Both arrows hand on what step returns, which is false as soon as the stake has reached
    // either end.
    onHold(*window_->child("panel1/left_btn"), [this](Node&, int) { return step(-1); });
    onHold(*window_->child("panel1/right_btn"), [this](Node&, int) { return step(1); });
    window_->child("give_up")->onTouch(app.commClickHandler([this] {
      asked_ = true;
      quit();
    }));
    window_->child("challenge")->onTouch(app.commClickHandler([this] { bet(); }));
    // A step of nothing changes no stake, but fills in the labels and hides the left arrow, as the
    // stake starts at its least.
    step(0);

    // When the request fails, touches are let through again and the window stays, so he can still
    // bet or give up.
    listen<DEVELOP_CHALLENGE>([this](const auto& answer) { onOutcome(answer); }, [] { helper::pop::holdTouches(false); });
    listenTo(DEVELOP_START, [this](int, std::string_view, int error) {
      if (!error) leave();
    });
  }

 private:
  void askServer() override {  // what came of the bet is lost with the link, and counts all the same
    // Both tests are needed: asked_ says that this window sent a challenge, and lost says that its
    // answer is missing. The game then begins without showing an outcome.
    if (asked_ && app.net.lost(DEVELOP_CHALLENGE)) begin(game_);
  }
  bool step(int by) {
    stake_ = std::clamp(stake_ + by, least_stake, most_stake);
    window_->child<Label>("panel1/need_bg/need")->setText(std::to_string(stake_));
    // The percentage is always ten less than the stake: 30 points would show 20%.
    window_->child<Label>("guide_bg/tex3")->setText(std::to_string(stake_ - 10) + "%");
    window_->child("panel1/left_btn")->setVisible(stake_ > least_stake);
    window_->child("panel1/right_btn")->setVisible(stake_ < most_stake);
    return stake_ > least_stake && stake_ < most_stake;
  }
  void bet() {
    // Company and stake are copied, so the request carries the stake as it was when he tapped.
    // Touches are held only once the request really goes out.
    const auto send = [no = game_.company_no(), stake = stake_] {
      helper::pop::holdTouches(true);
      app.net.send<DEVELOP_CHALLENGE>([=](auto& request) {
        request.set_company_no(no);
        request.set_is_quit(false);
        request.set_data_point(stake);
      });
    };
    asked_ = true;
    // For a player short of points, the way back opens this window anew. The stake isn't among its
    // values, so it starts again at the least.
    spend({{ITEM_DATA_POINT, stake_}}, send, {.lack = {.back = doors::studioWorkChallengeDetail.back(who_, part_, game_), .pop_layer = 3, .making = true}});
  }
  // Touches are released before any branch, so no outcome can leave them held. The button is then
  // disabled, because a bet is settled once.
  void onOutcome(const DevelopChallengeResp& answer) {
    helper::pop::holdTouches(false);
    window_->child<Button>("challenge")->setEnabled(false);
    if (!answer.type()) return begin(game_);
    // Without this the boast would be the next window, not the one that shows the outcome.
    back = {};
    goOn(*this, [who = who_, answer, game = game_] { doors::studioWorkChallengeHope(who, answer, game); });
  }
  void leave() {
    back = {};
    removePopSelf();
  }
  int stake_ = least_stake;
  bool asked_ = false;  // else what was lost is another window's
};
WINDOW(doors::studioWorkChallengeDetail, StudioWorkChallengeDetail);

// ---- Two seconds of hope ----

class StudioWorkChallengeHuaMian final : public Challenge {
 public:
  // The outcome is known before the window opens; the two seconds only delay showing it. Its type
  // is passed on as the part, and so decides the icon and the text of a win.
  StudioWorkChallengeHuaMian(int64_t who, const DevelopChallengeResp& outcome, const DevelopStart& game)
      : Challenge({.pop_layer = pop_group::detail}, who, outcome.type(), game), outcome_(outcome) {
    setName("StudioWorkChallengeHuaMian");
    for (const char* gone : {"give_up", "challenge", "panel2", "guide_bg", "hero_panel", "hero_name"}) window_->child(gone)->setVisible(false);
    scene_->setVisible(true);
    sure_->setVisible(true);
    // Disabled until reveal, so the game can't begin before the outcome has been seen.
    sure_->setEnabled(false);
    sure_->onTouch(app.commClickHandler([this] { begin(game_); }));
    if (const auto row = kind()) {
      figure_ = helper::armature::createByName(row->action, {}, 3);
      figure_->setScale(2.1f);
      figure_->setPosition({100, 20});
      figure_->play("front_work");
      scene_->child("panel")->add(figure_);
    }
    const auto bar = progress_->child<Bar>("bar");
    const auto light = progress_->child("progress_guang");
    light->run(wait(0.3f).then(moveTo({progress_->size().w - 40, light->position().y}, 2)));
    // Light and bar share the same wait and duration, so they move together. reveal hangs on the
    // end of the bar, 2.3 seconds after the start.
    bar->run(wait(0.3f).then(percentTo(100, 2)).then(call([this] { reveal(); })));
    // Cuts off the fraction but never shows less than 1: 0.4 gives 1%, 37.9 gives 37%. reveal only
    // hides the bar and the label, so this timer still finds them afterwards.
    progress_->every(0.05f, [this, bar = bar.get()] { progress_->child<Label>("text3")->setText(std::to_string(std::max(1, int(bar->percent()))) + "%"); });
    listenTo(DEVELOP_START, [this](int, std::string_view, int error) {
      error ? closeBeside() : removePopSelf();  // the map tells why it was refused, and he may let it be
    });
  }

 private:
  void reveal() {
    const bool won = outcome_.is_success();
    sure_->setEnabled(true);
    // There is no figure if the employee's row wasn't found.
    if (figure_) figure_->setSpeed(1);
    for (const char* gone : {"bar", "progress_guang", "text3"}) progress_->child(gone)->setVisible(false);
    for (const char* shown : {"img", "text1", "text2"}) progress_->child(shown)->setVisible(true);
    // Part 1 takes the first icon, hence the minus one; the clamp in the base class keeps the
    // index inside the array.
    progress_->child<Sprite>("img")->setPicture(won ? part_icons[size_t(part_) - 1] : "#develop/bug");
    setRich(*progress_->child<Label>("text1"), LANG(won ? "STUDIO_WORK_CHALLENGE_CG" : "STUDIO_WORK_CHALLENGE_SB"));
    setRich(*progress_->child<Label>("text2"),
            won ? LANG("STUDIO_WORK_CHALLENGE_SXGB", part_, {{"num", outcome_.value()}}) : LANG("STUDIO_WORK_CHALLENGE_BUG"));
    const auto what = progress_->child<Label>("text1"), how_much = progress_->child<Label>("text2");  // with their picture in the middle
    // Must follow the two setRich calls, since it measures the laid text. With a label 300 wide
    // and texts of 120 and 180, all moves right by (300 - 180) / 2 = 60.
    progress_->setPosition(progress_->position() + Point{(what->size().w - std::max(what->laid().size.w, how_much->laid().size.w)) / 2, 0});
    helper::action::scalePop(*progress_->child("img"));
    const auto banner = scene_->child<Label>("renwu_title");
    banner->setText(LANG(won ? "STUDIO_WORK_CHALLENGE_WON" : "STUDIO_WORK_CHALLENGE_LOST"));
    banner->setVisible(true);
    const Point rest = banner->position();
    // The resting place is read first; then the banner is lifted by 160 and drops back to it
    // within a second.
    banner->setPosition(rest + Point{0, 160});
    banner->run(moveTo(rest, 1).ease(bounceOut));
    helper::music::playSound(won ? "celebration" : "loss");
    if (!won) return helper::action::shakeNode(*scene_);
    const auto paper = make<Particles>("shower");
    paper->setPosition({scene_->size().w / 2, scene_->size().h + 60});
    scene_->add(paper, 10);
  }

  DevelopChallengeResp outcome_;
  // Order matters: progress_ is looked up in scene_, so scene_ has to be declared before it.
  Ref<Node> scene_ = window_->child("challenge_panel"), progress_ = scene_->child("progress_bg");
  Ref<Button> sure_ = window_->child<Button>("btn_sure");
  Ref<Figure> figure_;
};
WINDOW(doors::studioWorkChallengeHope, StudioWorkChallengeHuaMian);

}  // namespace
