// The tutorial: how far it has come, and its gifts, each given once.
#include "app/net/commands/calendar.h"
#include "app/net/commands/guide.h"
#include "server/serve.h"

namespace {

constexpr int start_money = 50000, first_employee = 111, first_gift = 22201, first_salary = 500;

bool first(Player& me, const char* gift) {
  auto& given = me.notes("guide")[gift];
  return given.is_null() && (given = true);
}

}  // namespace

SERVE_LIST(GUIDE_LIST)

SERVE(GUIDE_SET) {
  auto& guides = me.of<LogicMsg_pb::GuideStatusList>();
  for (auto& guide : *guides.mutable_list())
    if (guide.guide_id() == request.guide_id()) {
      guide = request;
      return;
    }
  *guides.add_list() = request;
}

SERVE(GET_INIT_MONEY) {
  if (first(me, "money")) me.give(MONEY, start_money);
}
SERVE(GET_INIT_EMPLOYEE) {
  if (first(me, "employee")) me.hire(first_employee);
}
SERVE(GET_GUIDE_ITEM) {
  if (first(me, "item")) me.give(first_gift);
}
// The notice comes before the lower amount: the client holds its coins until the notice has closed.
SERVE(GUIDE_PAY_SALARY) {
  if (!first(me, "salary")) return;
  LogicMsg_pb::SalaryPayNofity notice;
  notice.set_salary(first_salary);
  notice.set_days(1);
  me.push<SALARY_PAY_NOTIFY>(notice);
  me.take(MONEY, first_salary);
}
