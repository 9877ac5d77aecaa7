/*
 * Works out what a talent adds, and builds the record of a fresh employee from the tables. talent
 * is the base: it picks the table row for the person's stars and sums the matching entries;
 * talentFor and newcomer call it.
 */
#include "app/global/talent.h"

#include <algorithm>
#include <charconv>

#include "app/comm/set_abilities.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_talent.h"
#include "app/global/employee.h"

// The employee's row lists one talent row per star, so 3 stars read the third. No stars, or more
// than the list has, give 0.
double talent(const LogicMsg_pb::EmployeeInfo& who, Base_pb::TalentTypes what, int of) {
  const auto levels = csv::numbers(csv::employee(EmployeeManager::kindOf(who.employee_id()))->talent_id);
  if (who.star() < 1 || size_t(who.star()) > levels.size()) return 0;
  const auto row = csv::employee_talent(levels[size_t(who.star()) - 1]);
  const auto kinds = csv::numbers(row->talent_type1), about = csv::numbers(row->talent_type2);
  const auto values = csv::texts(row->talent_value);
  double all = 0;
  // The three lists run in parallel; the shortest sets the end.
  for (size_t i = 0; i < std::min({kinds.size(), about.size(), values.size()}); ++i) {
    double value = 0;
    // Text that doesn't begin with a number leaves value at 0 and so adds nothing.
    std::from_chars(values[i].data(), values[i].data() + values[i].size(), value);
    if (kinds[i] == what && about[i] == of) all += value;
  }
  return all;
}

int talentFor(const LogicMsg_pb::EmployeeInfo& who, int ability) {
  return int(talent(who, Base_pb::TALENT_TYPE_ATTR, ability) + talent(who, Base_pb::TALENT_TYPE_ALL_ATTR));
}

// Kind and stars must be set before the energy, because talent reads both; without a star it would
// answer 0.
LogicMsg_pb::EmployeeInfo newcomer(int kind) {
  const auto row = csv::employee(kind);
  LogicMsg_pb::EmployeeInfo who;
  who.set_employee_id(kind);
  who.set_quality(int32_t(row->quality));
  who.set_star(1);
  who.set_salary(int32_t(row->salary_base));
  who.set_energy(int32_t(row->energy) + int32_t(talent(who, Base_pb::TALENT_TYPE_MAX_ENERY_ADD)));
  who.set_energy_max(who.energy());
  std::array has{row->attr1_base, row->attr2_base, row->attr3_base, row->attr4_base, row->attr5_base, row->attr6_base};
  setAbilities(*who.mutable_attrs(), has);
  // The plain values are already in attrs; only final_attrs gets the talent. A base of 50 with a
  // bonus of 5 leaves 50 in the one and 55 in the other.
  for (int ability = 1; ability <= 6; ++ability) has[size_t(ability) - 1] += talentFor(who, ability);
  setAbilities(*who.mutable_final_attrs(), has);
  return who;
}
