// The contest tour.
#include "app/csv/csv.h"
#include "app/net/commands/pass.h"
#include "server/serve.h"

SERVE_LIST(PASS_MAP_INFO_LIST)

namespace {
constexpr int kLocked = -2;
}

// Every country with its cities and stages; only the first stage of the first city can be played.
BORN(pass) {
  auto& maps = me.of<LogicMsg_pb::PassMapInfoList>();
  for (const auto& row : csv::map) {
    auto& map = *maps.add_list();
    map.set_map_id(int(row.map_id));
    map.set_star(maps.list_size() == 1 ? 0 : kLocked);
  }
  for (const auto& row : csv::pass) {
    for (auto& map : *maps.mutable_list()) {
      if (map.map_id() != row.map_id) continue;
      while (map.citys_size() < row.index) {
        auto& city = *map.add_citys();
        city.set_index(map.citys_size());
        city.set_star(map.star() == 0 && map.citys_size() == 1 ? 0 : kLocked);
      }
      auto& city = *map.mutable_citys(int(row.index) - 1);
      auto& stage = *city.add_nodes();
      stage.set_pass_id(int(row.id));
      stage.set_map_id(map.map_id());
      stage.set_star(city.star() == 0 && city.nodes_size() == 1 ? 0 : kLocked);
    }
  }
}
