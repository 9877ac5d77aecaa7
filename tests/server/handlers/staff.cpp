// Employees: what they learn, eat and cost.
#include "app/net/commands/staff.h"

#include <algorithm>

#include "app/comm/abilities.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_culture.h"
#include "app/csv/tables/employee_star.h"
#include "app/csv/tables/item.h"
#include "app/global/employee.h"
#include "app/net/commands/studio.h"
#include "app/net/commands/unopened.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tasks.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

constexpr double meal = 900;  // seconds between two bites of what everybody gets back

using Change = void (Attributes::*)(float);
// Index 0 is attr1 and index 5 is attr6; the order must be the one in which abilities() lists the
// values, since add reads there and writes here.
constexpr Change changes[] = {&Attributes::set_attr1, &Attributes::set_attr2, &Attributes::set_attr3,
                              &Attributes::set_attr4, &Attributes::set_attr5, &Attributes::set_attr6};
// The ability counts from 0, while requests count from 1. The gain may be negative, as it is for
// losses in EMPLOYEE_CULTURE.
void add(Attributes& attrs, size_t ability, float gain) { (attrs.*changes[ability])(abilities(attrs)[ability] + gain); }

// The sum is made in 64 bits and cut to energy_max before it is narrowed, so a large helping can't
// overflow the field.
void eat(EmployeeInfo& employee, int64_t energy) { employee.set_energy(int32_t(std::min<int64_t>(employee.energy() + energy, employee.energy_max()))); }
// Energy above the maximum counts as no hunger, not as a negative one, which would reach the
// prices below.
int hunger(const EmployeeInfo& employee) { return std::max(0, employee.energy_max() - employee.energy()); }

// What he gains. Whoever knows it all already wastes neither his time nor the money.
int train(Player& me, EmployeeInfo& employee, int64_t ability) {
  if (ability < 1 || ability > 6) refuse(LANG("STAFF_TRAIN_NO_TRAINTYPE"));
  // Room is measured on the total in attrs, not on what training alone has added.
  const float room = float(employee.attr_max()) - abilities(employee.attrs())[size_t(ability) - 1];
  if (room <= 0) refuse("这项能力已经练到头了");
  if (employee.train_times() >= employee.train_times_max()) refuse(LANG("STAFF_TRAIN_TIMES_OVER"));
  // The price depends on the number of trainings so far, so it must be asked for before
  // train_times goes up.
  me.take(MONEY, EmployeeManager::trainingPrice(employee.train_times()));
  // Room is rounded down, so the gain can't lift the ability over attr_max: with 2.5 left, a draw
  // of 4 gives 2.
  const int gain = std::min(int(room), stage::random(economy::training_gain - 1, economy::training_gain + 1));
  // Gains from training are kept apart from those of studies, which EMPLOYEE_CULTURE_SAVE adds to
  // cul_attrs.
  add(*employee.mutable_train_attrs(), size_t(ability) - 1, float(gain));
  employee.set_train_times(employee.train_times() + 1);
  refresh(employee);
  count(me, "train");
  return gain;
}

}  // namespace

SERVE_LIST(EMPLOYEE_LIST)

// Somebody new, made of his pieces.
SERVE(EMPLOYEE_COMBO) {
  const auto row = csv::employee(request.id());
  if (!row || !row->piece_id) refuse("没有这名员工");
  // Compares employee_id, the kind of person, and not id, by which the other handlers find one
  // employee; so the same kind can't be put together twice.
  for (const auto& employee : me.employees().list())
    if (employee.employee_id() == request.id()) refuse("这位已经在这里上班了");
  me.take({{int(row->piece_id), row->need_piece}, {MONEY, row->need_money}});
  answer = me.hire(request.id());
}

// ---- Levels, stars and promotions ----

SERVE(EMPLOYEE_LV_UP) {
  auto& employee = me.employee(request.id());
  if (employee.level() >= limits::level) refuse(LANG("STAFF_LEVEL_MAX"));
  if (employee.level() >= me.info().level()) refuse("员工的等级不能超过公司");
  // next_exp is the price of the step from the present level, so it is paid before the level
  // changes.
  me.take(DATA_POINT, employee.next_exp());
  employee.set_level(employee.level() + 1);
  tell(me, employee);
  recount(me);
  answer = employee;
}

