// The district: buildings go up, and make things by themselves, one in each open slot.
#include "app/net/commands/building.h"

#include <algorithm>
#include <array>

#include "app/csv/csv.h"
#include "app/helper/logic.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

namespace {

constexpr int talent_market = 6, ready_from = 9;  // it, this one and later ones stand there from the start

bool stands(Player& me, int64_t id) { return std::ranges::count(me.see<BuildingInfoList>().list(), id, &BuildingInfo::build_id) > 0; }
BuildingInfo& buildingOf(Player& me, int64_t id) { return *me.row<BuildingInfoList>(&BuildingInfo::build_id, id, "这座建筑还没有建造"); }
auto makeOf(Player& me, int64_t id) { return me.row<MakeInfoList>(&MakeInfo::id, id, "没有这批产品"); }

// The table's row for the building's level plus so many more; with 1 it is the next level, and
// BUILDING_LV_UP takes a missing row to mean that the top is reached.
auto rowOf(const BuildingInfo& building, int more = 0) { return csv::garden_building(building.build_id(), building.lv() + more); }

struct Product {
  int64_t item, count, seconds;
};
// Slots count from 1, so slot 1 reads the first product. A slot outside 1 to 3 makes at() throw.
Product product(const BuildingInfo& building, int slot) {
  const auto row = rowOf(building);
  const std::array all{Product{row->produce1, row->count1, row->time1}, Product{row->produce2, row->count2, row->time2},
                       Product{row->produce3, row->count3, row->time3}};
  return all.at(size_t(slot) - 1);
}

// None: that building has nothing to make there.
const MakeInfo* begin(Player& me, const BuildingInfo& building, int slot) {
  const auto what = product(building, slot);
  if (!what.item) return nullptr;
  auto& make = *me.of<MakeInfoList>().add_list();
  make.set_id(Server::one().newId());
  make.set_build_id(building.build_id());
  make.set_pos(slot);
  make.set_item_id(int32_t(what.item));
  make.set_num(int32_t(what.count));
  make.set_begin_time(int32_t(Server::one().now()));
  make.set_base_seconds(int32_t(what.seconds));
  make.set_is_start(1);
  make.set_is_finish(0);
  // The batch's own id goes with the timer, so that "made" finds this row again, and MAKE_SPEED_UP
  // can stop exactly this one.
  make.set_end_time(int32_t(me.start("made", double(what.seconds), make.id())));
  return &make;
}

// Starts the work but leaves the level alone: finish raises it when the time is up or has been
// paid for. Needs a row for the next level, so the callers look for it first.
void raise(Player& me, BuildingInfo& building) {
  const auto next = rowOf(building, 1);
  building.set_is_lv_up(1);
  building.set_lv_up_start(int32_t(Server::one().now()));
  building.set_lv_up_finish(int32_t(me.start("built", double(next->up_seconds), building.build_id())));
}

// Shared by the timer, the speed-up and LIVED. Stopping the timer matters when the work ends
// early: otherwise "built" would come later and raise the level a second time.
void finish(Player& me, BuildingInfo& building) {
  me.stop("built", building.build_id());
  building.set_lv(building.lv() + 1);
  building.set_is_lv_up(0);
  building.set_lv_unlock(0);
  // A new building has no slot yet and gets its first one here; an upgraded one keeps what it has.
  building.set_pos_num(std::max(1, building.pos_num()));
  // Only the step from level 0 to 1 starts a batch. On later levels the first slot already has its
  // own, which MAKE_FINISH follows up with the next.
  if (building.lv() != 1) return;
  if (const auto* make = begin(me, building, 1)) me.push<MAKE_START>(*make);
}

// Both prices go into one call. Without a second item the second entry is an amount of 0 in money.
void payFor(Player& me, const csv::GardenBuilding& next) {
  me.take({{int(next.up_price_type), next.up_price}, {next.up_item ? int(next.up_item) : MONEY, next.up_item ? next.up_item_count : 0}});
}

}  // namespace

SERVE_LIST(BUILDING_LIST)
SERVE_LIST(MAKE_LIST)

SERVE(BUILDING_CREATE) {
  const auto row = csv::garden_building(request.id(), 1);
  if (!row) refuse("没有这座建筑");
  if (stands(me, request.id())) refuse("这座建筑已经有了");
  if (me.info().level() < row->need_lv) refuse("公司等级不够");
  payFor(me, *row);
  auto& building = *me.of<BuildingInfoList>().add_list();
  building.set_build_id(request.id());
  // Level 0 means that it is still being built, so raise reads the time from the row of level 1.
  building.set_lv(0);
  raise(me, building);
  answer = building;
}

