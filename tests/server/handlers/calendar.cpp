// The game's calendar: a day is an hour, a month has 24 days. Wages are paid once a month.
#include "app/net/commands/calendar.h"

#include <algorithm>

#include "app/config/game_time.h"
#include "app/config/limits.h"
#include "app/config/prices.h"
#include "server/serve.h"

namespace {

constexpr int days = 24;

int64_t since() { return Server::one().now() - Server::one().openTime(); }

}  // namespace

SERVE(GET_CALENDAR_INFO) {
  const int64_t months = since() / game_time::month;
  answer.set_year(int32_t(months / 12 + 1));
  answer.set_month(int32_t(months % 12 + 1));
  for (int no = 1; no <= days; ++no) {
    auto& day = *answer.mutable_days()->add_list();
    day.set_no(no);
    day.set_activity_id(0);
  }
}

SERVE(SET_PAY_DAY) {
  auto& flags = me.flags();
  if (request.id() < 1 || request.id() > days) refuse("没有这一天");
  if (request.id() == flags.pay_day()) refuse("本来就是这一天");
  const int changed = flags.pay_day_change_times();
  if (changed >= limits::pay_day_changes) refuse("再改下去，会计要辞职了");
  if (changed) me.take(POINT, prices::payDay(changed));
  flags.set_pay_day(request.id());
  flags.set_pay_day_change_times(changed + 1);
}

// ---- Wages: once in a game's month, on the day that the player likes ----

BORN(calendar) {
  me.flags().set_pay_day(20);
  me.notes("calendar")["paid"] = since() / game_time::month;  // the first month is on the house
}

DAY(calendar) {
  if (!me.waits("pay_day")) me.start("pay_day", game_time::day);
}

WHEN(pay_day) {
  me.start("pay_day", game_time::day);
  const int64_t month = since() / game_time::month, today = since() % game_time::month / game_time::day + 1;
  auto& paid = me.notes("calendar")["paid"];
  if (today < me.flags().pay_day() || paid == month) return;
  paid = month;
  int64_t wages = 0;
  for (const auto& employee : me.employees().list()) wages += employee.salary();
  wages = std::min<int64_t>(wages, me.info().money());
  if (wages <= 0) return;
  LogicMsg_pb::SalaryPayNofity notice;
  notice.set_salary(int32_t(wages));
  notice.set_days(1);
  me.push<SALARY_PAY_NOTIFY>(notice);  // before the lower amount: the client holds its coins until the notice has closed
  me.take(MONEY, wages);
}
