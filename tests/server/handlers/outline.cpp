// Journeys: who travels finds something every hour, and is back after four, eight or twelve.
#include "app/net/commands/outline.h"

#include <algorithm>
#include <array>

#include "app/csv/csv.h"
#include "app/csv/tables/travel.h"
#include "app/helper/mystring.h"
#include "app/helper/reward_pairs.h"
#include "app/net/commands/staff.h"
#include "proto/gamecontest.pb.h"
#include "server/economy.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tasks.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

constexpr double hour = 3600;

// A star of 0 is a stage open but not won, and locked ones are below 0, so only a won stage
// counts. A stage that is on no map counts as not passed.
bool passed(Player& me, int64_t stage) {
  for (const auto& country : me.see<PassMapInfoList>().list())
    for (const auto& city : country.citys())
      for (const auto& node : city.nodes())
        if (node.pass_id() == stage) return node.star() > 0;
  return false;
}

// Adds the rows still missing, so a place's id is also its position from 1, which tripTo relies
// on; the table's ids therefore have to run from 1 without gaps. Whether a place is open is worked
// out anew at each call, so a stage won since the last one opens its place now.
TravelInfoList& tripsOf(Player& me) {
  auto& trips = me.of<TravelInfoList>();
  for (const auto& row : csv::travel)
    if (trips.list_size() < row.id) trips.add_list()->set_id(int32_t(row.id));
  for (auto& trip : *trips.mutable_list()) trip.set_is_unlock(passed(me, csv::travel(trip.id())->pass_id));
  return trips;
}
TravelInfo& tripTo(Player& me, int64_t place) {
  auto& trips = tripsOf(me);
  if (place < 1 || place > trips.list_size()) refuse("没有这个目的地");
  return *trips.mutable_list(int(place) - 1);
}

// One of them, by its weight.
std::pair<int64_t, int64_t> draw(std::string_view items, std::string_view counts, std::string_view weights) {
  const auto all = csv::numbers(weights);
  int64_t sum = 0;
  for (const int64_t weight : all) sum += weight;
  // Takes the weights off one by one until the number falls below 0. With weights 50, 30 and 20 a
  // number from 0 to 99 is drawn: 60 leaves 10 after the first and -20 after the second, so the
  // second item is it. The weights must add up to at least 1.
  int64_t drawn = stage::random(0, int(sum) - 1);
  size_t at = 0;
  while ((drawn -= all[at]) >= 0) ++at;
  return {csv::numbers(items).at(at), csv::numbers(counts).at(at)};
}

void find(Player& me, TravelInfo& trip, int star) {
  const auto row = csv::travel(trip.id());
  // The star, 1 to 3, picks the base chance in percent and the traveller's talent is added to it.
  // The trip must already have its employee, as his id is read here.
  const double luck = economy::travel_luck.at(size_t(star) - 1) + talent(me.employee(trip.id_employees().array(0)), Base_pb::TALENT_TYPE_TRAVEL_ITEM_RATE);
  const bool lucky = stage::random(1, 100) <= luck;
  const auto [item, count] = lucky ? draw(row->item2, row->count2, row->weight2) : draw(row->item1, row->count1, row->weight1);
  auto& found = *trip.mutable_rewards()->mutable_list();
  // An item found before grows in its own row: 3 and later 2 of it make one row of 5.
  auto same = std::ranges::find(found, item, &ConfigMsg_pb::MissionReward::type_id);
  if (same == found.end()) {
    found.Add()->set_type_id(int32_t(item));
    // Adding may move the list's storage, so the old iterator is not used again.
    same = found.end() - 1;
  }
  same->set_num(same->num() + int32_t(count));
}

// Goes through the staff by id, so a traveller who is no longer among them is passed over. Each
// change is pushed at once.
void setTravels(Player& me, const TravelInfo& trip, bool travels) {
  for (const int64_t id : trip.id_employees().array())
    for (auto& employee : *me.employees().mutable_list())
      if (employee.id() == id) {
        employee.set_is_in_travel(travels);
        me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
      }
}

// Only the finish is marked. The start flag and the finds stay until unpack, so the place cannot
// be travelled to again before they are collected.
void comeHome(Player& me, TravelInfo& trip) {
  trip.set_is_finish(1);
  trip.set_end_time(int32_t(Server::one().now()));
  setTravels(me, trip, false);
  me.push<TRAVEL_CHANGE_NOTIFY>(trip);
}

