/*
 * Keeps the studios by number and answers what screens ask about them: the record, the name, who
 * sits inside. The server's whole list first drops the studios it no longer names. Whole list and
 * single answers then end in store, which overwrites a known record or files a new one. The
 * handlers at the end pass each answer on to the model.
 */
#include "app/global/company.h"

#include <algorithm>

#include "app/csv/tables/studio.h"
#include "app/csv/tables/studio_open.h"
#include "app/global/employee.h"
#include "app/global/hears.h"
#include "app/net/commands/studio.h"

using namespace LogicMsg_pb;

const CompanyManager::Studio& CompanyManager::getCompany(int no) const {
  const auto found = company_map.find(no);
  return found == company_map.end() ? noRecord<CompanyInfo>() : found->second;
}

// The plot's name, then " · " and the room's name if there is one. A plot without a studio is
// looked up as decoration 0, level 0. A number that is not positive or has no row gives an empty
// string.
std::string CompanyManager::nameOf(int no) const {
  const auto plot = csv::studio_open(no);
  if (no <= 0 || !plot) return "";
  const auto& studio = getCompany(no);
  const auto room = studio ? csv::studio(studio->decorate(), studio->lv()) : csv::studio(0, 0);
  return std::string(plot->name) + (room ? " · " + std::string(room->name) : "");
}

// Follows the order of the seats, but an id of 0 or of somebody unknown leaves no gap, so an index
// here is not a seat number.
Records<EmployeeInfo> CompanyManager::studioEmployee(int no) const {
  Records<EmployeeInfo> seated;
  if (const auto& studio = getCompany(no))
    for (const int64_t id : studio->id_employees().array())
      if (const auto& employee = global->employee.getEmployee(id); employee && id > 0) seated.push_back(employee);
  return seated;
}

// Whoever holds a studio goes on holding it after a lost link.
void CompanyManager::setCompanyList(const CompanyInfoList& list) {
  // With 1, 2 and 3 filed and a list of 1, 3 and 4, only 2 goes; 1 and 3 are changed in place and
  // 4 is filed.
  std::erase_if(company_map, [&](const auto& one) { return !std::ranges::count(list.list(), one.first, &CompanyInfo::no); });
  changeInfo(list);
}

// A number that is neither filed nor in the table studio_open is passed over.
void CompanyManager::store(const CompanyInfo& info) {
  if (const auto& studio = getCompany(info.no()))
    studio.change() = info;
  else if (csv::studio_open(info.no()))
    company_map[info.no()] = Studio(info);
}

void CompanyManager::changeInfo(const CompanyInfoList& list) {
  for (const auto& info : list.list()) store(info);
}

void CompanyManager::changeInfo(const CompanyInfo& info) {
  // Storing such a message whole would wipe the level and the seats, so only its status is taken.
  if (info.decorate() != 0)
    store(info);
  else if (const auto& studio = getCompany(info.no()))
    studio.change().set_status(info.status());
}

ALWAYS(COMPANY_LIST) { global->company.setCompanyList(answer); }
// Also when no map listens.
IN_GAME(COMPANY_CREATE) { global->company.changeInfo(answer); }
IN_GAME(COMPANY_SPEED_UP) { global->company.changeInfo(answer); }
IN_GAME(COMPANY_DECORATE_BUY) { global->company.changeInfo(answer); }
IN_GAME(COMPANY_LV_UNLOCK) { global->company.changeInfo(answer); }
IN_GAME(COMPANY_SET_DECORATE) { global->company.changeInfo(answer); }
IN_GAME(COMPANY_LV_UP) { global->company.changeInfo(answer); }
IN_GAME(COMPANY_ZONE_OPEN, aloud) {}  // a refusal is told here: the offer has closed by then
// The seats are stored before the word goes out, so whoever acts on it reads the new ones.
IN_GAME(COMPANY_SET_POS_MULTI) {
  global->company.changeInfo(answer);
  global->done("desks.changed");
}
IN_GAME(COMPANY_STATUS_NOTIFY) { global->company.changeInfo(answer); }
IN_GAME(COMPANY_CHANGE_NOTIFY) { global->company.changeInfo(answer); }
