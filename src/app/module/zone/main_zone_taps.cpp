// What a tap on a house of the district opens, and from when on.
#include <algorithm>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/commerce.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/zonebuild.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/module/altar/doors.h"
#include "app/module/bar/doors.h"
#include "app/module/city/overhead.h"
#include "app/module/commerce/doors.h"
#include "app/module/furnace/doors.h"
#include "app/module/gamecontest/doors.h"
#include "app/module/outline/doors.h"
#include "app/module/policestation/doors.h"
#include "app/module/restaurant/doors.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/module/zone/doors.h"
#include "app/module/zone/main_zone.h"
#include "app/net/commands/commerce.h"
#include "app/net/commands/restaurant.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"

using namespace stage;

using namespace house;

// Compares nodes, not names: the ground's grandparent has to be the very panel that the district
// keeps for a house. An empty name means no house.
std::string MainZone::houseOn(const Node& ground) const {
  const Node* house = ground.parent() ? ground.parent()->parent() : nullptr;
  const auto& all = scroll_child->houses();
  const auto found = std::ranges::find_if(all, [&](const auto& name) { return scroll_child->house(name).get() == house; });
  return found == all.end() ? "" : *found;
}

bool MainZone::hangsOver(const Node& ground, Point world) const {
  const std::string house = houseOn(ground);
  const auto signs = house.empty() ? Ref<Node>() : scroll_child->signs(house)->find("shown");
  return signs && overhead::covers(*signs, world);
}

// At a friend's the name stays empty and the tap is not used. While the guide asks for a ground,
// that ground's house is taken wherever the tap fell.
bool MainZone::onTouchLocation(Point on_map) {
  const Node* asked = global->guide.asked();  // its name may hang over another house
  const std::string house = friend_id_ > 0 ? "" : asked ? houseOn(*asked) : scroll_child->houseAt(on_map);
  return !house.empty() && visit(house, scroll_child->toWorld(on_map));
}

// tooSmallFor is asked where the building has a record; without one, onDoor has its own message on
// the level. False leaves the map where it was.
bool MainZone::visit(const std::string& house, Point at) {
  const int id = scroll_child->idOf(house);
  if (global->zonebuild.getZone(id) && tooSmallFor(house)) return false;
  scrollToBuild(house);
  onDoor(id, at);
  return true;
}

// While upward::isForceOver() is false nothing happens, not even the toast of tooSmallFor, as ||
// stops before it. The talent market asks for its list at once and so skips the checks of onDoor
// and onClickBuild.
void MainZone::onNameClick(int id, Point at) {
  if (!upward::isForceOver() || tooSmallFor(panelOf(id)->name())) return;
  if (id == talent_market) return void(app.net.send<SALON_ITEM_LIST>());
  onDoor(id, at);
}

// If a plot stands in several rows, the player has to reach the level of each; the toast names the
// first one too high. With a gate at 12, level 11 is stopped and level 12 passes.
bool MainZone::tooSmallFor(const std::string& house) const {
  for (const auto& gate : csv::system_unlock)
    if (gate.plot == house && global->player.level() < gate.lv) {
      helper::pop::message(LANG("SYSTEM_UNCLOCK_LV", {{"num", gate.lv}}));
      return true;
    }
  return false;
}

// Two houses take their level from a feature's row, the others from the first row whose plot is
// their panel's name. 0: no such row, so no level to wait for.
int64_t MainZone::opensAt(int id) const {
  if (id == recycling || id == trading_house) return csv::system_unlock(id == recycling ? feature::recycling : feature::trading_house)->lv;
  const auto gate = std::ranges::find(csv::system_unlock, panelOf(id)->name(), &csv::SystemUnlock::plot);
  return gate == csv::system_unlock.end() ? 0 : int64_t(gate->lv);
}

void MainZone::onDoor(int id, Point at) {
  if (id == company) return helper::links::toLoading({});
  if (id == police) return void(doors::policeStation());
  if (id == league) return toLeague(at);
  const auto& building = global->zonebuild.getZone(id);
  // A trading house with a level ends here, whether or not both checks pass. At level 0 or without
  // a record it goes on like other houses.
  if (id == trading_house && building && building->lv() > 0) {
    if (helper::logic::levelOpens(feature::trading_house) && helper::logic::fameOpens(feature::trading_house)) doors::tradingBankMain();
    return;
  }
  const auto row = csv::garden_building(id, 1);
  // Without a record, ids from bar upwards get the message at whatever level, so the order of the
  // ids counts. For a lower id with need_lv 8, a player of level 7 gets the message and one of
  // level 8 goes on.
  if (!building && (global->player.level() < row->need_lv || id >= bar))  // these stand from the start, or come from the server
    return helper::pop::message(LANG("ZONE_BUILD_NOT_OPEN", {{"name1", row->name}, {"level", row->need_lv}}));
  onClickBuild(id);
}

// The order decides: closed comes before is_lv_up, and is_lv_up before the house's own door. A
// house at level 0 is then built, a higher one raised. In the switch a break leads to
// zonePopLayer, a return does not.
void MainZone::onClickBuild(int id) {
  const auto& building = global->zonebuild.getZone(id);
  if (!building) return void(doors::zonePopLayer(id));
  if (building->is_close() == 1) return helper::pop::message(LANG("INTEREST_IS_CLOSE"));
  if (building->is_lv_up() == 1) return void(building->lv() > 0 ? doors::restaurantLevelUp(id) : doors::buildRestaurant(id));
  switch (id) {
    case travel_club: return void(doors::outline());
    case altar: return void(doors::altar());
    case bar: return void(doors::bar());
    case contest: return void(doors::contest(0));
    case recycling:
      if (helper::logic::levelOpens(feature::recycling)) doors::furnace();
      return;
    case talent_market:
      if (building->lv() < 1) break;
      app.net.send<SALON_ITEM_LIST>();
      if (!upward::isForceOver()) global->guide.addGuideMask();
      return;
    default: break;
  }
  doors::zonePopLayer(id);
}

void MainZone::toLeague(Point at) {
  if (global->player.league_id() <= 0) return void(doors::commerceCreateSelect(at));
  // An own record that isn't there counts as no impeachment, and the league opens. Otherwise just
  // the result is asked for, and |= keeps an earlier true if this request isn't sent.
  const auto& me = global->commerce.getMyMemberInfo();
  if (!me || me->member().impeach_flag() <= 0) return void(doors::league());
  asked_impeachment_ |= app.net.send<LEAGUE_IMPEACH_RESULT>();
}

// Who waits at the talent market, if a fair has been held; else there is one to be chosen.
void MainZone::onCandidates(const LogicMsg_pb::SalonItemInfoList& candidates) {
  // A second answer, as after two quick taps, opens nothing on top of a window that is already
  // there.
  if (stage::running()->find("Recruitment")) return;
  if (!enterTalentMarket(candidates)) doors::zonePopLayer(talent_market);
}