SERVE(EMPLOYEE_STAR_UP) {
  auto& employee = me.employee(request.id());
  const int kind = EmployeeManager::kindOf(employee.employee_id());
  // The cost is looked up by kind, present star and present quality. No row, or one without a
  // money_type, means that there is nothing further to reach.
  const auto cost = csv::employee_star(kind, employee.star(), employee.quality());
  if (!cost || !cost->money_type) refuse(LANG("STAFF_STAR_MAX"));
  const int piece = int(csv::employee(kind)->piece_id);
  if (me.has(piece) < cost->piece_count) refuse("碎片不够");
  me.take(piece, cost->piece_count);
  for (const auto& [item, count] : csv::pairs(cost->item_id, cost->item_count)) me.take(int(item), count);
  me.take(cost->money_type == 1 ? MONEY : POINT, cost->money_count);
  // Below the top star one star is added. At the top the stars start again at 1 and the quality
  // goes up by 10, so quality 20 with full stars becomes quality 30 with one star.
  if (employee.star() < limits::star) {
    employee.set_star(employee.star() + 1);
  } else {
    employee.set_star(1);
    employee.set_quality(employee.quality() + 10);
    count(me, "employee_quality_up");
  }
  tell(me, employee);
  recount(me);
  answer = employee;
}

// ---- Training and studies ----

SERVE(EMPLOYEE_TRAIN) {
  auto& employee = me.employee(request.id());
  answer.set_value(train(me, employee, request.value()));
  // The id in the answer is the number of the ability trained, not that of the employee; value
  // holds the gain.
  answer.set_id(int32_t(request.value()));
  me.pushAfter<EMPLOYEE_CHANGE_NOTIFY>(employee);
}

SERVE(EMPLOYEE_TRAIN_MULTI) {
  // The first number is the ability and the rest are employees, so fewer than two leave nobody to
  // train.
  if (request.array_size() < 2) refuse(LANG("STAFF_TRAIN_MORE_CHOSE_STAFF"));
  answer.set_attr_type(int32_t(request.array(0)));
  for (int i = 1; i < request.array_size(); ++i) {
    auto& employee = me.employee(request.array(i));
    auto& row = *answer.mutable_rows()->add_array();
    row.set_id(employee.id());
    // Each one is charged and checked by his own train_times; somebody listed twice trains twice,
    // the second time at the price for one training more.
    row.set_value(train(me, employee, request.array(0)));
    me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  }
}

// Some abilities gain, the others lose; he forgets it all unless it is kept.
SERVE(EMPLOYEE_CULTURE) {
  auto& employee = me.employee(request.id());
  // The rows count studies from 1, so the next one is cul_times + 1; a missing row ends the
  // studies.
  const auto study = csv::employee_culture(employee.cul_times() + 1);
  if (!study) refuse("学校已经没有可以教的了");
  me.take(int(study->item_id), study->consume);
  employee.set_cul_times(employee.cul_times() + 1);
  // A result that wasn't saved is lost here, so that the new changes don't add to the old ones.
  employee.clear_cul_temp_attrs();
  int gains = stage::random(int(study->positive_low), int(study->positive_up));
  // Draws which abilities gain, so that their number comes out exactly as drawn above. With 2
  // gains the first ability has a chance of 2 in 6; if it gains, the next has 1 in 5, else 2 in 5.
  // Once gains equals left, all the rest gain; at 0 all the rest lose. The number of gains must
  // lie between 0 and 6.
  for (int left = 6; left > 0; --left) {  // the same bounds for each ability
    const bool gain = stage::random(1, left) <= gains;
    gains -= gain;
    // Losses are drawn from bounds of their own, as positive numbers, and then negated.
    const int change = gain ? stage::random(int(study->attr1_z_low), int(study->attr1_z_up)) : -stage::random(int(study->attr1_f_low), int(study->attr1_f_up));
    add(*employee.mutable_cul_temp_attrs(), size_t(left) - 1, float(change));
  }
  count(me, "study_num");
  answer = employee;
}

SERVE(EMPLOYEE_CULTURE_SAVE) {
  auto& employee = me.employee(request.id());
  if (!employee.has_cul_temp_attrs()) refuse(LANG("STAFF_NO_DEVELOP"));
  const auto changes = abilities(employee.cul_temp_attrs());
  // Adds to what earlier studies left in cul_attrs. The local changes hides the table of setters
  // here, but add still uses the table.
  for (size_t i = 0; i < changes.size(); ++i) add(*employee.mutable_cul_attrs(), i, changes[i]);
  // Without this the same study could be saved again and again, as its presence is what the check
  // above asks for.
  employee.clear_cul_temp_attrs();
  refresh(employee);
  answer = employee;
}

