// The district: buildings go up, and make things by themselves, one in each open slot.
#include "app/net/commands/zone.h"

#include <algorithm>
#include <array>

#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/system_unlock.h"
#include "app/helper/logic.h"
#include "app/net/commands/event.h"
#include "app/net/commands/friend.h"
#include "server/houses.h"
#include "server/serve.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

using house::travel_club, house::trading_house, house::talent_market;
constexpr int ready_from = house::company;  // it, later ones and the talent market stand there from the start

// Also true for a house whose first construction is still going on, as its row exists from the
// order on.
bool stands(Player& me, int64_t id) { return std::ranges::count(me.see<BuildingInfoList>().list(), id, &BuildingInfo::build_id) > 0; }
BuildingInfo& buildingOf(Player& me, int64_t id) { return *me.row<BuildingInfoList>(&BuildingInfo::build_id, id, "这座建筑还没有建造"); }
auto makeOf(Player& me, int64_t id) { return me.row<MakeInfoList>(&MakeInfo::id, id, "没有这批产品"); }

// With more = 1 this is the row of the next level, which is empty at the highest one. Callers who
// want to build have to check that.
auto rowOf(const BuildingInfo& building, int more = 0) { return csv::garden_building(building.build_id(), building.lv() + more); }

// One of the five things a house can make at its level. The product is paid with price in the
// currency pay, and besides with up to two ingredients: needs lists their items, much their
// amounts in the same order.
struct Product {
  int64_t item, count, seconds, pay, price;
  std::string_view needs, much;
};
// The table has five sets of columns; this turns them into a list that can be searched and
// indexed. A place with item 0 is empty. The house's present level must have a row, as it is read
// without a test.
std::array<Product, 5> productsOf(const BuildingInfo& building) {
  const auto row = rowOf(building);
  return {{{row->produce1, row->count1, row->time1, row->pay_type1, row->pay_count1, row->item_type1, row->item_count1},
           {row->produce2, row->count2, row->time2, row->pay_type2, row->pay_count2, row->item_type2, row->item_count2},
           {row->produce3, row->count3, row->time3, row->pay_type3, row->pay_count3, row->item_type3, row->item_count3},
           {row->produce4, row->count4, row->time4, row->pay_type4, row->pay_count4, row->item_type4, row->item_count4},
           {row->produce5, row->count5, row->time5, row->pay_type5, row->pay_count5, row->item_type5, row->item_count5}}};
}

// Puts a batch into a slot and sets its timer. Nothing is checked or paid here: the callers see to
// it that the slot is free.
const MakeInfo& start(Player& me, const BuildingInfo& building, int slot, const Product& what) {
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
  // The timer carries the batch's id, by which "made" finds the batch and by which it can be
  // stopped early. So the id has to be set before this.
  make.set_end_time(int32_t(me.start("made", double(what.seconds), make.id())));
  return make;
}

// The travel club goes on by itself, a thing of its own in each slot. None: it has nothing to make there, or waits for an order.
const MakeInfo* begin(Player& me, const BuildingInfo& building, int slot) {
  // Slots count from 1 and the products from 0: slot 2 makes the second product.
  const Product what = productsOf(building).at(size_t(slot) - 1);
  return building.build_id() == travel_club && what.item ? &start(me, building, slot, what) : nullptr;
}

// As high as a company of that level may have it.
int due(int64_t id, int level) {
  // If levels 2, 3 and 4 need a company of level 5, 10 and 15, a company of level 12 gets 3. The
  // search ends at the first level that is missing or needs too much, and gives at least 1.
  int lv = 1;
  while (csv::garden_building(id, lv + 1) && csv::garden_building(id, lv + 1)->need_lv <= level) ++lv;
  return lv;
}

// Sends the builders, no more: the level itself rises in finish(). The next level must exist, and
// the price is the caller's business.
void raise(Player& me, BuildingInfo& building) {
  const auto next = rowOf(building, 1);
  building.set_is_lv_up(1);
  building.set_lv_up_start(int32_t(Server::one().now()));
  building.set_lv_up_finish(int32_t(me.start("built", double(next->up_seconds), building.build_id())));
}

void finish(Player& me, BuildingInfo& building) {
  // When the work ends early, the timer is still running and would add a second level later.
  me.stop("built", building.build_id());
  building.set_lv(building.lv() + 1);
  building.set_is_lv_up(0);
  // An unlocked level is good for one construction; the next needs the company's level again or a
  // new payment.
  building.set_lv_unlock(0);
  // The first construction opens slot 1. Slots opened later are kept.
  building.set_pos_num(std::max(1, building.pos_num()));
  // Only a new house has an empty first slot to fill. At higher levels the batches simply go on.
  if (building.lv() != 1) return;
  if (const auto* make = begin(me, building, 1)) me.push<MAKE_START>(*make);
}

