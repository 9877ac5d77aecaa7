// The police hold those of the staff who went too far. They come out by themselves, on bail, or over the wall.
#include "app/net/commands/policestation.h"

#include <algorithm>
#include <vector>

#include "app/config/prices.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/interest_event.h"
#include "app/csv/tables/system_unlock.h"
#include "app/net/commands/event.h"
#include "app/net/commands/studio.h"
#include "server/economy.h"
#include "server/others.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tasks.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

namespace {

constexpr int arrest_event = 10;                                     // what such an event comes to
constexpr int fee_each_time = 100;                                   // in coins; the first attempt is free
constexpr int fastest = 21, coins_a_row = 63;                        // metres a second; of the richest row, which comes every 50 m
constexpr int kept = 50, first_mischief = 5400, least_at_large = 4;  // escapes in the ranking; seconds of a new day; who has to stay and work

CriminalInfo& arrestOf(Player& me, int64_t id) { return *me.row<CriminalInfoList>(&CriminalInfo::id, id, "人已经出来了"); }

void setArrested(Player& me, EmployeeInfo& who, bool arrested) {
  who.set_is_arrested(arrested);
  if (auto* studio = studioOf(me, who)) {
    const auto& ids = studio->id_employees().array();
    studio->set_is_employee_arrested(std::ranges::any_of(ids, [&](int64_t id) { return id && me.employee(id).is_arrested(); }));
    me.push<COMPANY_CHANGE_NOTIFY>(*studio);
  }
}

void arrest(Player& me, EmployeeInfo& who, const csv::InterestEvent& event) {
  CriminalInfoList news;
  auto& row = *news.add_list();
  row.set_id(who.id());
  row.set_event_id(int32_t(event.id));
  row.set_release_time(int32_t(me.start("released", double(event.result_value1), who.id())));
  row.set_company_no(who.company_no());
  row.set_breakout_times(0);
  row.set_breakout_fee(0);
  *me.of<CriminalInfoList>().add_list() = row;
  setArrested(me, who, true);
  me.push<CRIMINAL_ADD_NOTIFY>(news);
}

void release(Player& me, int64_t id) {
  auto& rows = *me.of<CriminalInfoList>().mutable_list();
  rows.erase(me.row<CriminalInfoList>(&CriminalInfo::id, id, "人已经出来了"));
  me.stop("released", id);
  const auto& staff = me.see<EmployeeInfoList>().list();
  if (std::ranges::count(staff, id, &EmployeeInfo::id)) setArrested(me, me.employee(id), false);
  Base_pb::Int64ID out;
  out.set_id(id);
  me.push<CRIMINAL_REMOVE_NOTIFY>(out);
}

// One of those events, and as many of the staff as it takes. False if too few are at large.
bool strike(Player& me) {
  std::vector<const csv::InterestEvent*> events;
  for (const auto& event : csv::interest_event)
    if (event.result_type1_1 == arrest_event) events.push_back(&event);
  const auto& event = *stage::oneOf(events);
  std::vector<EmployeeInfo*> free;
  for (auto& one : *me.employees().mutable_list())
    if (!isBusy(one) && stage::random(1, 100) > -talent(one, Base_pb::TALENT_TYPE_HACK_ARREST_PER)) free.push_back(&one);
  if (int(free.size()) < least_at_large + event.result_type1_2) return false;
  for (int i = 0; i < event.result_type1_2; ++i) {
    const auto who = free.begin() + stage::random(0, int(free.size()) - 1);
    arrest(me, **who, event);
    free.erase(who);
  }
  InterestEventNotify notice;
  notice.set_id(int32_t(event.id));
  me.push<INTEREST_EVENT_NOTIFY>(notice);
  return true;
}

// The longest escape of each.
void remember(Player& owner, int64_t id, int kind, int distance) {
  auto& rows = *Server::one().world().of<CriminalRankInfoList>().mutable_list();
  auto row = std::ranges::find(rows, id, &CriminalRankInfo::id);
  if (row != rows.end() && row->distance() >= distance) return;
  auto& best = row == rows.end() ? *rows.Add() : *row;
  best.set_id(id);
  best.set_account_id(owner.id());
  best.set_employee_id(kind);
  best.set_name(owner.info().name());
  best.set_distance(distance);
  best.set_time(int32_t(Server::one().now()));
  std::ranges::stable_sort(rows, std::greater(), &CriminalRankInfo::distance);
  if (rows.size() > kept) rows.RemoveLast();
}

}  // namespace

OPEN(police) {  // those who got away before the first player came
  const auto robots = Server::one().robots();
  if (robots.empty() || Server::one().world().see<CriminalRankInfoList>().list_size()) return;
  size_t place = 0;
  for (const int distance : {641, 520, 455, 402, 377, 348, 339, 326, 318, 311, 305, 302}) {
    const auto& kind = csv::employee[++place * 5 % csv::employee.size()];
    remember(*robots[place % robots.size()], Server::one().newId(), int(kind.employee_id), distance);
  }
}

// Once a day somebody of a well-known company is tempted.
DAY(police) {
  if (!isRobot(me.id()) && me.info().level() >= csv::system_unlock(feature::arrests)->lv && !me.waits("mischief")) me.start("mischief", first_mischief);
}
WHEN(mischief) { strike(me); }
WHEN(released) { release(me, id); }

SERVE_LIST(CRIMINAL_LIST)
SERVE(CRIMINAL_RANK_LIST) { answer = Server::one().world().see<CriminalRankInfoList>(); }

SERVE(CRIMINAL_BAIL) {
  const int64_t left = std::max<int64_t>(0, arrestOf(me, request.id()).release_time() - Server::one().now());
  me.take(MONEY, (prices::bail_a_minute * left + 59) / 60);
  release(me, request.id());
  answer = request;
}

SERVE(CRIMINAL_BREAKOUT_START) {
  auto& row = arrestOf(me, request.id());
  me.take(MONEY, row.breakout_fee());
  row.set_breakout_times(row.breakout_times() + 1);
  row.set_breakout_fee(row.breakout_times() * fee_each_time);
  me.notes("police")["runs"] = {request.id(), Server::one().now()};
  answer = row;
}

// Nobody runs faster than he can, or finds more than there is.
SERVE(CRIMINAL_BREAKOUT_FINISH) {
  const auto run = std::exchange(me.notes("police")["runs"], nullptr);
  if (!run.is_array() || run[0] != request.id()) return;  // he has told it before, and the answer was lost
  const auto& row = arrestOf(me, request.id());
  const int64_t seconds = Server::one().now() - run[1].get<int64_t>() + 1, goal = csv::interest_event(row.event_id())->time * 10;
  answer = request;
  answer.set_distance(int32_t(std::clamp<int64_t>(request.distance(), 0, seconds * fastest)));
  answer.set_success(answer.distance() >= goal);
  answer.set_money(std::clamp(request.money(), 0, economy::escape_coin * std::min(prices::escape_coins, (answer.distance() / 50 + 1) * coins_a_row)));
  if (!answer.success()) return;
  me.give(MONEY, answer.money());
  remember(me, request.id(), me.employee(request.id()).employee_id(), answer.distance());
  release(me, request.id());
  count(me, "jail_break");
}

ORDER(arrest, "the police take one or two of the staff") {
  if (!strike(order.me())) refuse("too few of the staff are at large");
}
