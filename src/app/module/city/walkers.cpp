#include "app/module/city/walkers.h"

#include "app/app.h"
#include "app/csv/csv.h"
#include "app/global/ceo.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/armature.h"
#include "app/module/city/main_city.h"

using namespace stage;

namespace {

Ref<Figure> figureOf(std::string_view action) {
  const auto figure = helper::armature::createByName(action, {}, 1);
  figure->skip(float(random(0., 4.)));
  return figure;
}

}  // namespace

Walkers::Walkers(MainCityNew& map) : map_(map), town_(*map.scroll_child) {}

void Walkers::initDecorate() {
  const auto& ceo = global->ceo.getCeoInfor();
  if (ceo.ceo_id() <= 0) return;
  const auto boss = figureOf(csv::ceo(ceo.ceo_id())->action);
  const Point desk = Town::at(3332, 192);
  boss->setName("npcStaff");
  boss->play("front_work");
  boss->setScale(Town::tall);
  town_.addWalker(boss);
  town_.place(*boss, desk + Point{0, 24}, desk);
}

void Walkers::showStuioEmployee(const LogicMsg_pb::CompanyInfo& studio, bool first_load) {
  const auto& ids = studio.id_employees().array();
  for (int seat = 1; seat <= std::min(4, ids.size()); ++seat) {
    const int64_t id = ids[seat - 1];
    const auto& employee = id > 0 ? global->employee.getEmployee(id) : EmployeeManager::Employee();
    const auto place = town_.seat(studio.no(), seat);
    if (!employee || !place || global->employee.EmployeeNode(id)) continue;
    const auto figure = figureOf(csv::employee(employee->employee_id())->action);
    figure->setName("employee" + std::to_string(employee->employee_id()));
    figure->setScale(Point{place->flip ? -Town::tall : Town::tall, Town::tall});
    figure->play(place->back ? "back_work" : "front_work");
    figure->setVisible(!employee->is_arrested() && !employee->is_in_stall() && !studio.is_employee_out() && !studio.is_close());
    town_.addWalker(figure);
    town_.sit(*figure, studio.no(), seat);
    global->employee.EmployeeNode(id, figure);
  }
}

void Walkers::removeStaffInforCompany(const LogicMsg_pb::CompanyInfo& studio) {
  for (const int64_t id : studio.id_employees().array())
    if (const auto figure = global->employee.EmployeeNode(id)) figure->remove();
}

void Walkers::employeeHideShow(const LogicMsg_pb::EmployeeInfo& employee) {
  if (const auto figure = global->employee.EmployeeNode(employee.id())) figure->setVisible(!employee.is_arrested());
}

bool Walkers::onTouchLocation(Point on_map) { return false; }

bool Walkers::cheakMoveIn(int studio) { return false; }
