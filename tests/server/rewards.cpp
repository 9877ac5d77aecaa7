#include "server/rewards.h"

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
