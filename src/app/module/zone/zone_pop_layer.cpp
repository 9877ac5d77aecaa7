// A house with nothing to show yet: build it, or hold the next fair.
#include "app/app.h"
#include "app/config/lang.h"
#include "app/csv/tables/garden_building.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/zonebuild.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/module/restaurant/doors.h"
#include "app/module/zone/doors.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// One window for two states: without a record or at level 0 it offers to build, from level 1 on to
// hold a fair. The buttons are chosen once, when it opens, but a tap reads the record anew through
// info().
class ZonePopLayer final : public PopupLayer {
 public:
  explicit ZonePopLayer(int building) : PopupLayer("zone/RestaurantPop", {.opacity = 70, .mask_closable = true}), id_(building) {
    const auto panel = main_node->child("img_bg");
    const auto& house = info();
    const bool is_build = !house || house->lv() < 1;
    panel->child<Label>("name")->setText(house ? LANG("ZONE_BUILD_NAME", {{"txt", row_->name}, {"num", house->lv()}}) : std::string(row_->name));
    panel->child("level_up")->setVisible(is_build);
    panel->child("make")->setVisible(!is_build);
    panel->child("level_up")->onTouch(app.commClickHandler([this] { onLevelUp(); }));
    panel->child("make")->onTouch(app.commClickHandler([this] { onMake(); }));
    helper::action::panelComeIn(*main_node);
  }

 private:
  const Record<LogicMsg_pb::BuildingInfo>& info() const { return global->zonebuild.getZone(id_); }

  void onLevelUp() {
    // The level counts only as long as there is no record; a house with one, even at level 0, goes
    // straight to the building window.
    if (!info() && global->player.level() < row_->need_lv) return helper::pop::message(LANG("STUDIO_WORK_LEVEL", {{"num", row_->need_lv}}));
    giveWay(doors::buildRestaurant.back(id_));
  }

  void onMake() {
    // The record is read unchecked, as this button shows only for a house of level 1 or more. A
    // finish at 1000 still blocks at server time 1000 and no longer at 1001.
    if (info()->lv_up_finish() >= global->comm.server_time) return helper::pop::message(LANG("ZONE_BUILDING"));
    giveWay(doors::fairs.back());
  }

  // Has to stay above row_, whose initialiser reads it: members are set up in the order of their
  // declaration.
  int id_;
  csv::Row<csv::GardenBuilding> row_ = csv::garden_building(id_, 1);
};
WINDOW(doors::zonePopLayer, ZonePopLayer);

}  // namespace