void payFor(Player& me, const csv::GardenBuilding& next) {
  // Price and material go in one call. A level without material asks for 0 MONEY in its place.
  me.take({{int(next.up_price_type), next.up_price}, {next.up_item ? int(next.up_item) : MONEY, next.up_item ? next.up_item_count : 0}});
}

}  // namespace

SERVE_LIST(BUILDING_LIST)
SERVE_LIST(MAKE_LIST)

SERVE(BUILDING_CREATE) {
  // The row of level 1 holds what the first construction needs and costs.
  const auto row = csv::garden_building(request.id(), 1);
  if (!row) refuse("没有这座建筑");
  if (stands(me, request.id())) refuse("这座建筑已经有了");
  if (me.info().level() < row->need_lv) refuse("公司等级不够");
  payFor(me, *row);
  auto& building = *me.of<BuildingInfoList>().add_list();
  building.set_build_id(request.id());
  // Level 0 means that it was never finished. raise() looks one level further and so finds the row
  // of level 1.
  building.set_lv(0);
  raise(me, building);
  answer = building;
}

SERVE(BUILDING_LV_UP) {
  auto& building = buildingOf(me, request.id());
  const auto next = rowOf(building, 1);
  if (!next) refuse("已经是最高等级");
  if (building.is_lv_up()) refuse("正在施工");
  // Either the company is big enough or the level was unlocked with BUILDING_LV_UNLOCK.
  if (me.info().level() < next->need_lv && !building.lv_unlock()) refuse("公司等级不够");
  payFor(me, *next);
  raise(me, building);
  answer = building;
}

SERVE(BUILDING_LV_UNLOCK) {
  auto& building = buildingOf(me, request.id());
  const auto next = rowOf(building, 1);
  if (!next) refuse("已经是最高等级");
  // Any currency but MONEY is taken as POINT.
  me.take(next->price_type == MONEY ? MONEY : POINT, next->price);
  // This only lifts the demand on the company's level; the construction itself is still paid for
  // in BUILDING_LV_UP.
  building.set_lv_unlock(1);
  answer = building;
}

SERVE(BUILDING_SPEED_UP) {
  auto& building = buildingOf(me, request.id());
  if (!building.is_lv_up()) refuse("没有在施工");
  // The price follows from the time that is left, so it has to be reckoned before finish() ends
  // the work.
  me.take(POINT, helper::logic::getPrice(building.lv_up_finish(), Server::one().now()));
  finish(me, building);
  answer = building;
}

// The id is the build_id that raise() gave to the timer. Nobody has asked for this change, so the
// player is told of it.
WHEN(built) {
  auto& building = buildingOf(me, id);
  finish(me, building);
  me.push<BUILDING_CHANGE_NOTIFY>(building);
}

SERVE(BUILDING_POS_UNLOCK) {
  auto& building = buildingOf(me, request.id());
  if (building.pos_num() >= 3) refuse("位置已经全部解锁");
  // The price list begins with the second slot: with one slot open it is entry 0, with two entry
  // 1.
  me.take(POINT, prices::make_slots.at(size_t(std::max(1, building.pos_num())) - 1));
  building.set_pos_num(building.pos_num() + 1);
  // In the travel club the new slot goes to work at once; elsewhere it waits for MAKE_START.
  if (const auto* make = begin(me, building, building.pos_num())) me.push<MAKE_START>(*make);
  answer = building;
}

// To order, as far as the house knows how.
SERVE(MAKE_START) {
  const auto& building = buildingOf(me, request.build_id());
  // Slots count from 1 to pos_num, and each holds one batch, finished or not, until it is fetched.
  if (request.pos() < 1 || request.pos() > building.pos_num()) refuse("这个位置还没解锁");
  for (const auto& make : me.see<MakeInfoList>().list())
    if (make.build_id() == request.build_id() && make.pos() == request.pos()) refuse("这里已经有东西了");
  const auto all = productsOf(building);
  const auto what = std::ranges::find(all, request.item_id(), &Product::item);
  // Item 0 is refused by itself, since it would match an empty place among the five products.
  if (!request.item_id() || what == all.end()) refuse("这里不会做这个");
  auto needs = csv::numbers(what->needs), much = csv::numbers(what->much);
  // Both lists get exactly two entries, filled up with 0, so that input(0) and input(1) can read
  // them whatever the table holds.
  needs.resize(2);  // nothing costs nothing
  much.resize(2);
  // An ingredient that isn't needed becomes 0 MONEY, so the payment always has three parts.
  const auto input = [&](size_t i) { return needs[i] ? std::pair(int(needs[i]), much[i]) : std::pair(MONEY, int64_t()); };
  me.take({{int(what->pay), what->price}, input(0), input(1)});
  answer = start(me, building, request.pos(), *what);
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
  // Otherwise "made" would still come for this batch, perhaps after it has been fetched, when
  // makeOf() no longer finds it.
  me.stop("made", make->id());
  make->set_is_finish(1);
  make->set_is_start(0);
  answer = *make;
}

