#include "app/global/talent.h"

#include <algorithm>
#include <charconv>

#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_talent.h"
#include "app/global/employee.h"

double talent(const LogicMsg_pb::EmployeeInfo& who, Base_pb::TalentTypes what, int of) {
  const auto levels = csv::numbers(csv::employee(EmployeeManager::kindOf(who.employee_id()))->talent_id);
  if (who.star() < 1 || size_t(who.star()) > levels.size()) return 0;
  const auto row = csv::employee_talent(levels[size_t(who.star()) - 1]);
  const auto kinds = csv::numbers(row->talent_type1), about = csv::numbers(row->talent_type2);
  const auto values = csv::texts(row->talent_value);
  double all = 0;
  for (size_t i = 0; i < std::min({kinds.size(), about.size(), values.size()}); ++i) {
    double value = 0;
    std::from_chars(values[i].data(), values[i].data() + values[i].size(), value);
    if (kinds[i] == what && about[i] == of) all += value;
  }
  return all;
}
