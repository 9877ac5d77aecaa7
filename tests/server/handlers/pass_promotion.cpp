// The contest's road shows: who goes on tour, and how warm the crowd gets.
#include <cstdlib>

#include "app/csv/csv.h"
#include "app/global/employee.h"
#include "app/helper/mystring.h"
#include "server/contest.h"
#include "server/server.h"

namespace {

constexpr size_t places = 3;
constexpr int fitting = 125, at_first = 100, each_level = 5;  // percent: for those of the wanted profession, and for a known company

int warmth(const LogicMsg_pb::EmployeeInfo& who, int64_t profession) {
  const auto& can = who.final_attrs();
  const float all = can.attr1() + can.attr2() + can.attr3() + can.attr4() + can.attr5() + can.attr6();
  const auto his = csv::numbers(csv::employee(EmployeeManager::kindOf(who.employee_id()))->pro);
  return int(all) * (std::ranges::count(his, profession) ? fitting : 100) / 100;
}

}  // namespace

STAGE(2) {
  const auto row = csv::pass_detail_2(stage.detail_id);
  const auto ids = helper::mystring::split(request.str_employees(), ",");
  if (ids.empty() || ids.size() > places) refuse("请选一到三位员工");
  int heat = 0;
  for (const auto id : ids) heat += warmth(me.employee(std::atoll(std::string(id).c_str())), row->pro);
  heat = heat * (at_first + each_level * me.info().level()) / 100;
  play.set_heat(heat);
  contest::end(me, (heat >= row->heat1) + (heat >= row->heat2) + (heat >= row->heat3));
}
