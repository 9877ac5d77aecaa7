// A house of the district beside its next level: opened early, raised, or finished at once.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/garden_building.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/zonebuild.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/time.h"
#include "app/module/restaurant/doors.h"
#include "app/module/restaurant/site.h"
#include "app/net/commands/zone.h"
#include "app/system/node_ext.h"

using namespace stage;
using helper::mystring::grouped;
using LogicMsg_pb::BuildingInfo;

namespace {

// A cap on the level for each house: 1 for the trading house, 2 for the company, 5 for the others.
int highest(int building) { return building == house::trading_house ? 1 : building == house::company ? 2 : 5; }

// Redraws itself from the house's record whenever the server reports a change to it. The record's
// state decides between four faces: the top level, work in progress with its clock, a next level
// still locked, and one ready to be paid for.
class RestaurantLevelUp final : public PopupLayer {
 public:
  explicit RestaurantLevelUp(int building) : PopupLayer("restaurant/RestaurantLevelUp", {.mask_closable = true}), id_(building) {
    window_->child("panel_btn/btn_ok")->onTouch(app.commClickHandler([this] { onBtnOk(); }));
    window_->child("panel_max/btn_sure")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    window_->child("panel_time/btn_complete")->onTouch(app.commClickHandler([this] { onCompleteNow(); }));
    window_->child("panel_time/btn_complete")->data<ClickSound>().name = "building_improved";
    setContent();
    helper::action::panelComeIn(*main_node);

    listen<BUILDING_LV_UP>([this](const BuildingInfo& house) { redraw(house); });
    listen<BUILDING_LV_UNLOCK>([this](const BuildingInfo& house) { redraw(house); });
    // Work finished early or a change to the building closes the window, but only for this house,
    // since the messages can concern others.
    const auto stands = [this](const BuildingInfo& house) {
      if (house.build_id() == id_) removePopSelf();
    };
    listen<BUILDING_SPEED_UP>(stands);
    listen<BUILDING_CHANGE_NOTIFY>(stands);
    // Messages may have been missed while the link was down, so the record is read again.
    afterLostLink([this] { setContent(); });
  }

 private:
  // The row for the present level plus more. It is empty if there is none, which top() tests.
  csv::Row<csv::GardenBuilding> level(int64_t more) const { return csv::garden_building(id_, house_->lv() + more); }
  // The house is at the top at its cap or when the table has no further row. Ask this before using
  // level(1), as locked() reads that row without a check.
  bool top() const { return house_->lv() >= highest(id_) || !level(1); }
  // A next level with need_lv 20 is locked for a player of level 18 until lv_unlock is set; a
  // player of level 20 needs no unlocking.
  bool locked() const { return !house_->lv_unlock() && global->player.level() < level(1)->need_lv; }

  void redraw(const BuildingInfo& house) {
    if (house.build_id() == id_) setContent();
  }

  void setContent() {
    // Has to come first: level(), top() and locked() all read house_.
    house_ = global->zonebuild.getZone(id_);
    // At the top, is_lv_up no longer counts, so the clock can't appear beside the last level.
    const bool works = !top() && house_->is_lv_up();
    window_->child<Label>("title")->setText(LANG("ZONE_LEVEL_TITLE", {{"name", level(0)->name}}));
    window_->child("panel_max")->setVisible(top());
    window_->child("panel_level")->setVisible(!top());
    window_->child("panel_btn")->setVisible(!works && !top());
    window_->child("panel_time")->setVisible(works);
    showLevel(*window_->child(top() ? "panel_max/now" : "panel_level/now"), 0);
    // Past this point the next level is sure to exist.
    if (top()) return;
    showLevel(*window_->child("panel_level/next"), 1);
    const auto next = level(1);
    // Work in progress goes before the lock, and the button's panel is hidden then. Otherwise the
    // same button offers either the unlocking or the raising, which onBtnOk() tells apart by the
    // same locked().
    if (works)
      site::watch(*window_->child("panel_time/img_time"), *window_->child<Label>("panel_time/btn_complete/price"), *house_, *next);
    else if (locked())
      say(LANG("RESTAURANT_LEVEL_NEED", {{"num", next->need_lv}}), "RESTAURANT_LOCK",
          LANG("RESTAURANT_LOCK_NEED", {{"num1", currency(next->price_type)}, {"num2", grouped(next->price)}}));
    else
      say("<*99999>" + helper::time::intToCountDown(next->up_seconds, {.words = true, .color = "bb"}), "RESTAURANT_UP", costText(*next));
  }

  // more is 0 for the present level and 1 for the next; the row must exist.
  void showLevel(Node& panel, int more) {
    const auto row = level(more);
    panel.child<Sprite>("icon")->setPicture("#garden_building/" + std::string(row->icon));
    panel.child<Label>("level_bg/num")->setText(LANG("RESTAURANT_LEVEL", {{"num", row->lv}}));
    setRich(*panel.child<Label>("text"), row->place_doc);
  }

  static std::string costText(const csv::GardenBuilding& next) {
    // With an up_item_count of 0 the text without an item is taken.
    const bool coins_only = next.up_item_count <= 0;
    return LANG(coins_only ? "RESTAURANT_UP_NEED2" : "RESTAURANT_UP_NEED",
                {{"num1", currency(next.up_price_type)}, {"num2", grouped(next.up_price)}, {"item_id", next.up_item}, {"item_need", next.up_item_count}});
  }

  void say(const std::string& note, std::string_view caption, const std::string& price) {
    const auto button = window_->child("panel_btn/btn_ok");
    setRich(*window_->child<Label>("panel_btn/note"), note);
    button->child<Label>("name")->setText(LANG(caption));
    setRich(*button->child<Label>("price"), price);
  }

  template <GameCmd C>
  std::function<void()> asks() const {
    // Holds only the number of the house, so it can run after the window has closed. It fits each
    // command whose request is filled by set_id alone.
    return [id = id_] { app.net.send<C>([=](auto& request) { request.set_id(id); }); };
  }
  // Leads back to this house's window after the player has gone to get what was lacking.
  Lack wayBack(int group) const { return {.back = doors::restaurantLevelUp.back(id_), .pop_layer = group}; }

  // The button shows only below the top and with no work going on, so level(1) exists. Unlocking
  // costs one currency; raising takes the item and the money together.
  void onBtnOk() {
    const auto next = level(1);
    if (locked()) return void(spend({{currency(next->price_type), next->price}}, asks<BUILDING_LV_UNLOCK>(), {.lack = wayBack(2)}));
    spend({{next->up_item, next->up_item_count}, {ITEM_MONEY, next->up_price}}, asks<BUILDING_LV_UP>(), {.lack = wayBack(2)});
  }

  // The price is worked out at the tap from the record and the next row. The window stays until
  // the answer arrives, unless the player leaves it for want of means.
  void onCompleteNow() {
    spend(site::hurry(*house_, *level(1)), asks<BUILDING_SPEED_UP>(), {.leave = [this] { removePopSelf(); }, .lack = wayBack(1)});
  }

  int id_;
  // Empty until the constructor calls setContent(), so nothing may read it before that.
  Record<BuildingInfo> house_;
  Ref<Node> window_ = main_node->child("img_bg");
};
WINDOW(doors::restaurantLevelUp, RestaurantLevelUp);

}  // namespace
