// Consoles. Those who make games choose among the company's own and the nine platforms.
#include "app/net/commands/console.h"

#include "proto/scope.pb.h"
#include "server/games.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

SERVE(CONSOLE_LIST) {
  for (const auto& platform : me.of<ScopeInfoList>().list()) {
    const economy::Project game{.platform = platform.scope_id(), .company_level = me.info().level()};
    auto& row = *answer.add_list();
    row.set_id(platform.scope_id());
    row.set_scope_id(platform.scope_id());
    row.set_source_type(3);
    row.set_dev_time(int32_t(Server::one().lasting(economy::seconds(game))));
    row.set_energy_cost(economy::energy(game));
  }
  answer.MergeFrom(me.of<ConsoleInfoList>());
}
