#include "app/module/zone/main_zone.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/comm.h"
#include "app/global/commerce.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/zonebuild.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/helper/music.h"
#include "app/helper/time.h"
#include "app/module/furnace/doors.h"
#include "app/module/gamecontest/doors.h"
#include "app/module/policestation/doors.h"
#include "app/module/restaurant/doors.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/net/commands/building.h"
#include "app/net/commands/event.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/league.h"
#include "app/net/commands/player.h"
#include "app/net/commands/salon.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/bars.h"
#include "stage/figure.h"

using namespace stage;

namespace {

// The ten that grow or have a door. The others stand there as they are.
enum House { travel = 4, talent_market = 6, trading = 8, company = 9, police = 10, bar = 11, altar = 12, recycling = 13, contest = 14, league = 15 };
constexpr int with_door[] = {travel, talent_market, trading, company, police, bar, altar, recycling, contest, league};
constexpr int trading_gate = 22, recycling_gate = 23;  // rows of "system_unlock"
constexpr float nearest = 0.5f, opens_at = 0.32f;

bool hasDoor(int id) { return std::ranges::count(with_door, id) > 0; }

}  // namespace

MainZone::MainZone(int64_t friend_id) : friend_id_(friend_id), last_lv_(global->player.level()) {
  setName("MainZone");
  setAnchor({0, 0});
  setSize(view().size);
  scroll_child = make<District>();
  scroll_parent = make<MapView>(scroll_child, view().size);
  add(scroll_parent);
  scroll_parent->onTouchLocation = [this](Point on_map) { return onTouchLocation(on_map); };
  limit();
  scroll_parent->scaleByPoint({}, opens_at);
  scrollToBuild("panel_company");
  drawAll();

  const auto redraw = [this](const Building& building) {
    global->zonebuild.changeZoneInfor(building);
    changed(building);
  };
  listen<BUILDING_CREATE>(redraw);
  listen<BUILDING_SPEED_UP>(redraw);
  listen<BUILDING_CHANGE_NOTIFY>([this](const Building& building) { changed(building); });
  listen<BUILDING_LIST>([this](auto&) { drawAll(); }, true);
  listen<INTEREST_EVENT_NOTIFY>([](auto&) { app.net.send<BUILDING_LIST>(); }, true);
  listen<PLAYER_INFO_CHANGE_NOTIFY>(
      [this](auto&) {
        if (global->player.level() > std::exchange(last_lv_, global->player.level())) drawAll();
      },
      true);
  listen<FRIEND_GARDEN_INFO>([this](const auto& garden) { reflashZoneInfor(garden.simple_info().account_id()); });
  listen<SALON_ITEM_LIST>([this](const auto& candidates) { onCandidates(candidates); });
}

void MainZone::limit() {
  const float whole = std::max(view().size.w / scroll_child->size().w, view().size.h / scroll_child->size().h);
  scroll_parent->setLimits({whole, nearest});
}
void MainZone::revise() {
  setSize(view().size);
  scroll_parent->revise(view().size);
  limit();
}

// ---- Houses ----

void MainZone::reflashZoneInfor(int64_t friend_id) {
  friend_id_ = friend_id;
  drawAll();
}

void MainZone::drawAll() {
  for (const auto& house : scroll_child->houses()) {
    const int id = scroll_child->idOf(house);
    if (!hasDoor(id)) {
      scroll_child->show(house, {.level = 1});
      continue;
    }
    const Building* found = nullptr;
    if (friend_id_ > 0) {
      const auto& theirs = global->zonebuild.getFriend().building_list().list();
      const auto row = std::ranges::find(theirs, id, &Building::build_id);
      if (row != theirs.end()) found = &*row;
    } else if (const auto& own = global->zonebuild.getZone(id)) {
      found = &*own;
    }
    drawHouse(house, found);
  }
}

// A friend's sites and closed doors are nobody else's business.
void MainZone::drawHouse(std::string_view house, const Building* building) {
  const bool own = friend_id_ <= 0;
  const bool at_work = own && building && building->is_lv_up() > 0, closed = own && building && building->is_close() == 1;
  scroll_child->show(house, {.level = building ? building->lv() : 0, .at_work = at_work, .closed = closed});
  showPlot(house);
  if (at_work) showProgress(house, *building);
}

void MainZone::showPlot(std::string_view house) {
  const auto plot = scroll_child->house(house)->find("panel_0");
  if (!plot) return;
  const auto row = csv::garden_building(scroll_child->idOf(house), 1);
  const int level = friend_id_ > 0 ? global->zonebuild.getFriend().simple_info().level() : global->player.level();
  plot->child<Label>("name")->setText(row->name);
  plot->child<Label>("txt_des")->setText(row->need_lv <= level ? LANG("ZONE_BUILD_CAN_BUILD") : LANG("ZONE_BUILD_NEED_LV", {{"num", row->need_lv}}));
}

