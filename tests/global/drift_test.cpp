// The model stays what the server has: after any number of changes, asking for all lists anew changes nothing that screens read.
#include <array>

#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/sale.h"
#include "app/global/scope.h"
#include "app/net/commands/employee.h"
#include "app/net/commands/sale.h"
#include "app/net/commands/scope.h"
#include "app/net/commands/studio.h"
#include "global/in_game.h"

namespace {

// Puts what screens read into one string, so that a single comparison covers each printed field
// and also the order of rows. On the way it checks that looking up an employee by id agrees with
// the list.
std::string read() {
  std::string all = global->player.getPlayerInfo().DebugString() + global->player.getPlayerFlag().DebugString();
  const auto add = [&](const auto& rows) {
    for (const auto& row : rows) all += row->ShortDebugString() + "\n";
  };
  for (const int tab : {1, 2, 3}) add(global->item.getBagItems(tab));
  for (const auto& employee : global->employee.getEmployeeList()) {
    all += employee->ShortDebugString() + "\n";
    EXPECT_EQ(global->employee.getEmployee(employee->employee_id()), employee);
  }
  for (const auto& [no, studio] : global->company.getCompanyList()) all += studio->ShortDebugString() + "\n";
  add(global->develop.getDevelopList());
  add(global->sale.getSaleList());
  add(global->scope.getScopeList());
  return all;
}

// Gives a random row of the server's own list by reference, so that callers change the server's
// state and not a copy. The list must hold at least one row, as both ends of the random range are
// included.
template <class List>
auto& any(List& list) { return *list.mutable_list(stage::random(0, list.list_size() - 1)); }

// Something happens to the company, and its client is told in the way that belongs to it.
void happen(Player& me) {
  using namespace LogicMsg_pb;
  const int item = std::array{22201, 22202, 21011, 22019}[stage::random(0, 3)];
  switch (stage::random(0, 11)) {
    case 0: return me.give(MONEY, stage::random(0, 5000));
    // Capped by what he has: with 300 left and 1000 drawn, 300 are taken.
    case 1: return me.take(MONEY, std::min<int64_t>(me.has(MONEY), stage::random(0, 5000)));
    case 2: return me.give(item, stage::random(1, 5));
    case 3: return me.take(item, std::min<int64_t>(me.has(item), stage::random(0, 8)));
    case 4: return me.flags().set_energy(stage::random(0, 100));
    case 5: return me.flags().set_event_id(stage::random(0, 1) * 3);
    case 6: return me.give(EXPERIENCE, stage::random(0, 9));
    // From here on each case changes the server's row and pushes the notice itself; both must say
    // the same, or the kept model would differ from the lists of the next login.
    case 7: {
      auto& employee = any(me.employees());
      employee.set_level(stage::random(1, 30));
      employee.set_piece(stage::random(0, 1) * 5);
      return me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
    }
    case 8: {
      auto& employee = any(me.employees());
      employee.set_status(stage::random(0, 2));
      // This notice has a row type of its own, so id, status and studio are copied over one by
      // one.
      EmployeeStatusList list;
      auto& status = *list.add_list();
      status.set_id(employee.id());
      status.set_status(employee.status());
      status.set_company_no(stage::random(0, 4));
      employee.set_company_no(status.company_no());
      return me.push<EMPLOYEE_STATUS_NOTIFY>(list);
    }
    case 9: {
      auto& studio = any(me.of<CompanyInfoList>());
      studio.set_lv(stage::random(1, 5));
      return me.push<COMPANY_CHANGE_NOTIFY>(studio);
    }
    case 10: {
      auto& sale = any(me.of<SaleInfoList>());
      sale.set_is_collected(stage::random(0, 1));
      return me.push<SALE_CHANGE_NOTIFY>(sale);
    }
    case 11: {
      ScopeInfoList list;
      auto& scope = any(me.of<ScopeInfoList>());
      // Set before the row is copied into the list, or the notice would carry the old flags.
      scope.set_nodes_flag(stage::random(0, 255));
      *list.add_list() = scope;
      return me.push<SCOPE_INFO_CHANGE_NOTIFY>(list);
    }
  }
}

}  // namespace

TEST_F(InGame, TenThousandChangesLeaveNothingWrong) {
  login("old ann");
  leave();
  login("old ann");                              // his first login differs from all others
  auto& me = server.player("old ann");
  for (int round = 0; round < 100; ++round) {
    // A hundred changes are made before the client gets 0.05 seconds to hear of them, so several
    // notices about one row can arrive together and their order counts.
    for (int i = 0; i < 100; ++i) server.act([&] { happen(me); });
    server.play(0.05);
  }
  // This text comes from a model that has lived through the notices, the one below from a fresh
  // login; a notice applied wrongly makes them differ.
  const auto kept = read();
  leave();
  login("old ann");
  EXPECT_EQ(read(), kept);
}