SERVE(MAKE_FINISH) {
  const auto make = makeOf(me, request.id());
  if (!make->is_finish()) refuse("还没有做好");
  // The copy comes first: after the erase the iterator is no longer valid, and the item, the
  // amount and the slot are still needed.
  answer = *make;
  me.of<MakeInfoList>().mutable_list()->erase(make);
  me.give(answer.item_id(), answer.num());
  if (const auto* next = begin(me, buildingOf(me, answer.build_id()), answer.pos())) me.pushAfter<MAKE_START>(*next);
}

// A friend takes one product with him; who made it starts anew.
SERVE(FRIEND_GARDEN_PICK) {
  // The request holds the friend's account and the id of the batch. With any other number of
  // entries there is no owner, and it is refused.
  auto* owner = request.array_size() == 2 ? Server::one().playerById(request.array(0)) : nullptr;
  if (!owner || owner == &me || !std::ranges::count(me.see<FriendInfoList>().list(), request.array(0), &FriendInfo::target_id)) refuse("你们还不是好友");
  const auto make = makeOf(*owner, request.array(1));
  if (!make->is_finish()) refuse("还没有做好");
  // A copy, because the batch leaves the owner's list before its contents are used for the news,
  // the next batch and the gift.
  const MakeInfo taken = *make;
  owner->of<MakeInfoList>().mutable_list()->erase(make);
  owner->push<MAKE_REMOVE_NOTIFY>(taken);
  // The batch was the owner's, so the next one is his too, and he is told of it, not the guest.
  if (const auto* next = begin(*owner, buildingOf(*owner, taken.build_id()), taken.pos())) owner->push<MAKE_START>(*next);
  me.give(taken.item_id(), taken.num());
  // In this order: the house, the item, the amount.
  for (const int value : {taken.build_id(), taken.item_id(), taken.num()}) answer.add_array(value);
}

// Houses grow with the company, one level at a time. Builders would close the door to new staff and to journeys: those grow at once.
GROWN(building) {
  for (auto& building : *me.of<BuildingInfoList>().mutable_list()) {
    const int lv = due(building.build_id(), me.info().level());
    // Passed over are houses with builders in them, houses never finished and those that are high
    // enough already.
    if (building.is_lv_up() || !building.lv() || building.lv() >= lv) continue;
    if (building.build_id() == talent_market || building.build_id() == travel_club)
      building.set_lv(lv);
    else
      raise(me, building);
    me.push<BUILDING_CHANGE_NOTIFY>(building);
  }
}

// ---- Doors that stay closed for a while ----

void closeHouse(Player& me, BuildingInfo& house, int event, double seconds) {
  house.set_is_close(1);
  house.set_interest_event_id(event);
  // The timer's return value is the time at which the house opens again, which the player gets to
  // see.
  house.set_close_end(int32_t(me.start("house_opens", seconds, house.build_id())));
  me.push<BUILDING_CHANGE_NOTIFY>(house);
  InterestEventNotify news;
  news.set_id(event);
  me.push<INTEREST_EVENT_NOTIFY>(news);
}

WHEN(house_opens) {
  auto& house = buildingOf(me, id);
  house.set_is_close(0);
  house.set_close_end(0);
  house.set_interest_event_id(0);
  me.push<BUILDING_CHANGE_NOTIFY>(house);
}

// Now and then the guide of the travel club gets lost, with everybody who looks for him.
DAY(building) {
  constexpr int lost = 7;
  // Whether there is a club is asked first, since buildingOf() refuses if there is none.
  if (stands(me, travel_club) && stage::random(1, 5) == 1) closeHouse(me, buildingOf(me, travel_club), lost, 3600);
}

ORDER(shut, "HOUSE [SECONDS]  an event closes one in the district") {
  auto& me = order.me();
  auto& house = buildingOf(me, order.number());
  closeHouse(me, house, 7, double(order.number(3600)));
}
ORDER(raise, "HOUSE  the builders come to one in the district, whatever the company's level") {
  auto& me = order.me();
  auto& building = buildingOf(me, order.number());
  raise(me, building);
  me.push<BUILDING_CHANGE_NOTIFY>(building);
}