void MainZone::showProgress(std::string_view house, const Building& building) {
  const auto node = scroll_child->house(house);
  const auto sign = app.loadJson(nullptr, "zone/ProgressTime");
  sign->setName("progress_time");
  sign->setScale(2.4f);  // as readable as on a screen, at the zoom that the map opens with
  sign->setPosition(node->size().w / 2 + 10, node->size().h / 2 + 300);
  node->child("shown")->add(sign, 99);
  const auto name = csv::garden_building(building.build_id(), 1)->name;
  sign->child<Label>("img_time_clock/title")->setText(LANG(building.lv() ? "ZONE_WORK_TIMEL" : "ZONE_WORK_TIMEB", {{"name", name}}));
  const auto tick = [sign = sign.get(), start = building.lv_up_start(), end = building.lv_up_finish()] {
    const int64_t now = global->comm.server_time, left = end - now;
    if (left <= 0) return sign->setVisible(false);
    setRich(*sign->child<Label>("img_time_clock/time"), helper::time::intToCountDown(left, {.color = "w"}));
    sign->child<Bar>("img_time_clock/loading")->setPercent(100.f * float(now - start) / float(std::max(1, end - start)));
  };
  tick();
  sign->every(1, tick);
}

void MainZone::changed(const Building& building) {
  if (friend_id_ > 0) return;
  const auto& houses = scroll_child->houses();
  const auto house = std::ranges::find(houses, building.build_id(), [this](const auto& name) { return scroll_child->idOf(name); });
  if (house == houses.end() || !hasDoor(building.build_id())) return;
  drawHouse(*house, &building);
  if (building.is_lv_up() || !building.lv()) return;
  helper::music::playSound(building.lv() == 1 ? "building_finished" : "building_improved");
  const auto row = csv::garden_building(building.build_id(), building.lv());
  const csv::Number products[] = {row->produce1, row->produce2, row->produce3, row->produce4, row->produce5};
  const auto product = products[std::clamp(building.lv(), 1, 5) - 1];
  if (product > 0) upward::toast(LANG("ZONE_CAN_PRODUCE", {{"name1", row->name}, {"name2", csv::item(product)->name}}));
}

bool MainZone::scrollToBuild(std::string_view house, int level) {
  const auto node = scroll_child->find("panel_studio/" + std::string(house));
  if (!node) return false;
  const auto floor = node->find("panel_0/img_floor");
  const Node& aim = floor ? *floor : *node;
  scroll_parent->scrollToCenter(scroll_child->toLocal(aim.toWorld(aim.centre())));
  if (level > 0) upward::toast(LANG("SHOP_ENTER_POP", {{"level", level}}));
  return true;
}

// ---- Doors ----

bool MainZone::onTouchLocation(Point on_map) {
  if (friend_id_ > 0) return false;
  const std::string house = scroll_child->houseAt(on_map);
  const int id = house.empty() ? 0 : scroll_child->idOf(house);
  if (hasDoor(id)) onHouse(house, id);
  return hasDoor(id);
}

void MainZone::onHouse(const std::string& house, int id) {
  const auto& building = global->zonebuild.getZone(id);
  const auto& player = global->player;
  if (building)
    for (const auto& gate : csv::system_unlock)
      if (gate.plot == house && player.level() < gate.lv) return upward::toast(LANG("SYSTEM_UNCLOCK_LV", {{"num", gate.lv}}));
  scrollToBuild(house);
  if (id == company) return helper::links::toLoading({});
  if (id == police) return void(doors::policeStation());
  if (id == league) return toLeague();
  if (id == trading && building && building->lv() > 0) {
    if (helper::logic::levelOpens(trading_gate) && helper::logic::fameOpens(trading_gate)) doors::tradingBankMain();
    return;
  }
  const auto row = csv::garden_building(id, 1);
  if (!building && player.level() < row->need_lv) return upward::toast(LANG("ZONE_BUILD_NOT_OPEN", {{"name1", row->name}, {"level", row->need_lv}}));
  onClickBuild(house, building ? &*building : nullptr);
}

void MainZone::onClickBuild(const std::string& house, const Building* building) {
  const auto open = [&](const char* window) { openModule(window, building ? Args{house, *building} : Args{house}); };
  if (!building) return open("app.module.zone.ZonePopLayer");
  if (building->is_close() == 1) return upward::toast(LANG("INTEREST_IS_CLOSE"));
  if (building->is_lv_up() == 1) return open(building->lv() > 0 ? "app.module.restaurant.RestaurantLevelUp" : "app.module.restaurant.BuildRestaurant");
  switch (building->build_id()) {
    case travel: return void(openModule("app.module.outline.OutLine"));
    case altar: return void(openModule("app.module.altar.Altar"));
    case bar: return void(openModule("app.module.bar.Bar"));
    case contest: return void(doors::contest(0));
    case recycling:
      if (helper::logic::levelOpens(recycling_gate)) doors::furnace();
      return;
    case talent_market:
      if (building->lv() < 1) break;
      app.net.send<SALON_ITEM_LIST>();
      if (!global->guide.isForceOver()) global->guide.addGuideMask();
      return;
    default: break;
  }
  open("app.module.zone.ZonePopLayer");
}

void MainZone::toLeague() {
  if (global->player.league_id() <= 0) return void(openModule("app.module.commerce.CommerceApply"));
  if (global->commerce.getLeagueInfo().impeach_flag() > 0) return void(app.net.send<LEAGUE_IMPEACH_RESULT>());
  openModule("app.module.commerce.Commerce");
}

// Who waits at the talent market, if a fair has been held; else there is one to be chosen.
void MainZone::onCandidates(const LogicMsg_pb::SalonItemInfoList& candidates) {
  if (stage::running()->find("Recruitment")) return;
  if (!enterTalentMarket(candidates)) openModule("app.module.zone.ZonePopLayer", {std::string("panel_technical"), *global->zonebuild.getZone(talent_market)});
}
