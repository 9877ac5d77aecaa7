// A gift for each day of the month, and the canteen's three meals.
#include "app/net/commands/welfare.h"

#include <algorithm>
#include <ctime>

#include "app/config/prices.h"
#include "app/csv/tables/combo.h"
#include "app/csv/tables/sign_in.h"
#include "app/net/commands/staff.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"

using namespace LogicMsg_pb;

namespace {

// localtime returns a pointer to storage that the next call overwrites, so the value is copied
// out.
std::tm localDay() {
  const time_t time = Server::one().now();
  return *std::localtime(&time);
}

// Days that could have been signed this month less those that were. The server's age counts its
// first day as 1 and caps the date: open for 4 days and some hours, on the 20th, with 3 signed,
// leaves 2.
int missed(Player& me) {
  const int64_t age = (Server::one().now() - Server::one().openTime()) / 86400 + 1;
  return int(std::min<int64_t>(age, localDay().tm_mday)) - me.flags().sign_days_of_month();
}

// The meal that is served now, from 1; 0: the kitchen is closed.
int meal() {
  const int hour = localDay().tm_hour;
  // The closing hour no longer belongs to the meal.
  for (const auto& row : csv::combo)
    if (row.time_b <= hour && hour < row.time_e) return int(row.id);
  return 0;
}

void ringForMeal(Player& me) {
  const int now = meal();
  // Bit n of the status stands for meal n.
  const bool started = me.flags().energy_get_status() >> now & 1;
  // The mark shows while a meal is served that the player hasn't begun, or has begun and not used
  // up.
  me.flags().set_energy_get_red(now && (!started || me.flags().energy_get_left() > 0));
}

}  // namespace

DAY(sign) {
  auto& flags = me.flags();
  flags.set_is_sign_today(0);
  flags.set_energy_get_status(0);
  flags.set_energy_get_status2(0);
  flags.set_energy_get_left(0);
  // The bell starts itself again each time, so it is only set going when none is waiting.
  if (!me.waits("meal_bell")) me.start("meal_bell", 1);
  auto& month = me.notes("sign")["month"];
  // Within the same month the signed days are kept. A player without a note yet gets a fresh
  // month.
  if (month == localDay().tm_mon) return;
  month = localDay().tm_mon;
  flags.set_sign_days_of_month(0);
  flags.set_sign_fillup_times(0);
}

SERVE(SIGN_REWARD_QUERY) {
  const auto day = localDay();
  // Ends at the first day for which the table has no row. tm counts years from 1900 and months
  // from 0.
  for (int i = 1; const auto row = csv::sign_in(day.tm_year + 1900, day.tm_mon + 1, i); ++i) {
    auto& reward = *answer.add_list();
    reward.set_type_id(int32_t(row->item_id));
    reward.set_num(int32_t(row->item_count));
    reward.set_is_signed(i <= me.flags().sign_days_of_month());
  }
}

SERVE(SIGN_IN) {
  auto& flags = me.flags();
  // The first signing of a day is free. Each further one is paid for, at a price that depends on
  // how many were made up this month, and needs a missed day.
  if (flags.is_sign_today()) {
    if (missed(me) < 1) refuse("这个月都签满了");
    me.take(POINT, prices::missedDay(flags.sign_fillup_times()));
    flags.set_sign_fillup_times(flags.sign_fillup_times() + 1);
  }
  flags.set_is_sign_today(1);
  // Gifts follow the number of signed days, not the date: somebody who first signs on the 9th gets
  // the gift of day 1.
  flags.set_sign_days_of_month(flags.sign_days_of_month() + 1);
  const auto day = localDay();
  if (const auto row = csv::sign_in(day.tm_year + 1900, day.tm_mon + 1, flags.sign_days_of_month())) me.give(int(row->item_id), row->item_count);
}

SERVE(ENERGY_GET) {
  constexpr int premium = 2;
  const int now = meal();
  if (!now) refuse("现在不是饭点");
  auto& flags = me.flags();
  // Entry 0 is the kind of meal, and the employees follow; an empty request means the ordinary
  // kind.
  const int kind = request.array_size() ? int(request.array(0)) : 1;
  const auto row = csv::combo(now);
  const bool started = flags.energy_get_status() >> now & 1;
  // The meal is paid for and its energy filled in once. Later calls during the same meal only
  // share out what is left, whatever kind they name.
  if (!started) {
    if (kind == premium) me.take(int(row->item_id), row->item_count);
    flags.set_energy_get_status(flags.energy_get_status() | 1 << now);
    if (kind == premium) flags.set_energy_get_status2(flags.energy_get_status2() | 1 << now);
    flags.set_energy_get_left(int32_t(kind == premium ? row->combo2 : row->combo1));
    count(me, "meal_num");
  }
  if (flags.energy_get_left() <= 0) refuse("这顿已经吃完了");
  std::vector<EmployeeInfo*> guests;
  for (int i = 1; i < request.array_size() && guests.size() < 10; ++i) guests.push_back(&me.employee(request.array(i)));
  int left = flags.energy_get_left();
  for (size_t i = 0; i < guests.size(); ++i) {
    auto& guest = *guests[i];
    // What is left is divided among those still to come, so a small appetite leaves more for the
    // rest: of 100 for three, if the first needs only 10, the second may have 45.
    const int share = left / int(guests.size() - i), eaten = std::clamp(guest.energy_max() - guest.energy(), 0, share);
    if (!eaten) continue;
    guest.set_energy(guest.energy() + eaten);
    left -= eaten;
    me.push<EMPLOYEE_CHANGE_NOTIFY>(guest);
  }
  flags.set_energy_get_left(left);
  ringForMeal(me);
}

WHEN(meal_bell) {
  const auto day = localDay();
  // One second past the next full hour, so that the hour has surely changed: at 11:20:30 it waits
  // 2371 seconds, until 12:00:01.
  me.start("meal_bell", 3601 - day.tm_min * 60 - day.tm_sec);  // the kitchen opens and closes at full hours
  ringForMeal(me);
}
