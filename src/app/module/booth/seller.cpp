/*
 * Puts a half-length figure of an employee into a place under the name "seller", by which the next
 * call finds and removes it; an unknown employee leaves the place empty.
 */
#include "app/module/booth/seller.h"

#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/armature.h"

using namespace stage;

void showSeller(Node& place, int64_t employee) {
  if (const auto before = place.find("seller")) before->remove();
  const auto& who = global->employee.getEmployee(employee);
  if (!who) return;
  const auto figure = helper::armature::createHalf(csv::employee(EmployeeManager::kindOf(who->employee_id()))->ui_action, place);
  figure->setName("seller");
  figure->play(0);
}