// ---- Energy ----

SERVE(EMPLOYEE_ENERGY_RECOVER) {
  // The three numbers are the employee, the item and how many of it, which must be at least 1.
  if (request.array_size() != 3 || request.array(2) < 1) refuse("这个道具不能这样用");
  auto& employee = me.employee(request.array(0));
  const auto snack = csv::item(request.array(1));
  if (!snack || snack->energy <= 0) refuse("这个道具不能这样用");
  if (!hunger(employee)) refuse(LANG("STAFF_ENERGY_FULL"));
  if (me.has(int(request.array(1))) < request.array(2)) refuse(LANG("STAFF_NO_ITEM"));
  me.take(int(request.array(1)), request.array(2));
  // What goes over the maximum is lost: at 70 of 100, two snacks of 30 give 100, not 130.
  eat(employee, snack->energy * request.array(2));
  me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  answer = employee;
}

SERVE(EMPLOYEE_ENERGY_RECOVER_POINT) {
  if (request.array_size() != 1) refuse(LANG("STAFF_BTN_POP_XZ"));
  auto& employee = me.employee(request.array(0));
  // One POINT buys one energy, so 37 of 100 costs 63. It must be paid before eat, after which
  // hunger is 0.
  me.take(POINT, hunger(employee));
  eat(employee, hunger(employee));
  me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
}

SERVE(EMPLOYEE_ENERGY_RECOVER_ALL) {
  for (auto& employee : *me.employees().mutable_list()) {
    if (!hunger(employee)) continue;
    me.take(POINT, hunger(employee));
    eat(employee, hunger(employee));
    me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  }
}

// Coffee for everybody, a few times a day.
SERVE(ENERGY_BUY) {
  constexpr int a_cup = 100;
  auto& flags = me.flags();
  if (flags.buy_energy_times() >= flags.max_buy_energy_times()) refuse(LANG("BUY_ENERGY_OUT_TIME"));
  // One fee covers the whole staff, however many are hungry; the answer names the full cup even
  // where eat gave somebody less.
  me.take(POINT, flags.buy_energy_fee());
  flags.set_buy_energy_times(flags.buy_energy_times() + 1);
  for (auto& employee : *me.employees().mutable_list()) {
    if (!hunger(employee)) continue;
    eat(employee, a_cup);
    me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  }
  answer.set_value(a_cup);
}
DAY(coffee) { me.flags().set_buy_energy_times(0); }

WHEN(rested) {
  for (auto& employee : *me.employees().mutable_list()) {
    if (!hunger(employee)) continue;
    // The rate and the talent are per hour and a meal is a quarter of one: 20 an hour gives 5 each
    // time.
    eat(employee, whole((economy::energy_hour + talent(employee, Base_pb::TALENT_TYPE_ENERGY_RECOVER_ADD)) * meal / 3600));
    me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  }
  // The timer runs once, so it is set again after each meal, even if nobody was hungry; without
  // this the staff would stop recovering.
  me.start("rested", meal);
}

BORN(employee) { me.start("rested", meal); }

// ---- The door ----

SERVE(EMPLOYEE_DISMISS) {
  auto& employee = me.employee(request.id());
  if (isBusy(employee)) refuse(LANG("STAFF_BTN_POP"));
  me.take(MONEY, employee.dismiss_price());
  // The seat is emptied before the employee goes, else the studio would keep the id of somebody
  // who can no longer be looked up.
  if (auto* studio = studioOf(me, employee)) {
    unseat(*studio, employee.id());
    me.push<COMPANY_CHANGE_NOTIFY>(*studio);
  }
  // Copied before the erase, after which the reference employee is no longer valid.
  answer = employee;
  me.employees().mutable_list()->erase(me.row<EmployeeInfoList>(&EmployeeInfo::id, request.id(), "没有这名员工"));
  recount(me);
}

ORDER(tired, "[ENERGY]  the staff have as little energy left") {
  const auto energy = int32_t(order.number());
  for (auto& employee : *order.me().employees().mutable_list()) {
    // Set outright and not through eat, so that it can lower the energy as well.
    employee.set_energy(energy);
    order.me().push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  }
}