SERVE(BUILDING_LV_UP) {
  auto& building = buildingOf(me, request.id());
  const auto next = rowOf(building, 1);
  if (!next) refuse("已经是最高等级");
  if (building.is_lv_up()) refuse("正在施工");
  // A paid unlock stands in for the company's level, for one upgrade: finish clears it again.
  if (me.info().level() < next->need_lv && !building.lv_unlock()) refuse("公司等级不够");
  payFor(me, *next);
  raise(me, building);
  answer = building;
}

SERVE(BUILDING_LV_UNLOCK) {
  auto& building = buildingOf(me, request.id());
  me.take(POINT, 50);
  building.set_lv_unlock(1);
  answer = building;
}

SERVE(BUILDING_SPEED_UP) {
  auto& building = buildingOf(me, request.id());
  if (!building.is_lv_up()) refuse("没有在施工");
  me.take(POINT, helper::logic::getPrice(building.lv_up_finish(), Server::one().now()));
  finish(me, building);
  answer = building;
}

WHEN(built) {
  auto& building = buildingOf(me, id);
  finish(me, building);
  me.push<BUILDING_CHANGE_NOTIFY>(building);
}

SERVE(BUILDING_POS_UNLOCK) {
  auto& building = buildingOf(me, request.id());
  if (building.pos_num() >= 3) refuse("生产位已经全部开放");
  // The price follows the slots already open: the second costs 30 points, the third 60.
  me.take(POINT, 30 * building.pos_num());
  building.set_pos_num(building.pos_num() + 1);
  if (const auto* make = begin(me, building, building.pos_num())) me.push<MAKE_START>(*make);
  answer = building;
}

WHEN(made) {
  const auto make = makeOf(me, id);
  make->set_is_finish(1);
  make->set_is_start(0);
  me.push<MAKE_CHANGE_NOTIFY>(*make);
}

SERVE(MAKE_SPEED_UP) {
  const auto make = makeOf(me, request.id());
  if (make->is_finish()) refuse("已经做好了");
  me.take(POINT, helper::logic::getPrice(make->end_time(), Server::one().now()));
  me.stop("made", make->id());
  make->set_is_finish(1);
  make->set_is_start(0);
  answer = *make;
}

SERVE(MAKE_FINISH) {
  const auto make = makeOf(me, request.id());
  if (!make->is_finish()) refuse("还没有做好");
  // The copy in the answer outlives the row, and the lines after the erase take the item, the
  // number, the building and the slot from it.
  answer = *make;
  me.of<MakeInfoList>().mutable_list()->erase(make);
  me.give(answer.item_id(), answer.num());
  // The slot starts again only here, once its goods are fetched; until then a finished batch keeps
  // it occupied.
  if (const auto* next = begin(me, buildingOf(me, answer.build_id()), answer.pos())) me.pushAfter<MAKE_START>(*next);
}

BORN(building) {
  for (const auto& row : csv::garden_building) {
    // One row per building, that of its first level: number 6, and those from 9 on.
    if (row.lv != 1 || (row.id < ready_from && row.id != talent_market)) continue;
    auto& building = *me.of<BuildingInfoList>().add_list();
    building.set_build_id(int32_t(row.id));
    building.set_lv(1);
    building.set_pos_num(1);
  }
}

// The hospital, the travel club, the laboratory and the market stand; some of what they make is ready, and a kiosk goes up.
LIVED(building) {
  for (const int id : {3, 4, 5, 8}) {
    if (stands(me, id)) continue;
    auto& building = *me.of<BuildingInfoList>().add_list();
    building.set_build_id(id);
    building.set_lv(0);
    // From level 0 this leads to level 1 with a batch in the first slot; the second slot is opened
    // by hand below.
    finish(me, building);
    building.set_pos_num(2);
    begin(me, building, 2);
  }
  auto& makes = *me.of<MakeInfoList>().mutable_list();
  // Every other batch, beginning with the first, is made ready: its timer is stopped and its times
  // move back by an hour, so that its length stays the same.
  for (int i = 0; i < makes.size(); i += 2) {
    me.stop("made", makes[i].id());
    makes[i].set_begin_time(makes[i].begin_time() - 3600);
    makes[i].set_end_time(makes[i].end_time() - 3600);
    makes[i].set_is_start(0);
    makes[i].set_is_finish(1);
  }
  if (stands(me, 7)) return;
  auto& kiosk = *me.of<BuildingInfoList>().add_list();
  kiosk.set_build_id(7);
  kiosk.set_lv(0);
  raise(me, kiosk);
}
