// Employees.
#include "app/net/commands/employee.h"

#include "app/csv/csv.h"
#include "server/serve.h"

// Lists the staff and hires somebody new for pieces and money; a kind that already works here is
// refused before anything is taken.
SERVE_LIST(EMPLOYEE_LIST)

// Somebody new, made of his pieces.
SERVE(EMPLOYEE_COMBO) {
  const auto row = csv::employee(request.id());
  if (!row || !row->piece_id) refuse("没有这名员工");
  for (const auto& employee : me.employees().list())
    if (employee.employee_id() == request.id()) refuse("他已经在这里上班了");
  me.take({{int(row->piece_id), row->need_piece}, {MONEY, row->need_money}});
  answer = me.hire(request.id());
}
