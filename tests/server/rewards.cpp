/*
 * Draws what a box holds, gives rewards to a player and puts them into the message that shows
 * them. Drawing gives nothing yet: the list from contents has to go through reward.
 */
#include "server/rewards.h"

#include <map>

#include "server/tables/itemtreasure.h"
#include "stage/loop.h"

ConfigMsg_pb::MissionRewardList shown(const Rewards& rewards) {
  ConfigMsg_pb::MissionRewardList list;
  for (const auto& [item, count] : rewards) {
    auto& row = *list.add_list();
    row.set_type_id(int32_t(item));
    row.set_num(int32_t(count));
  }
  return list;
}

ConfigMsg_pb::MissionRewardList reward(Player& me, const Rewards& rewards, int reason) {
  for (const auto& [item, count] : rewards) me.give(int(item), count, reason);
  return shown(rewards);
}

Rewards contents(int box, int level) {
  std::map<int64_t, std::vector<const csv::Itemtreasure*>> groups;
  for (const auto& row : csv::itemtreasure)
    if (row.type == box && row.min_lv <= level && level <= row.max_lv) groups[row.random_group].push_back(&row);
  Rewards all;
  const auto add = [&](const csv::Itemtreasure& row) { all.emplace_back(row.item_id, stage::random(int(row.min_num), int(row.max_num))); };
  for (const auto& [group, rows] : groups) {
    if (group == 0) {
      for (const auto* row : rows) add(*row);
      continue;
    }
    int64_t weights = 0;
    for (const auto* row : rows) weights += row->rate;
    // Rows win by their share of the rates. With rates 30 and 70 the draw is 0 to 99: 29 takes the
    // first row, 30 the second.
    int64_t drawn = stage::random(0, int(weights) - 1);
    for (const auto* row : rows)
      if ((drawn -= row->rate) < 0) {
        // One row for each group other than 0.
        add(*row);
        break;
      }
  }
  return all;
}
