// A road show: up to three people from the company tell a city of its games. How warm the crowd gets is settled as they set out.
#include <array>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/csv/tables/pass_detail_2.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/math.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/gamecontest/contest_stage.h"
#include "app/module/gamecontest/listeners.h"
#include "app/module/gamecontest/road_show.h"
#include "app/module/gamecontest/stage_log.h"
#include "app/system/node_ext.h"

using namespace stage;
using namespace LogicMsg_pb;
using helper::mystring::grouped;

namespace {

// Plays out a show whose whole course is fixed once started has turned the server's heat into
// story_, a list of happenings. tell walks that list by timers, show puts each happening on the
// bar, the listeners and the log, and cheer sends hearts ahead of those that warm the crowd.
// runClock reckons its length from the same list, so story_ must be filled first and left alone
// until over is called.
constexpr size_t places = 3, stars = 3;
constexpr float most_listeners = 12;

class EmployeePromotoLayer final : public ContestStage {
 public:
  explicit EmployeePromotoLayer(const StageCall& call) : ContestStage("gamecontest/EmployeePromoto", call, {.failed = "PASS_FAILED_3", .stays = true}) {
    // Only the rest of the constructor is skipped: the fields are already built, so they have to
    // cope with a missing row. No button is wired in that case, so nothing here reads detail_
    // afterwards.
    if (!detail_) {
      helper::pop::message(LANG("TOO_NEW"));
      return;
    }
    window_->child<Label>("title")->setText(row_->name);
    window_->child<Label>("promoto/des_bg/txt_des")->setText(row_->desc);
    setRich(*start_->child<Label>("txt"), LANG("PASS_EMPLOYEE_PROMOTO", {{"num", grouped(detail_->cost)}}));
    start_->onTouch(app.commClickHandler([this] { setOut(); }));
    gray(*start_, call_.picked.empty());
    for (size_t place = 0; place < places; ++place) fill(place);
    for (size_t star = 0; star < stars; ++star) heat_->child<Label>("num_" + std::to_string(star + 1))->setText(grouped(marks_[star]));
    showHeat(0);
  }

 private:
  // ---- Who goes ----

  void fill(size_t place) {
    const std::string number = std::to_string(place + 1);
    const auto seat = window_->child("staff_" + number);
    seat->onTouch(app.tintClickHandler([this] { pickStaff(doors::promotionStage, places); }));
    // Comes after the handler is set, so that an empty seat can be tapped too.
    if (place >= call_.picked.size()) return;
    const auto& who = call_.picked[place];
    seat->child("add")->setVisible(false);
    const auto card = helper::component::createStaffIcon(who.id(), {.level = who.level(), .scale = seat->size().h / 208});
    card->setPosition(seat->centre());
    seat->add(card);
    const auto figure = figureOf(who);
    figure->skip(float(place) * 0.4f);
    window_->child("street/stand_" + number)->add(figure);
    // Seats are filled in order, so a figure's index is that of its person in picked; cheer counts
    // on it.
    figures_.push_back(figure);
  }

  void setOut() {
    if (call_.picked.empty()) return helper::pop::message(LANG("PASS_STAFF_ONE"));
    begin(detail_->cost, [this](PassStartReq& request) {
      std::string ids;
      // The comma goes before each id but the first: 7 and 12 become 7,12.
      for (const auto& who : call_.picked) ids += (ids.empty() ? "" : ",") + std::to_string(who.id());
      request.set_str_employees(ids);
    });
  }
  void startRefused() override { start_->setEnabled(false); }

  // ---- The show ----

  void started(const PassDetailInfo& play) override {
    start_->setVisible(false);
    window_->child("promoto/des_bg")->setVisible(false);
    window_->child("promoto/list")->setVisible(true);
    story_ = roadShow(play.heat(), int(detail_->heat3));
    runClock();
    tell(0);
  }

  void runClock() {
    const auto clock = window_->child("time");
    clock->setVisible(true);
    // Two seconds for each happening but the last, and one more for each that warms, after the
    // pace of tell: five with two warm ones make 2 * 4 + 2 = 10 seconds.
    const auto warm = std::ranges::count(story_, Happening::warms, &Happening::effect);
    clock->run(tween(float(2 * (story_.size() - 1)) + float(warm), [](Node& self, float part) {
      self.child<Bar>("time_progress")->setPercent(part * 100);
      self.child<Label>("txt_time")->setText(LANG("PASS_PROMOTO_PERCENT", {{"num", int(part * 100)}}));
    }));
  }

  // What warms the crowd takes longer: it is seen to fly to the bar.
  void tell(size_t at) {
    if (at == story_.size()) return over();
    const bool warms = story_[at].change > 0;
    // The hearts leave 0.1 to 0.5 seconds after this and fly for 1.5, so the last arrives at 2
    // seconds, just as show moves the bar.
    if (warms) cheer();
    after(warms ? 2 : 0.01f, [this, at] { show(story_[at]); });
    after(warms ? 3 : 2, [this, at] { tell(at + 1); });
  }

