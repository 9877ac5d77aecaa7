// The tutorial: how far it has come, and its gifts, each given once. Of money and staff it gives only what a new company hasn't got yet.
#include "app/net/commands/guide.h"

#include <algorithm>

#include "app/config/config.h"
#include "app/csv/tables/guide.h"
#include "app/global/employee.h"
#include "app/net/commands/calendar.h"
#include "server/economy.h"
#include "server/serve.h"
#include "server/tutorial.h"

namespace {

constexpr int first_gift = 22201, ended = 2, invitation = 104;

// The lesson that companies with a past haven't had yet.
auto& unheard() { return Server::one().world().notes("guide")["unheard"]; }

bool first(Player& me, const char* gift) {
  auto& given = me.notes("guide")[gift];
  return given.is_null() && (given = true);
}

void endLessons(Player& me) {
  auto& guides = me.of<LogicMsg_pb::GuideStatusList>();
  guides.Clear();
  for (const auto& row : csv::guide) {
    if (row.id == invitation || row.id == unheard()) continue;  // the invitation lies on the table until it has been answered
    auto& guide = *guides.add_list();
    guide.set_guide_id(int32_t(row.id));
    guide.set_guide_status(ended);
  }
}

}  // namespace

bool learning(Player& me) {
  const auto& guides = me.see<LogicMsg_pb::GuideStatusList>().list();
  const auto over = [](const auto& guide) { return guide.guide_id() == GameConfig().FORCE_END_ID && guide.guide_status() == ended; };
  const bool begins = !me.account.starts_with("robot") && !me.hasPast() && (Server::one().teaches() || me.account.starts_with("new"));
  return begins && std::ranges::none_of(guides, over);
}

BORN(guide) {
  if (!learning(me)) endLessons(me);
}
LIVED(guide) {
  if (learning(me)) endLessons(me);
}

ORDER(lesson, "ID  whoever comes from now on hasn't had this lesson yet") { unheard() = order.number(); }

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
  if (first(me, "money")) me.give(MONEY, std::max<int64_t>(0, economy::start_money - me.has(MONEY)));
}
SERVE(GET_INIT_EMPLOYEE) {
  const auto is_he = [](const auto& employee) { return EmployeeManager::kindOf(employee.employee_id()) == person::first; };
  if (std::ranges::none_of(me.see<LogicMsg_pb::EmployeeInfoList>().list(), is_he)) me.hire(person::first);
}
SERVE(GET_GUIDE_ITEM) {
  if (first(me, "item")) me.give(first_gift, 2);  // as much as the shortest journey takes
}
// The notice comes before the lower amount: the client holds its coins until the notice has closed.
SERVE(GUIDE_PAY_SALARY) {
  if (!first(me, "salary")) return;
  int salary = 0;
  for (const auto& employee : me.employees().list()) salary += employee.salary();
  LogicMsg_pb::SalaryPayNofity notice;
  notice.set_salary(salary);
  notice.set_days(1);
  me.push<SALARY_PAY_NOTIFY>(notice);
  me.take(MONEY, salary);
}
