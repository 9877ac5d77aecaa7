/*
 * Keeps the contest tour as the server tells it and answers what can be played or opened in it. A
 * full list replaces all the rows, a change notice overwrites rows in place, and both then look
 * for an invitation. The lookups go from country to city to stage by position, and the questions
 * about progress and chests rest on them, so the rows must stay in the order of their ids.
 */
#include "app/global/pass.h"

#include <algorithm>
#include <utility>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/ids.h"
#include "app/csv/csv.h"
#include "app/csv/tables/map.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/global/record.h"
#include "app/net/commands/gamecontest.h"

using namespace LogicMsg_pb;

namespace {

// The last stage decides.
bool passed(const PassCityInfo& city) { return city.nodes_size() && city.nodes(city.nodes_size() - 1).star() >= 1; }

}  // namespace

StarChest starChest(int map, int chest) {
  const auto row = csv::map(map);
  // Any number but 1 and 2 gives the third chest, and the row has to exist: passNodeCanGetBox()
  // tests both before it asks.
  if (chest == 1) return {row->need_star1, csv::pairs(row->rewards_id1, row->rewards_count1)};
  if (chest == 2) return {row->need_star2, csv::pairs(row->rewards_id2, row->rewards_count2)};
  return {row->need_star3, csv::pairs(row->rewards_id3, row->rewards_count3)};
}

const Record<PassMapInfo>& PassManager::getPassMapInfoById(int map) const {
  return map >= 1 && map <= int(pass_list.size()) ? pass_list[size_t(map) - 1] : noRecord<PassMapInfo>();
}
const PassCityInfo* PassManager::getPassCityInfoById(int map, int city) const {
  const auto& found = getPassMapInfoById(map);
  return found && city >= 1 && city <= found->citys_size() ? &found->citys(city - 1) : nullptr;
}
const PassNodeInfo* PassManager::getPassNodeInfoById(int map, int city, int node) const {
  const auto* found = getPassCityInfoById(map, city);
  return found && node >= 1 && node <= found->nodes_size() ? &found->nodes(node - 1) : nullptr;
}

int PassManager::getIndex() const {
  // This ends because a country past the last one counts as not passed. With 3 countries, all
  // passed, map reaches 4 and the result is 3; an empty list gives 0.
  int map = 1;
  while (passMapIsPass(map)) ++map;
  return std::min(map, int(pass_list.size()));
}

int PassManager::getCityIndex(int map) const {
  for (int city = 1; const auto* found = getPassCityInfoById(map, city); ++city)
    if (!passed(*found)) return city;
  return 0;
}

bool PassManager::passMapIsPass(int map) const {
  const auto& found = getPassMapInfoById(map);
  return found && found->citys_size() && passed(found->citys(found->citys_size() - 1));
}

bool PassManager::passNodeCanGetBox(int map, int chest) const {
  const auto& found = getPassMapInfoById(map);
  if (!found || !csv::map(map) || chest < 1 || chest > 3) return false;
  // A set bit bars its chest: with a status of 5, binary 101, only chest 2 can still be opened, if
  // the stars suffice.
  return found->star() >= starChest(map, chest).need && !(found->reward_status() >> (chest - 1) & 1);
}

bool PassManager::passNodeIsRed(int map) const { return passNodeCanGetBox(map, 1) || passNodeCanGetBox(map, 2) || passNodeCanGetBox(map, 3); }

bool PassManager::passIsRed() const {
  for (int map = 1; map <= int(pass_list.size()); ++map)
    if (passNodeIsRed(map)) return true;
  return false;
}

void PassManager::setPassDate(const PassMapInfoList& maps) {
  pass_list = recordsOf(maps.list());
  invite();
}

void PassManager::changeInfo(const google::protobuf::RepeatedPtrField<PassMapInfo>& maps) {
  // A country that isn't in the list is passed over, since changeRow() adds nothing.
  for (const auto& map : maps) changeRow(pass_list, &PassMapInfo::map_id, map);
  invite();
}

// A country that has just opened sends a letter; of several the last.
void PassManager::invite() {
  // The old country is kept for comparison: the scene hears of a waiting letter only when its
  // country differs, but hears each time that none waits.
  const int before = std::exchange(letter.map, 0);
  if (global->player.level() >= csv::system_unlock(feature::contest)->lv)
    for (const auto& map : pass_list)
      if (map->star() == pass_star::invited) letter.map = map->map_id();
  letter.waits = letter.map > 0;
  if (auto* scene = app.getCurScene(); scene && (!letter.waits || letter.map != before)) scene->emailOpenEvent(!letter.waits);
}

ALWAYS(PASS_MAP_INFO_LIST) { global->pass.setPassDate(answer); }
IN_GAME(PASS_MAP_CHANGE_NOTIFY) { global->pass.changeInfo(answer.list()); }
