/*
 * Keeps the operations that are under way and finds them by id, or by studio and place. The
 * server's list replaces everything, a start adds one, and a notice of finished ids takes them
 * out. Each is filed beside a studio number of its own, because a started one doesn't go by the
 * number in its message.
 */
#include "app/global/companyop.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/config.h"
#include "app/global/hears.h"
#include "app/net/commands/studio.h"

using namespace LogicMsg_pb;

const CompanyOpManager::Operation& CompanyOpManager::getCompanyOp(int64_t id) const {
  const auto found = std::ranges::find(companyOp_map, id, [](const Filed& filed) { return filed.operation->id(); });
  return found == companyOp_map.end() ? noRecord<CompanyOpInfo>() : found->operation;
}

// Searches from the back, so the newest wins where two share a place.
const CompanyOpManager::Operation& CompanyOpManager::getCompanyOp(int company, int pos) const {
  const auto found =
      std::find_if(companyOp_map.rbegin(), companyOp_map.rend(), [=](const Filed& filed) { return filed.company == company && filed.operation->pos() == pos; });
  return found == companyOp_map.rend() ? noRecord<CompanyOpInfo>() : found->operation;
}

void CompanyOpManager::setCompanyOpList(const CompanyOpInfoList& list) {
  companyOp_list = recordsOf(list.list());
  companyOp_map.clear();
  for (const auto& operation : companyOp_list) companyOp_map.push_back({operation->company_no(), operation});
}

// Clears the same id first, so a repeated start leaves one entry, which moves to the end as the
// newest.
void CompanyOpManager::addCompanyOpList(const CompanyOpInfo& started) {
  std::erase_if(companyOp_map, [&](const Filed& filed) { return filed.operation->id() == started.id(); });
  companyOp_map.push_back({app.config.game.COMPANY_NO, Operation(started)});
}

// Ids that aren't filed are passed over.
void CompanyOpManager::resetCompanyOpList(const Base_pb::Int64Array& finished) {
  std::erase_if(companyOp_map, [&](const Filed& filed) { return std::ranges::count(finished.array(), filed.operation->id()) > 0; });
}

ALWAYS(COMPANY_OP_LIST) { global->companyop.setCompanyOpList(answer); }
IN_GAME(COMPANY_OP_START) { global->companyop.addCompanyOpList(answer); }
IN_GAME(COMPANY_OP_FINISH_NOTIFY) { global->companyop.resetCompanyOpList(answer); }
