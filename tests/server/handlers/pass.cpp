// The contest tour.
#include "app/net/commands/pass.h"

#include <algorithm>

#include "app/csv/csv.h"
#include "server/missions.h"
#include "server/rewards.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

SERVE_LIST(PASS_MAP_INFO_LIST)

namespace {

// A star also tells the state: below 0 not open yet, 0 open but not won, from 1 the stars earned.
// For a country it is the sum over its cities.
constexpr int locked = -2, invited = -1;

// Ids count from 1 and serve as positions, so the countries must stand in the list in the order of
// their map_id.
PassMapInfo& mapOf(Player& me, int64_t id) {
  auto& maps = *me.of<PassMapInfoList>().mutable_list();
  if (id < 1 || id > maps.size()) refuse("没有这个国家");
  return maps[int(id) - 1];
}

void tell(Player& me, const PassMapInfo& map) {
  PassMapInfoList changed;
  *changed.add_list() = map;
  me.push<PASS_MAP_CHANGE_NOTIFY>(changed);
}

// A city won whole, with so many stars. The next one opens; after a country's last the next country sends its invitation.
void win(Player& me, int map_id, int city_index, int stars) {
  auto& map = mapOf(me, map_id);
  auto& city = *map.mutable_citys(city_index - 1);
  // A better result stays: a city won with 3 stars and then with 1 keeps its 3.
  for (auto& stage : *city.mutable_nodes()) stage.set_star(std::max(stage.star(), stars));
  city.set_star(std::max(city.star(), stars));
  int sum = 0;
  // A locked city stands at -2 and must not be subtracted: cities at 3, 1 and -2 make 4, not 2.
  for (const auto& one : map.citys()) sum += std::max(0, one.star());
  map.set_star(sum);
  // Opens only what is locked, so winning a city again does not set the one after it back to 0.
  const auto open = [](PassCityInfo& next) {
    if (next.star() != locked) return;
    next.set_star(0);
    next.mutable_nodes(0)->set_star(0);
  };
  // The city_index counts from 1 and the list from 0, so the same number already points at the
  // next city.
  if (city_index < map.citys_size()) open(*map.mutable_citys(city_index));
  tell(me, map);
  if (city_index < map.citys_size() || map_id >= me.of<PassMapInfoList>().list_size()) return;
  auto& next = mapOf(me, map_id + 1);
  // The invitation goes out once. A country already invited or played keeps its stars, and the
  // client hears nothing more.
  if (next.star() != locked) return;
  next.set_star(invited);
  open(*next.mutable_citys(0));
  tell(me, next);
}

}  // namespace

// The country, and its chest from 1.
SERVE(PASS_REWARD_GET) {
  auto& map = mapOf(me, request.id());
  const auto row = csv::map(map.map_id());
  const struct {
    int64_t need;
    csv::Text items, counts;
  } chests[] = {{row->need_star1, row->rewards_id1, row->rewards_count1},
                {row->need_star2, row->rewards_id2, row->rewards_count2},
                {row->need_star3, row->rewards_id3, row->rewards_count3}};
  if (request.value() < 1 || request.value() > 3) refuse("没有这个宝箱");
  const auto& [need, items, counts] = chests[request.value() - 1];
  // Each chest has its own bit: the third is 1 << 2 = 4, and a reward_status of 5 says that the
  // first and third are taken. A chest opens once, and only with enough stars.
  const int bit = 1 << (request.value() - 1);
  if (map.star() < need || map.reward_status() & bit) refuse("还不能领取");
  map.set_reward_status(map.reward_status() | bit);
  const auto ids = csv::numbers(items), numbers = csv::numbers(counts);
  Rewards rewards;
  for (size_t i = 0; i < ids.size(); ++i) rewards.emplace_back(ids[i], numbers.at(i));
  tell(me, map);
  answer = reward(me, rewards);
}

// The stars vary from 1 to 3 by the formula: country 1, city 1 gives 1 + 2 % 3 = 3, and its city 2
// gives 1. Going upwards lets each win open what comes next.
LIVED(pass) {
  for (int map = 1; map <= 3; ++map)
    for (int city = 1; city <= mapOf(me, map).citys_size(); ++city) win(me, map, city, 1 + (map + city) % 3);
  recount(me);
}

ORDER(win, "COUNTRY CITY [STARS]  a city of the contest") {
  const int map = int(order.number(1)), city = int(order.number(1));
  if (city < 1 || city > mapOf(order.me(), map).citys_size()) refuse("there is no such city");
  win(order.me(), map, city, int(order.number(3)));
  recount(order.me());
}

// Every country with its cities and stages; only the first stage of the first city can be played.
BORN(pass) {
  auto& maps = me.of<PassMapInfoList>();
  for (const auto& row : csv::map) {
    auto& map = *maps.add_list();
    map.set_map_id(int(row.map_id));
    // The row was just added, so a size of 1 means the first country.
    map.set_star(maps.list_size() == 1 ? 0 : locked);
  }
  for (const auto& row : csv::pass) {
    for (auto& map : *maps.mutable_list()) {
      if (map.map_id() != row.map_id) continue;
      // Rows of the table name their city by an index from 1. Cities are added until that one
      // exists, so the access below stays within the list, and the new size is each city's own
      // index.
      while (map.citys_size() < row.index) {
        auto& city = *map.add_citys();
        city.set_index(map.citys_size());
        city.set_star(map.star() == 0 && map.citys_size() == 1 ? 0 : locked);
      }
      auto& city = *map.mutable_citys(int(row.index) - 1);
      auto& stage = *city.add_nodes();
      stage.set_pass_id(int(row.id));
      stage.set_map_id(map.map_id());
      // A stage is open only if its city is and it is the first one there; this follows from the
      // order of the rows in the table.
      stage.set_star(city.star() == 0 && city.nodes_size() == 1 ? 0 : locked);
    }
  }
}