Rewards unpack(Player& me, TravelInfo& trip) {
  // The gifts, the place and its unlocking are copied out first, because Clear wipes the whole
  // trip.
  Rewards gifts = pairsOf(trip.rewards());
  const int place = trip.id(), open = trip.is_unlock();
  trip.Clear();
  trip.set_id(place);
  trip.set_is_unlock(open);
  trip.set_is_start(0);
  trip.set_is_finish(0);
  me.push<TRAVEL_CHANGE_NOTIFY>(trip);
  return gifts;
}

}  // namespace

SERVE(TRAVEL_LIST) { answer = tripsOf(me); }

SERVE(TRAVEL_START) {
  auto& trip = tripTo(me, request.id());
  if (!trip.is_unlock()) refuse("这里还没有开放");
  if (trip.is_start()) refuse("已经有人在路上了");
  if (request.star() < 1 || request.star() > 3 || request.time() < 1 || request.time() > 3) refuse("没有这样的行程");
  const auto names = helper::mystring::split(request.str_employees(), ",");
  if (names.size() != 1) refuse("一次只能去一个人");
  const auto& traveller = me.employee(std::atoll(std::string(names[0]).c_str()));
  if (isBusy(traveller)) refuse("正忙着，走不开");
  const auto row = csv::travel(trip.id());
  // The star picks the cost and its count, and the count is paid once for each stretch of four
  // hours, so a time of 3 costs three times as much.
  const std::array items{row->cost_id1, row->cost_id2, row->cost_id3}, counts{row->cost_count1, row->cost_count2, row->cost_count3};
  const size_t way = size_t(request.star()) - 1;
  me.take(int(csv::numbers(items[way]).at(0)), csv::numbers(counts[way]).at(0) * request.time());
  trip.mutable_id_employees()->add_array(traveller.id());
  trip.set_is_start(1);
  trip.set_is_finish(0);
  trip.set_begin_time(int32_t(Server::one().now()));
  // The talent is a percentage on top of the whole time. At -10 the factor is 0.9, and a journey
  // of two stretches takes 25920 seconds instead of 28800.
  const double faster = 1 + talent(traveller, Base_pb::TALENT_TYPE_TRAVEL_TIME_PER) / 100;
  trip.set_end_time(int32_t(me.start("travel_home", 4 * hour * request.time() * faster, trip.id())));
  // The timer has just one id, so place and star share it: place 7 with star 2 is 72, which
  // travel_find takes apart as 72 / 10 and 72 % 10. That works while the star has a single digit.
  me.start("travel_find", economy::find_seconds, trip.id() * 10 + request.star());
  setTravels(me, trip, true);
  count(me, "travel_num");
  answer = trip;
}

WHEN(travel_find) {
  auto& trip = tripTo(me, id / 10);
  // A timer left over from a journey that has ended stops here, since it is not started again.
  // Otherwise it starts itself anew below under the same id.
  if (!trip.is_start() || trip.is_finish()) return;
  find(me, trip, int(id % 10));
  me.start("travel_find", economy::find_seconds, id);
  me.push<TRAVEL_CHANGE_NOTIFY>(trip);
}

WHEN(travel_home) {
  auto& trip = tripTo(me, id);
  // Somebody who has found nothing by now gets one draw at the lowest star, so that nobody comes
  // home with empty hands.
  if (!trip.rewards().list_size()) find(me, trip, 1);
  comeHome(me, trip);
}

SERVE(TRAVEL_COLLECT) {
  auto& trip = tripTo(me, request.id());
  if (!trip.is_finish()) refuse("还没有人回来");
  // Unpack clears the trip as it hands out the gifts, so collecting a second time is refused.
  answer = reward(me, unpack(me, trip));
}

SERVE(TRAVEL_COLLECT_ALL) {
  Rewards all;
  for (auto& trip : *tripsOf(me).mutable_list())
    if (trip.is_finish())
      for (const auto& [item, count] : unpack(me, trip)) {
        // Finds of the same item from several journeys are added up, so the player sees one row
        // for each item.
        const auto same = std::ranges::find(all, item, &Rewards::value_type::first);
        same == all.end() ? void(all.emplace_back(item, count)) : void(same->second += count);
      }
  if (all.empty()) refuse("还没有人回来");
  answer = reward(me, all);
}

ORDER(home, "  whoever travels has found a few things, and comes home") {
  auto& me = order.me();
  for (auto& trip : *tripsOf(me).mutable_list()) {
    if (!trip.is_start() || trip.is_finish()) continue;
    for (int i = 0; i < 4; ++i) find(me, trip, 3);
    // Stopped because he is home already; the timer would otherwise still go off and end whatever
    // journey is in that place by then.
    me.stop("travel_home", trip.id());
    comeHome(me, trip);
  }
}
