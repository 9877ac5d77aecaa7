// The map of the world: a flag for each country of the contest, and a plane where the company has got to.
#include <cmath>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/csv/tables/map.h"
#include "app/csv/tables/pass.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/pass.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/math.h"
#include "app/helper/pop.h"
#include "app/module/gamecontest/doors.h"
#include "app/net/commands/gamecontest.h"
#include "stage/scene.h"

using namespace stage;

namespace {

using pass_star::locked;
// The layer takes this name and changeContestMap seeks it by the same one.
constexpr const char* node_name = "GameContestMainLayer_";

// Draws the state of global->pass on the flags. last_pos_ remembers which country was last drawn
// with the plane, and changeMap compares it with the present index to choose between a flight and
// a plain redraw. A flight ends in freshMap, which brings last_pos_ up to date.
class GameContestMainLayer final : public PopupLayer {
 public:
  explicit GameContestMainLayer(int index) : PopupLayer("gamecontest/GameContestMainLayer", {.mask_closable = true}), index_(index) {
    setName(node_name);
    for (const auto& row : csv::map) {
      const int map = int(row.map_id);
      flag(map)->child<Label>("name")->setText(row.name_map);
      flag(map)->onTouch(app.commClickHandler([this, map] { visit(map); }));
    }
    main_node->onTouch([](Node&, const Touch&) {});  // the sea leads nowhere
    main_node->child("img_back")->onTouch(app.commClickHandler([this] { onPopClose(); }));
    freshMap();
    helper::action::panelScaleIn(*main_node);
    listen<PASS_MAP_CHANGE_NOTIFY>([this](auto&) { showDots(); });
  }

  // A country has been left: perhaps it was won.
  void changeMap() {
    // While plane_ is set a flight is under way, so a second call redraws the map and starts no
    // second plane.
    if (global->pass.getIndex() > last_pos_ && !plane_)
      fly();
    else
      freshMap();
  }

 private:
  void onEnter() override {
    global->done("contest.opened");
    // An index of 0 asks for no country, and the map just opens.
    if (index_) openAtOnce();
  }
  void onExit() override { global->guide.notEndStart(FunGuideType::BackMain); }
  void onPopClose() override {
    removePopFlag();
    after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
  }

  Ref<Node> flag(int map) { return main_node->child("map/flag_bg" + std::to_string(map)); }
  Ref<Sprite> marker(int map) { return flag(map)->child<Sprite>("img_flag"); }
  template <class F>
  void eachCountry(F&& what) {
    for (const auto& row : csv::map) what(int(row.map_id));
  }

  void freshMap() {
    showDots();
    eachCountry([this](int map) {
      // freshMap runs again and again, so the old sparkle goes first; setNowPass adds a new one
      // where the plane is now.
      if (const auto sparkle = marker(map)->find("anim")) sparkle->remove();
      const auto& country = global->pass.getPassMapInfoById(map);
      // A country without a record keeps the look it has.
      if (!country) return;
      // A country is open once its own star is no longer locked, or once the one before it is
      // passed: country 3 opens with country 2 even while its own star is locked. Country 1 has
      // none before it and goes by its star alone.
      const bool open = country->star() != locked || (map > 1 && global->pass.passMapIsPass(map - 1));
      marker(map)->setPicture(open ? "#GameContest/img_flag" : "#GameContest/img_flag02");
      Ref<Sprite>(dynamic_cast<Sprite*>(flag(map).get()))->setPicture(open ? "#GameContest/flag_bg1" : "#GameContest/flag_bg2");
      flag(map)->setTouchable(open);
    });
    // This has to follow the loop, which gives the markers their flag pictures again and would
    // paint over the plane.
    setNowPass();
  }
  void showDots() {
    eachCountry([this](int map) {
      global->red.checkRed(
          marker(map).get(), RedTypes::Pass, {.red_type = red_type::country, .map_id = map},
          {.offset = {-10, -10}, .corner = 2, .texture = "#GameContest/tui_baoxing_red", .scale = 0.75f, .animType = RedAnimationType::Move_UpDown});
    });
  }
  void setNowPass() {
    last_pos_ = global->pass.getIndex();
    // Index 0 means that there is no country to put the plane on.
    if (!last_pos_) return;
    const auto here = marker(last_pos_);
    here->setPicture("#GameContest/aeroplane2");
    const auto sparkle = helper::animation::createByName("tui_tishi");
    sparkle->setName("anim");
    sparkle->setPosition(here->centre());
    here->add(sparkle, -1);
  }

  // ---- To a country ----
  static int levelFor(int map) {
    // The first stage of the first city sets the level for the whole country. Without a record of
    // it the answer is 0, which holds nobody back.
    const auto* first = global->pass.getPassNodeInfoById(map, 1, 1);
    return first ? int(csv::pass(first->pass_id())->player_lv) : 0;
  }
  void visit(int map) {
    if (const int level = levelFor(map); global->player.level() < level) return helper::pop::message(LANG("PASS_LEVEL", {{"num", level}}));
    doors::country(flag(map)->worldCentre(), map);
  }
  void openAtOnce() {
    const auto& country = global->pass.getPassMapInfoById(index_);
    if (!country || country->star() == locked) return helper::pop::message(LANG("PASS_UN_LOCK"));
    // visit tests the level again, but here the refusal comes at once and not after the wait.
    if (const int level = levelFor(index_); global->player.level() < level) return helper::pop::message(LANG("PASS_LEVEL", {{"num", level}}));
    after(0.3f, [this] { visit(index_); });
  }

  // ---- The plane flies on ----
  void fly() {
    constexpr float speed = 100;  // points a second
    // The markers hang under their flags while the plane hangs under main_node, so places go
    // through world coordinates to be comparable.
    const auto place = [this](int map) { return main_node->toLocal(marker(map)->worldCentre()); };
    const Point from = place(last_pos_), to = place(global->pass.getIndex());
    if (const auto sparkle = marker(last_pos_)->find("anim")) sparkle->remove();
    // The marker left behind still shows the plane's picture and gets its flag back, or there
    // would be two planes during the flight.
    marker(last_pos_)->setPicture("#GameContest/img_flag");
    plane_ = make<Sprite>("#GameContest/aeroplane2");
    plane_->setPosition(from);
    plane_->setRotation(360 - float(helper::math::getAngle(from, to)) + 30);
    main_node->add(plane_, 1);
    // The time is the distance divided by the speed: a country 300 points across and 400 up is 500
    // points away, which takes 5 seconds. The timer below uses the same sum, so the landing falls
    // together with the end of the move.
    plane_->run(moveTo(to, std::hypot(to.x - from.x, to.y - from.y) / speed));
    after(std::hypot(to.x - from.x, to.y - from.y) / speed, [this] {
      plane_->remove();
      // Emptying plane_ is what allows changeMap to start the next flight.
      plane_ = {};
      freshMap();
    });
  }

  const int index_;
  int last_pos_ = 0;   // the country with the plane's marker
  Ref<Sprite> plane_;  // while it flies
};
WINDOW(doors::contest, GameContestMainLayer);

}  // namespace

// WorldMap calls this as it leaves the scene. Without a running scene, or without the map in it,
// nothing happens.
void changeContestMap() {
  if (!running()) return;
  if (auto* map = dynamic_cast<GameContestMainLayer*>(running()->seek(node_name).get())) map->changeMap();
}