// ---- What there is ----

namespace {

void stand(Player& me, int id, int lv) {
  auto& building = *me.of<BuildingInfoList>().add_list();
  building.set_build_id(id);
  // One level too low, because finish() adds the last one, opens the first slot and, at level 1,
  // sets it to work.
  building.set_lv(lv - 1);
  finish(me, building);
}

// Makes a batch ready now. Both times move back by the same hour, so its length stays the same,
// and the timer is stopped because nothing is left to wait for.
void ripen(Player& me, MakeInfo& make) {
  me.stop("made", make.id());
  make.set_begin_time(make.begin_time() - 3600);
  make.set_end_time(make.end_time() - 3600);
  make.set_is_start(0);
  make.set_is_finish(1);
}

}  // namespace

BORN(building) {
  for (const auto& row : csv::garden_building) {
    // The table has a row for each level of each house, so only those of level 1 count here. The
    // other houses have to be built by the player.
    if (row.lv != 1 || (row.id < ready_from && row.id != talent_market)) continue;
    auto& building = *me.of<BuildingInfoList>().add_list();
    building.set_build_id(int32_t(row.id));
    building.set_lv(1);
    building.set_pos_num(1);
  }
}

// All that grows has grown with the company, and some of what they make is ready. At the league's hall the builders are still busy.
LIVED(building) {
  constexpr int league_hall = 15;
  for (auto& building : *me.of<BuildingInfoList>().mutable_list()) {
    // Work in progress is ended first; its timer would otherwise add a level to the one set next.
    if (building.is_lv_up()) finish(me, building);
    building.set_lv(due(building.build_id(), me.info().level()));
  }
  for (const int id : {3, 4, 5, 8}) {
    if (stands(me, id)) continue;
    stand(me, id, due(id, me.info().level()));
    auto& building = buildingOf(me, id);
    building.set_pos_num(3);
    // At level 1, stand() has already put something into the first slot, so only empty ones are
    // filled.
    for (const int slot : {1, 2, 3})
      if (std::ranges::none_of(me.see<MakeInfoList>().list(), [&](const auto& make) { return make.build_id() == id && make.pos() == slot; }))
        begin(me, building, slot);
  }
  auto& hall = buildingOf(me, league_hall);
  // The hall goes back one level and is raised to it again: from 4 to 3, with builders working on
  // 4. At level 1 there is nothing to go back to.
  if (hall.lv() > 1 && !hall.is_lv_up()) {
    hall.set_lv(hall.lv() - 1);
    raise(me, hall);
  }
  auto& makes = *me.of<MakeInfoList>().mutable_list();
  // Every second batch, so that the player sees finished ones beside others still in the making.
  for (int i = 0; i < makes.size(); i += 2) ripen(me, makes[i]);
  if (stands(me, 7)) return;
  auto& kiosk = *me.of<BuildingInfoList>().add_list();
  kiosk.set_build_id(7);
  kiosk.set_lv(0);
  raise(me, kiosk);
}

CROWNED(building) {
  for (auto& building : *me.of<BuildingInfoList>().mutable_list()) {
    // Without this a construction that was under way would end later and lift the house above the
    // level set here.
    me.stop("built", building.build_id());
    building.set_is_lv_up(0);
    building.set_lv(due(building.build_id(), me.info().level()));
  }
}

// The companies that are always there have a district worth a visit, with something for the guests.
OPEN(building) {
  for (auto* robot : Server::one().robots()) {
    // The club is the sign that a robot's district has been set up, so later starts leave it
    // alone.
    if (stands(*robot, travel_club)) continue;
    const int level = robot->info().level();
    for (auto& building : *robot->of<BuildingInfoList>().mutable_list()) building.set_lv(due(building.build_id(), level));
    if (level < csv::system_unlock(feature::travel_club)->lv) continue;
    if (level >= csv::garden_building(trading_house, 1)->need_lv) stand(*robot, trading_house, due(trading_house, level));
    stand(*robot, travel_club, due(travel_club, level));
    auto& club = buildingOf(*robot, travel_club);
    // As many slots as the club has levels, but no more than three.
    club.set_pos_num(std::min(3, club.lv()));
    for (int slot = 2; slot <= club.pos_num(); ++slot) begin(*robot, club, slot);
    for (auto& make : *robot->of<MakeInfoList>().mutable_list()) ripen(*robot, make);
  }
}