  void show(const Happening& now) {
    showHeat(now.heat);
    // The fraction is dropped: 45 percent of 12 is 5.4, which counts as 5. percentOf never goes
    // below zero, which the cast to an unsigned number needs.
    listeners_.number(size_t(percentOf(now.heat) * most_listeners / 100));
    if (now.change < 0) helper::music::playSound("event_bad");
    const auto bar = heat_->child<Bar>("progress");
    helper::action::changePercent(*bar, bar->percent(), percentOf(now.heat), 0.8f);
    log_.write(std::string(now.line));
    log_.write(now.change == 0 ? LANG("PASS_PROMOTO_1") : LANG(now.change > 0 ? "PASS_PROMOTO_2" : "PASS_PROMOTO_3", {{"num", grouped(std::abs(now.change))}}));
    log_.follow();
  }
  void layoutRevise() override { log_.refit(); }

  float percentOf(int heat) const {
    // Held between 0 and 100, so heat beyond the last mark overfills neither the bar nor the
    // street.
    return float(std::max(0.0, std::min(100.0, helper::math::getPercent(double(marks_[0]), double(marks_[1]), double(marks_[2]), heat))));
  }
  void showHeat(int heat) {
    heat_->child<Label>("txt_des1")->setText(LANG("PASS_HOT_NUM", {{"num", grouped(heat)}}));
    for (size_t i = 0; i < stars; ++i) {
      const auto star = heat_->child<Sprite>("star_" + std::to_string(i + 1));
      const std::string look = heat >= marks_[i] ? "#GameContest/img_star_light" : "#GameContest/img_star_darck";
      // Only a star that changes goes on from here, and of those only one that lights up pops and
      // sounds; one that is lost just goes dark.
      if (star->picture() == look) continue;
      star->setPicture(look);
      if (heat < marks_[i]) continue;
      helper::action::scalePop(*star);
      helper::music::playSound("star_gained");
    }
  }

  // Somebody has a good moment, and it flies to the bar.
  void cheer() {
    helper::music::playSound("crowd_cheers");
    // setOut lets nobody start with an empty team, so the upper bound is at least 0.
    const int who = random(0, int(std::min(places, call_.picked.size())) - 1);
    if (const auto figure = figures_.at(size_t(who))) {
      figure->play("front_cheer");
      figure->after(2.5f, [&figure = *figure] { figure.play("front_stand"); });
    }
    for (int i = 1; i <= 5; ++i) after(0.1f * float(i), [this, who] { spark(*window_->child("staff_" + std::to_string(who + 1))); });
  }
  void spark(Node& place) {
    const auto light = make<Sprite>("#ui/heart");
    light->setOpacity(0);
    light->setScale(0.5f);
    // The filled end of the bar as it stands at launch: at 40 percent of a width of 500 that is x
    // = 200. World coordinates link it to window_, in which the heart flies.
    const Point target = heat_->toWorld({heat_->child<Bar>("progress")->percent() / 100 * heat_->size().w, heat_->size().h / 2});
    light->setPosition(window_->toLocal(place.toWorld({float(random(30, 100)), float(random(25, 50))})));
    light->run(moveBy({float(random(-20, 20)), 100}, 0.5f)
                   .with(fadeIn(0.5f))
                   .then(wait(0.5f))
                   .then(moveTo(window_->toLocal(target), 0.5f))
                   .then(fadeOut(0.5f))
                   .then(removeSelf()));
    window_->add(light, layer::on_top);
  }

  // ---- What came of it ----

  void resulted() override {
    // Only a result of 1 closes the guide's step, and not a second time.
    if (result()->result() == 1 && !global->guide.isGuideOver(FunGuideType::GameConTest)) global->guide.slg_GuideOver(FunGuideType::GameConTest);
  }

  const csv::Row<csv::PassDetail2> detail_ = csv::pass_detail_2(row_ ? row_->detail_id : 0);
  // Without a row the marks are 1, 2 and 3, so that the fields can still be built.
  const std::array<int64_t, stars> marks_ = detail_ ? std::array{detail_->heat1, detail_->heat2, detail_->heat3} : std::array<int64_t, stars>{1, 2, 3};
  const Ref<Node> window_ = main_node->child("img_bg"), heat_ = window_->child("img_progress_bg");
  const Ref<Button> start_ = window_->child<Button>("btn_start");
  StageLog log_{window_->child<List>("promoto/list")};
  std::vector<Ref<Figure>> figures_;
  Listeners listeners_{*window_->child("street/crowd")};
  std::vector<Happening> story_;
};
WINDOW(doors::promotionStage, EmployeePromotoLayer);

}  // namespace
