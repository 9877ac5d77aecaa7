// Employees.
#include "app/net/commands/employee.h"
#include "server/serve.h"

SERVE_LIST(EMPLOYEE_LIST)
