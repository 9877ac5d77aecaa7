// The platforms and their tech tree.
#include "app/net/commands/scope.h"

#include "server/serve.h"

SERVE_LIST(SCOPE_INFO_LIST)

BORN(scope) {
  for (int id = 1; id <= 9; ++id) {
    auto& scope = *me.of<LogicMsg_pb::ScopeInfoList>().add_list();
    scope.set_scope_id(id);
    scope.set_expire_time(id == 1 ? 0 : 1);  // 0: the player has it
    scope.set_nodes_flag(0);
  }
}
