// Who sits in which studio.
#include <algorithm>
#include <set>

#include "app/comm/staff_status.h"
#include "app/config/lang.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tasks.h"

using namespace LogicMsg_pb;

using namespace staff_status;

// The client first draws the studios anew, then hears what each of these people does now.
SERVE(COMPANY_SET_POS_MULTI) {
  auto& studio = me.studio(request.company_no());
  EmployeeStatusList news;
  // A set, so a studio that several people leave is sent only once. The requested studio is sent
  // even if nothing in it changed.
  std::set<CompanyInfo*> changed{&studio};
  for (const int64_t id : request.ids()) {
    auto& employee = me.employee(id);
    if (isBusy(employee)) refuse(LANG("STAFF_BTN_POP"));
    // The old seat is given up before a new one is sought. Someone already in a full studio can
    // thus be seated there again, and taking people off works wherever they sit.
    if (auto* before = studioOf(me, employee)) {
      unseat(*before, id);
      changed.insert(before);
    }
    if (request.is_on()) {
      auto& seats = *studio.mutable_id_employees()->mutable_array();
      // A 0 marks a free seat, and the first one is taken.
      const auto seat = std::ranges::find(seats, 0);
      if (seat == seats.end()) refuse(LANG("STAFF_BTN_POP_NUM"));
      *seat = id;
    }
    employee.set_status(request.is_on() ? idle : unseated);
    employee.set_company_no(request.is_on() ? studio.no() : 0);
    auto& row = *news.add_list();
    row.set_id(id);
    row.set_company_no(employee.company_no());
    row.set_status(employee.status());
  }
  // Copied only after everybody has moved, so each studio shows its final seats.
  for (const auto* one : changed) *answer.add_list() = *one;
  me.pushAfter<EMPLOYEE_STATUS_NOTIFY>(news);
  recount(me);
}
