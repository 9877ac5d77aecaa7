// What happens on the company's map while nothing else does: staff who nap or want something, a spy, a pigeon with a coin.
#include <algorithm>

#include "app/comm/can_work.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_random_event.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/net/commands/event.h"
#include "app/net/commands/staff.h"
#include "server/economy.h"
#include "server/games.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tutorial.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

namespace {

constexpr int spy_events = 2, lobby = 1;

bool free(const EmployeeInfo& employee) { return canWork(employee) && employee.company_no() > 0; }

// He is busy with it until he has what he wants; 0: nothing any more.
void set(Player& me, EmployeeInfo& employee, int64_t event, int64_t time = 0) {
  employee.set_event_id(int32_t(event));
  employee.set_event_time(int32_t(time));
  employee.set_is_in_event(event > 0);
  me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  EmployeeEventList news;
  auto& one = *news.add_list();
  one.set_id(employee.id());
  one.set_event_id(employee.event_id());
  one.set_event_time(employee.event_time());
  me.push<EMPLOYEE_EVENT_NOTIFY>(news);
}

// He sets out a few seconds later. Nobody comes down from the upper floor to the lobby for it.
void begin(Player& me, EmployeeInfo& employee, int64_t event) { set(me, employee, event, Server::one().now() + 3); }

bool fits(const csv::EmployeeRandomEvent& event, const EmployeeInfo& employee, int level) {
  return event.lv <= level && level <= event.lv_max && (event.zone != lobby || employee.company_no() <= 4);
}

// Two in three of those who work here always stay: somebody has to make the games.
void someErrand(Player& me) {
  const auto& staff = me.employees().list();
  const int64_t seated = std::ranges::count_if(staff, [](const auto& one) { return one.company_no() > 0; });
  const int64_t most = std::min<int64_t>(economy::errands_at_once, (seated + 1) / 3);
  if (learning(me) || std::ranges::count_if(staff, [](const auto& one) { return one.event_id() > 0; }) >= most) return;
  std::vector<std::pair<EmployeeInfo*, int64_t>> choices;
  for (const bool at_hand : {true, false}) {  // his studio can't be changed until he has what he wants: that lies in the bag, if it can
    if (!choices.empty()) break;
    for (auto& employee : *me.employees().mutable_list())
      if (free(employee))
        for (const auto& event : csv::employee_random_event)
          if (fits(event, employee, me.info().level()) && (!at_hand || event.need_item <= 0 || me.has(int(event.need_item)) >= event.item_count))
            choices.emplace_back(&employee, event.id);
  }
  if (choices.empty()) return;
  const auto& [employee, event] = stage::oneOf(choices);
  begin(me, *employee, event);
}

void pay(Player& me, ConfigMsg_pb::MissionRewardList& answer, const Rewards& rewards) {
  Rewards real;
  std::ranges::copy_if(rewards, std::back_inserter(real), [](const auto& one) { return one.first > 0 && one.second > 0; });
  answer = reward(me, real);
}

void endSpy(Player& me) {
  me.flags().set_event_id(0);
  me.start("spy", economy::spy_seconds);
}

}  // namespace

BORN(errands) {
  me.start("errand", economy::errand_seconds);
  me.start("spy", economy::spy_seconds);
}

// Who has waited long enough sits down again: no office stands still because its owner is away.
static void giveUp(Player& me) {
  for (auto& employee : *me.employees().mutable_list()) {
    if (employee.event_id() <= 0 || employee.event_time() + Server::one().lasting(economy::errand_waits) > Server::one().now()) continue;
    set(me, employee, 0);
  }
}

WHEN(errand) {
  giveUp(me);
  someErrand(me);
  me.start("errand", economy::errand_seconds);
}

SERVE(EMPLOYEE_EVENT_FINISH) {
  auto& employee = me.employee(request.id());
  const auto event = csv::employee_random_event(employee.event_id());
  if (!event) refuse("已经忙完了");
  if (event->need_item > 0) me.take(int(event->need_item), int(event->item_count));
  pay(me, *answer.mutable_rewards(), {{event->reward_type1, event->reward_num1}, {event->reward_type2, event->reward_num2}});
  set(me, employee, 0);
  *answer.mutable_employee_info() = employee;
  me.stop("errand");  // the company's owner has the time for what he was about to do
  me.start("errand", economy::errand_seconds);
}

WHEN(spy) {
  if (me.flags().event_id()) return endSpy(me);
  std::vector<int64_t> spies;
  for (const auto& event : csv::company_random_event)
    if (event.mission_type == spy_events && event.lv <= me.info().level() && me.info().level() <= event.lv_max) spies.push_back(event.id);
  if (learning(me)) spies.clear();
  if (!spies.empty()) me.flags().set_event_id(int32_t(stage::oneOf(spies)));
  me.start("spy", spies.empty() ? economy::spy_seconds : economy::spy_stays);
}

SERVE(PLAYER_COMPANY_EVENT_FINISH) {
  const auto event = csv::company_random_event(me.flags().event_id());
  if (!event) refuse("人已经跑了");
  if (event->mission_type == spy_events) pay(me, answer, {{event->reward_type1, event->reward_num1}});
  me.stop("spy");
  endSpy(me);
}

// A pigeon has a coin with it. Who goes on catching them finds out how many coins there are.
SERVE(TAP_REWARD_GET) {
  const int caught = noted(me.notes("errands"), "pigeons", 0);
  if (caught >= economy::pigeons_a_day) return;
  me.notes("errands")["pigeons"] = caught + 1;
  answer = reward(me, {{MONEY, economy::pigeon_money}});
}
DAY(errands) { me.notes("errands")["pigeons"] = 0; }

ORDER(errand, "[EVENT] [EMPLOYEE'S KIND]  one of the staff wants something") {
  auto& me = order.me();
  const int64_t event = order.number(), kind = order.number();
  if (!event) return someErrand(me);
  for (auto& employee : *me.employees().mutable_list())
    if (free(employee) && (!kind || employee.employee_id() == kind)) return begin(me, employee, event);
  order.reply = "everybody is busy";
}

ORDER(spy, "  a spy hides in the company, or leaves") {
  auto& me = order.me();
  me.stop("spy");
  me.start("spy", 0);
}
