// A house of the district: what it will be good for, and what it costs; later how long the builders still need.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/garden_building.h"
#include "app/global/global.h"
#include "app/global/zonebuild.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/time.h"
#include "app/module/restaurant/doors.h"
#include "app/module/restaurant/site.h"
#include "app/net/commands/zone.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"

using namespace stage;
using LogicMsg_pb::BuildingInfo;

namespace {

// One window with two uses, chosen by house_ when it opens: without a record it shows the price
// and the button builds, with one it shows the remaining work and the button finishes it at once.
// It does not change from one use to the other; when the building's state moves on, the window
// closes.
class BuildRestaurant final : public PopupLayer {
 public:
  explicit BuildRestaurant(int building) : PopupLayer("restaurant/Restaurant", {.mask_closable = true}), id_(building) {
    window_->child<Label>("title")->setText(LANG("ZONE_BUILD_D_0", {{"name", row_->name}}));
    window_->child<Sprite>("img_build/icon")->setPicture("#garden_building/" + std::string(row_->icon));
    setRich(*window_->child<Label>("text"), row_->place_doc);
    house_ ? showWork() : showCost();
    button_->onTouch(app.commClickHandler([this] { onBtnBuild(); }));
    helper::action::panelComeIn(*main_node);

    listen<BUILDING_CREATE>([this](const BuildingInfo& built) { closeFor(built); });
    listen<BUILDING_CHANGE_NOTIFY>([this](const BuildingInfo& built) { closeFor(built); });
    afterLostLink([this] {  // it may have been begun, or stand
      const auto& now = global->zonebuild.getZone(id_);
      // Closes if a record has appeared or vanished since the opening, or if the house is no
      // longer being worked on. A house that was unbuilt and still is keeps its window.
      if (bool(now) != bool(house_) || (now && !now->is_lv_up())) removePopSelf();
    });
  }

 private:
  void closeFor(const BuildingInfo& built) {
    // The events may concern any building, so others must not close this window.
    if (built.build_id() == id_) removePopSelf();
  }

  void showCost() {
    setRich(*window_->child<Label>("img_time/time"), "<*99999>" + helper::time::intToCountDown(row_->up_seconds, {.words = true, .color = "bb"}));
    setRich(*button_->child<Label>("price"),
            LANG("ZONE_BUILD_NEED", {{"num1", currency(row_->up_price_type)}, {"num2", helper::mystring::grouped(row_->up_price)}}));
  }
  void showWork() {
    window_->child<Label>("img_time/des")->setText(LANG("RESTAURANT_COUNTDOWN"));
    button_->child<Label>("name")->setText(LANG("RESTAURANT_COMPLETE_NOW"));
    button_->data<ClickSound>().name = "building_finished";
    site::watch(*window_->child("img_time"), *button_->child<Label>("price"), *house_, *row_);
  }

  void onBtnBuild() { house_ ? finish() : build(); }

  void build() {
    // Holds the id alone and not the window, so it can still run after the window is gone.
    const auto send = [id = id_] { app.net.send<BUILDING_CREATE>([=](auto& request) { request.set_id(id); }); };
    const bool enough = spend({{ITEM_MONEY, row_->up_price}}, send, {.lack = {.back = doors::buildRestaurant.back(id_), .pop_layer = 2}});
    // Without enough money the window stays open. It also stays when isForceOver() holds, and then
    // closeFor takes it away once the building is reported.
    if (!enough || upward::isForceOver()) return;
    removePopFlag();
    remove();
  }

  void finish() {
    const Cost price = site::hurry(*house_, *row_);
    Spending how{.leave = [this] { removePopSelf(); }, .lack = {.back = doors::buildRestaurant.back(id_)}};
    // Only a price in ITEM_POINT is confirmed first; its amount goes into the question, which gets
    // the building's own finishing time as its close_time. Only the first entry of the price is
    // looked at, so hurry must give at least one.
    if (price.front().first == ITEM_POINT)
      how.ask = {
          .title = LANG("RESTAURANT_BUILD_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price.front().second}}), .close_time = house_->lv_up_finish()};
    // A weak reference, because the window may close before this runs: the request is sent all the
    // same, and only a window that still exists is removed.
    const auto send = [id = id_, self = Weak<PopupLayer>(this)] {
      app.net.send<BUILDING_SPEED_UP>([=](auto& request) { request.set_id(id); });
      if (const auto window = self.lock()) window->removePopSelf();
    };
    spend(price, send, how);
  }

  int id_;
  // id_ must stay declared above, as this row and the record below are both looked up with it. The
  // constructor reads the row without a check, so the building needs one for the 1 asked here.
  csv::Row<csv::GardenBuilding> row_ = csv::garden_building(id_, 1);
  Record<BuildingInfo> house_ = global->zonebuild.getZone(id_);  // none: it is still to be built
  Ref<Node> window_ = main_node->child("img_bg");
  Ref<Button> button_ = window_->child<Button>("btn_build");
};
WINDOW(doors::buildRestaurant, BuildRestaurant);

}  // namespace
