/*
 * Holds the hired staff in two maps, by own id and by kind, and answers who is there and what each
 * could be given now. The rules read the tables and compare prices with the player's purse and
 * items, but spend nothing. Answers from the server arrive through the handlers at the end, which
 * replace a whole record or change a few fields of it. Beside the records stand weak links to the
 * figures on the map, and the set of those whose study is not settled yet.
 */
#include "app/global/employee.h"

#include <algorithm>
#include <utility>

#include "app/comm/abilities.h"
#include "app/comm/staff_status.h"
#include "app/config/limits.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_culture.h"
#include "app/csv/tables/employee_exp.h"
#include "app/csv/tables/employee_star.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/hears.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/net/commands/policestation.h"
#include "app/net/commands/staff.h"
#include "stage/action.h"

using namespace LogicMsg_pb;

namespace {

constexpr int hacker = 5;

// The lowest ability decides: as long as one is below attr_max, there is something left to teach.
bool fullyTaught(const EmployeeInfo& employee) { return std::ranges::min(abilities(employee.attrs())) >= float(employee.attr_max()); }

// The next star and the next quality cost what the same row says.
bool canPayRise(const EmployeeInfo& employee) {
  // Everything must be at hand at once: each item of the row, the money, and the pieces of his
  // card. The row is found by kind, star and quality together; without one there is no rise to pay
  // for.
  const int kind = EmployeeManager::kindOf(employee.employee_id());
  const auto cost = csv::employee_star(kind, employee.star(), employee.quality());
  if (!cost) return false;
  for (const auto& [item, count] : csv::pairs(cost->item_id, cost->item_count))
    if (global->item.getItemNum(item) < count) return false;
  // Type 1 is paid in money, every other type in points.
  const int64_t purse = cost->money_type == 1 ? global->player.money() : global->player.point();
  return purse >= cost->money_count && global->item.getItemNum(csv::employee(kind)->piece_id) >= cost->piece_count;
}

}  // namespace

// ---- Who is there ----

const EmployeeManager::Employee& EmployeeManager::getEmployee(int64_t id_or_kind) const {
  // His own id goes first; only a number that nobody bears is tried as a kind.
  if (const auto found = employee_map.find(id_or_kind); found != employee_map.end()) return found->second;
  const auto& one = getEmployeeBy32ID(int(id_or_kind));
  // The kind must match in full, stars included: 1012 doesn't find somebody whose employee_id is
  // 1013. The comparison also turns away a long id that was cut short to an int above.
  return one && one->employee_id() == id_or_kind ? one : noRecord<EmployeeInfo>();
}

// 1013 and 1011 both lead to 1011, so the stars in the number don't matter.
const EmployeeManager::Employee& EmployeeManager::getEmployeeBy32ID(int kind) const {
  const auto found = kind_map.find(kindOf(kind));
  return found == kind_map.end() ? noRecord<EmployeeInfo>() : found->second;
}

// Built from the map by own id, so the order is that of the ids, not of hiring or kind.
Records<EmployeeInfo> EmployeeManager::getEmployeeList() const {
  Records<EmployeeInfo> all;
  for (const auto& [id, employee] : employee_map) all.push_back(employee);
  return all;
}

Records<EmployeeInfo> EmployeeManager::getEmployeeNoStallList() const {
  auto all = getEmployeeList();
  std::erase_if(all, [](const Employee& employee) { return employee->is_in_stall(); });
  return all;
}

int64_t EmployeeManager::getAllStaffWage() const {
  int64_t wage = 0;
  for (const auto& employee : getEmployeeList()) wage += employee->salary();
  return wage;
}

int64_t EmployeeManager::getEmployeeNoStallWage() const {
  int64_t wage = 0;
  for (const auto& employee : getEmployeeNoStallList()) wage += employee->salary();
  return wage;
}

int EmployeeManager::getGraceNumByLevel(int level) const {
  return int(std::ranges::count_if(getEmployeeList(), [=](const Employee& employee) { return employee->like_lv() >= level; }));
}

