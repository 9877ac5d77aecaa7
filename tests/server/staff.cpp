/*
 * Works out the numbers that follow from an employee's kind, level, stars, quality and studies,
 * and answers the questions that seating him raises. personOf gathers what the economy's formulas
 * need, refresh writes their results into the same message, and tell does that and pushes it to
 * the client. personOf reads none of the fields that refresh writes. The studio's list of ids is
 * the record of who sits where: studioOf searches it and unseat changes it.
 */
#include "server/staff.h"

#include <algorithm>
#include <cmath>

#include "app/comm/abilities.h"
#include "app/comm/set_abilities.h"
#include "app/comm/staff_status.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/like_exp.h"
#include "app/global/employee.h"
#include "app/net/commands/staff.h"
#include "stage/loop.h"

using namespace Base_pb;
using namespace LogicMsg_pb;

namespace {

// What friends do better. Each level of friendship helps one ability.
economy::Attributes friendship(const EmployeeInfo& employee) {
  economy::Attributes more{};
  for (int level = 1; level <= employee.like_lv(); ++level) {
    const auto row = csv::like_exp(level);
    // Types in the table count from 1 and places in the array from 0, so type 3 raises place 2.
    // Just the first number of each cell is used, and at() throws if there is none.
    more.at(size_t(csv::numbers(row->type).at(0)) - 1) += int(csv::numbers(row->count).at(0));
  }
  return more;
}

int friendshipNeeds(const EmployeeInfo& employee) {
  const auto row = csv::like_exp(employee.like_lv());
  const csv::Number needs[] = {row->exp, row->exp1, row->exp2, row->exp3, row->exp4};
  // Tens of quality pick the column: 25 reads exp2, and 40 or more reads exp4. A negative cell
  // becomes 0.
  return int(std::max<int64_t>(0, needs[std::clamp(employee.quality() / 10, 0, 4)]));
}

}  // namespace

// A promotion takes the stars away, and counts for as many as it took.
economy::Person personOf(const EmployeeInfo& employee) {
  const int kind = EmployeeManager::kindOf(employee.employee_id());
  // With 1 star and quality 34, where the table has 30 for his kind, he counts as 1 + 4 / 2 = 3
  // stars.
  economy::Person person{kind, employee.level(), employee.star() + (employee.quality() - int(csv::employee(kind)->quality)) / 2};
  const auto trained = abilities(employee.train_attrs()), studied = abilities(employee.cul_attrs());
  const auto liked = friendship(employee);
  for (size_t i = 0; i < person.learnt.size(); ++i) person.learnt[i] = int(trained[i] + studied[i]) + liked[i];
  return person;
}

void refresh(EmployeeInfo& employee) {
  const auto person = personOf(employee);
  auto values = economy::attributes(person);
  setAbilities(*employee.mutable_attrs(), values);
  // The plain abilities are stored by now, so talents show in final_attrs alone. talentFor is
  // given the ability's number from 1, hence the + 1.
  for (size_t i = 0; i < values.size(); ++i) values[i] += talentFor(employee, int(i) + 1);
  setAbilities(*employee.mutable_final_attrs(), values);
  employee.set_next_like_exp(friendshipNeeds(employee));
  employee.set_attr_max(economy::attribute_most);
  employee.set_energy_max(int32_t(csv::employee(person.kind)->energy) + int32_t(talent(employee, TALENT_TYPE_MAX_ENERY_ADD)));
  employee.set_train_times_max(economy::trainings(employee.level()));
  employee.set_next_exp(int32_t(EmployeeManager::levelPrice(person.kind, employee.level())));
  employee.set_salary(int32_t(double(economy::salary(person)) * (100 + talent(employee, TALENT_TYPE_SALARY_PER)) / 100));
  // Reads the salary set just above, talents included, so the order matters: a salary of 850 gives
  // 2,550.
  employee.set_dismiss_price(3 * employee.salary());
}

void tell(Player& me, EmployeeInfo& employee) {
  refresh(employee);
  me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
}

double talents(const std::vector<EmployeeInfo*>& team, TalentTypes what, int of) {
  double all = 0;
  for (const EmployeeInfo* one : team) all += talent(*one, what, of);
  return all;
}

double talents(Player& me, TalentTypes what) {
  double all = 0;
  for (const auto& one : me.see<EmployeeInfoList>().list()) all += talent(one, what);
  return all;
}

// 2.3 becomes 3 when the draw is 0.7 or more, and 2 otherwise.
int64_t whole(double amount) { return int64_t(std::floor(amount + stage::random(0., 1.))); }

bool isBusy(const EmployeeInfo& employee) {
  return employee.status() == staff_status::busy || employee.is_in_work() || employee.is_in_event() || employee.is_in_stall() || employee.is_arrested() ||
         employee.is_in_travel() || employee.is_out() || employee.is_in_hack();
}

// Null if nobody seated him. Don't ask with id 0: it would match a seat that unseat has emptied.
CompanyInfo* studioOf(Player& me, const EmployeeInfo& employee) {
  for (auto& studio : *me.of<CompanyInfoList>().mutable_list())
    if (std::ranges::count(studio.id_employees().array(), employee.id())) return &studio;
  return nullptr;
}

// The seat stays in the list and holds 0, so the others keep their places.
void unseat(CompanyInfo& studio, int64_t id) { std::ranges::replace(*studio.mutable_id_employees()->mutable_array(), id, int64_t(0)); }
