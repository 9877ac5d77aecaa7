#include "server/staff.h"

#include <algorithm>

#include "app/comm/abilities.h"
#include "app/csv/csv.h"
#include "app/global/employee.h"
#include "app/net/commands/staff.h"

using namespace LogicMsg_pb;

namespace {

enum Talent { one_ability = 1, energy = 59, all_abilities = 74 };

void set(Attributes& attrs, const economy::Attributes& values) {
  attrs.set_attr1(float(values[0]));
  attrs.set_attr2(float(values[1]));
  attrs.set_attr3(float(values[2]));
  attrs.set_attr4(float(values[3]));
  attrs.set_attr5(float(values[4]));
  attrs.set_attr6(float(values[5]));
}

struct Gifts {
  economy::Attributes abilities{};
  int energy = 0;
};
Gifts giftsOf(const EmployeeInfo& employee) {
  Gifts gifts;
  const auto talents = csv::numbers(csv::employee(EmployeeManager::kindOf(employee.employee_id()))->talent_id);
  const auto talent = csv::employee_talent(talents.at(size_t(employee.star()) - 1));
  const auto kinds = csv::numbers(talent->talent_type1), targets = csv::numbers(talent->talent_type2), values = csv::numbers(talent->talent_value);
  for (size_t i = 0; i < kinds.size(); ++i) {
    if (kinds[i] == energy) gifts.energy += int(values[i]);
    if (kinds[i] == one_ability) gifts.abilities.at(size_t(targets[i]) - 1) += int(values[i]);
    if (kinds[i] == all_abilities)
      for (int& ability : gifts.abilities) ability += int(values[i]);
  }
  return gifts;
}

// What friends do better. Each level of friendship helps one ability.
economy::Attributes friendship(const EmployeeInfo& employee) {
  economy::Attributes more{};
  for (int level = 1; level <= employee.like_lv(); ++level) {
    const auto row = csv::like_exp(level);
    more.at(size_t(csv::numbers(row->type).at(0)) - 1) += int(csv::numbers(row->count).at(0));
  }
  return more;
}

int friendshipNeeds(const EmployeeInfo& employee) {
  const auto row = csv::like_exp(employee.like_lv());
  const csv::Number needs[] = {row->exp, row->exp1, row->exp2, row->exp3, row->exp4};
  return int(std::max<int64_t>(0, needs[std::clamp(employee.quality() / 10, 0, 4)]));
}

}  // namespace

// A promotion takes the stars away, and counts for as many as it took.
economy::Person personOf(const EmployeeInfo& employee) {
  const int kind = EmployeeManager::kindOf(employee.employee_id());
  economy::Person person{kind, employee.level(), employee.star() + (employee.quality() - int(csv::employee(kind)->quality)) / 2};
  const auto trained = abilities(employee.train_attrs()), studied = abilities(employee.cul_attrs());
  const auto liked = friendship(employee);
  for (size_t i = 0; i < person.learnt.size(); ++i) person.learnt[i] = int(trained[i] + studied[i]) + liked[i];
  return person;
}

void refresh(EmployeeInfo& employee) {
  const auto person = personOf(employee);
  const auto gifts = giftsOf(employee);
  auto values = economy::attributes(person);
  set(*employee.mutable_attrs(), values);
  for (size_t i = 0; i < values.size(); ++i) values[i] += gifts.abilities[i];
  set(*employee.mutable_final_attrs(), values);
  employee.set_next_like_exp(friendshipNeeds(employee));
  employee.set_attr_max(economy::attribute_most);
  employee.set_energy_max(int32_t(csv::employee(person.kind)->energy) + gifts.energy);
  employee.set_train_times_max(economy::trainings(employee.level()));
  employee.set_next_exp(int32_t(EmployeeManager::levelPrice(person.kind, employee.level())));
  employee.set_salary(int32_t(economy::salary(person)));
  employee.set_dismiss_price(3 * employee.salary());
}

void tell(Player& me, EmployeeInfo& employee) {
  refresh(employee);
  me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
}

bool isBusy(const EmployeeInfo& employee) {
  constexpr int works = 2;
  return employee.status() == works || employee.is_in_work() || employee.is_in_event() || employee.is_in_stall() || employee.is_arrested() ||
         employee.is_in_travel() || employee.is_out() || employee.is_in_hack();
}

CompanyInfo* studioOf(Player& me, const EmployeeInfo& employee) {
  for (auto& studio : *me.of<CompanyInfoList>().mutable_list())
    if (std::ranges::count(studio.id_employees().array(), employee.id())) return &studio;
  return nullptr;
}

void unseat(CompanyInfo& studio, int64_t id) { std::ranges::replace(*studio.mutable_id_employees()->mutable_array(), id, int64_t(0)); }