bool EmployeeManager::isHacker(int employee_id) {
  // Only the first profession counts; a hacker by second trade is none here.
  const auto professions = csv::numbers(csv::employee(kindOf(employee_id))->pro);
  return !professions.empty() && professions.front() == hacker;
}
bool EmployeeManager::isHaveHacker() const {
  return std::ranges::any_of(getEmployeeList(), [](const Employee& employee) { return isHacker(employee->employee_id()); });
}

// ---- Rules ----

bool EmployeeManager::canStartUpByID(int64_t id) const {
  const auto& employee = getEmployee(id);
  // Stars come first: this holds only while stars are missing, and canQualityUpById only once they
  // are full. So the two are not true together, though both ask canPayRise.
  return employee && employee->star() != limits::star && employee->quality() != limits::quality && canPayRise(*employee);
}

bool EmployeeManager::canQualityUpById(int64_t id) const {
  const auto& employee = getEmployee(id);
  return employee && employee->star() >= limits::star && employee->quality() != limits::quality && canPayRise(*employee);
}

bool EmployeeManager::canDevelopById(int64_t id) const {
  const auto& employee = getEmployee(id);
  if (!employee || fullyTaught(*employee)) return false;
  // The row is that of the next study: after 3 studies row 4 is read. From 1000 on it stays row
  // 1001.
  const auto study = csv::employee_culture(std::clamp(employee->cul_times(), 0, 1000) + 1);
  return study && global->item.getItemNum(study->item_id) >= study->consume;
}

// The row belongs to the present level, the column to the quality of the kind: 0 reads exp, 10
// reads exp1, 20 reads exp2, as far as limits::quality allows. A quality between the tens or out
// of range gives 0, as the last level does.
int64_t EmployeeManager::levelPrice(int kind, int level) {
  if (level >= limits::level) return 0;  // nothing follows
  const auto row = csv::employee_exp(level);
  const csv::Number needs[] = {row->exp, row->exp1, row->exp2, row->exp3, row->exp4};
  const int64_t quality = csv::employee(kindOf(kind))->quality;
  return quality % 10 != 0 || quality < 0 || quality > limits::quality ? 0 : needs[quality / 10];
}

bool EmployeeManager::canLevelUpById(int64_t id) const {
  const auto& employee = getEmployee(id);
  // Nobody rises above the player's own level, nor above the limit.
  if (!employee || employee->level() >= std::min(limits::level, global->player.level())) return false;
  const int64_t need = levelPrice(employee->employee_id(), employee->level());
  // A price of 0 means that there is no next step, not that it is free.
  return need > 0 && need <= global->player.flag_data_point();
}

bool EmployeeManager::canTrainById(int64_t id) const {
  const auto& employee = getEmployee(id);
  // The price grows every fourth time: 2000 for the first training, 3000 for the next four, 4000
  // from the sixth on.
  return employee && !fullyTaught(*employee) && employee->train_times() < employee->train_times_max() &&
         global->player.money() >= trainingPrice(employee->train_times());
}

// ---- Changes ----

void EmployeeManager::file(const EmployeeInfo& info) {
  // Both maps are filled together; whoever is in one must be found in the other.
  const Employee employee(info);
  employee_map[info.id()] = kind_map[kindOf(info.employee_id())] = employee;
}

void EmployeeManager::setEmployeeList(const EmployeeInfoList& list) {
  // The old records are set aside to be compared with the new list; the maps are built afresh, so
  // whoever isn't named is gone.
  const auto before = std::exchange(employee_map, {});
  kind_map.clear();
  for (const auto& info : list.list()) {
    file(info);
    const auto he = before.find(info.id());
    if (he == before.end()) continue;
    // With 2 studies before and 3 now, he joins learnt. The next line takes him out again if the
    // message carries no temporary abilities, as then there is nothing to keep or forget.
    if (he->second->cul_times() < info.cul_times()) learnt.insert(info.id());  // he was at school as the link broke
    if (!info.has_cul_temp_attrs()) learnt.erase(info.id());
  }
}

void EmployeeManager::changeInfo(const EmployeeInfo& info) {
  // A copy, not a reference: file puts the new record into the same place of the map, and a
  // reference would then compare the new one with itself.
  const Employee before = getEmployee(info.id());
  if (before && before->SerializeAsString() == info.SerializeAsString()) return;  // a notice has told it before the answer
  // His employee_id may have moved to another kind, and the old entry would otherwise stay behind.
  if (before) kind_map.erase(kindOf(before->employee_id()));
  file(info);
  // The record is filed by now; only the card is left out while cards are held back.
  if (global->pop.holds(&Held::cards)) return;
  if (!before)
    doors::newCard(info.employee_id(), false);
  else if (info.piece() > before->piece())
    doors::newCard(info.employee_id(), true);
}

void EmployeeManager::changeEmplInfo(const EmployeeStatusList& list) {
  for (const auto& info : list.list()) changeStateInfo(info);
}

// Changes the record in place, unlike changeInfo, and passes over somebody unknown. Whoever loses
// his seat also loses the link to his figure; the figure itself isn't removed here.
void EmployeeManager::changeStateInfo(const EmployeeStatus& info) {
  const auto& employee = getEmployee(info.id());
  if (!employee) return;
  employee.change().set_status(info.status());
  employee.change().set_company_no(info.company_no());
  if (info.status() == staff_status::unseated) employee_node.erase(info.id());
}

void EmployeeManager::setEvent(int64_t id, int event, int time) {
  if (const auto& employee = getEmployee(id)) {
    employee.change().set_event_id(event);
    employee.change().set_event_time(time);
  }
}

void EmployeeManager::notifyEmployeeEventList(const EmployeeEventList& list) {
  for (const auto& info : list.list()) changeEmplEventInfo(info);
}

void EmployeeManager::notifyEmployeeIsarrested(int64_t id, bool arrested) {
  if (const auto& employee = getEmployee(id)) employee.change().set_is_arrested(arrested);
}

// The figure is looked up through employee_node, so that entry must go last.
void EmployeeManager::removeEmployee(const EmployeeInfo& info) {
  employee_map.erase(info.id());
  kind_map.erase(kindOf(info.employee_id()));
  if (const auto figure = EmployeeNode(info.id())) figure->remove();
  employee_node.erase(info.id());
}

// Null if no figure was filed, or if it has gone since; the link doesn't keep it alive.
stage::Ref<stage::Node> EmployeeManager::EmployeeNode(int64_t id) const {
  const auto figure = employee_node.find(id);
  return figure == employee_node.end() ? nullptr : figure->second.lock();
}

// A figure without StaffWalk data counts as standing still.
bool EmployeeManager::isWalking(int64_t id) const {
  const auto figure = EmployeeNode(id);
  const auto* walk = figure ? figure->hasData<StaffWalk>() : nullptr;
  return walk && walk->state_move;
}

ALWAYS(EMPLOYEE_LIST) { global->employee.setEmployeeList(answer); }
IN_GAME(EMPLOYEE_CHANGE_NOTIFY) { global->employee.changeInfo(answer); }
IN_GAME(EMPLOYEE_LV_UP) { global->employee.changeInfo(answer); }
IN_GAME(EMPLOYEE_STAR_UP) { global->employee.changeInfo(answer); }
IN_GAME(EMPLOYEE_ENERGY_RECOVER) { global->employee.changeInfo(answer); }
IN_GAME(EMPLOYEE_STATUS_NOTIFY) { global->employee.changeEmplInfo(answer); }
IN_GAME(EMPLOYEE_EVENT_NOTIFY) { global->employee.notifyEmployeeEventList(answer); }
// The mark is set apart from changeInfo, which returns early if a notice has brought the same
// record already.
IN_GAME(EMPLOYEE_CULTURE) {
  global->employee.learnt.insert(answer.id());
  global->employee.changeInfo(answer);
}
// The study is settled, so the mark goes.
IN_GAME(EMPLOYEE_CULTURE_SAVE) {
  global->employee.learnt.erase(answer.id());
  global->employee.changeInfo(answer);
}
IN_GAME(EMPLOYEE_DISMISS) { global->employee.removeEmployee(answer); }
IN_GAME(CRIMINAL_ADD_NOTIFY) {
  for (const auto& arrest : answer.list()) global->employee.notifyEmployeeIsarrested(arrest.id(), true);
}
IN_GAME(CRIMINAL_REMOVE_NOTIFY) { global->employee.notifyEmployeeIsarrested(answer.id(), false); }
