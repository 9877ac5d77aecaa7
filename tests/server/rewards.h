// What is won with a mission, a chest, an achievement.
#pragma once

#include <utility>
#include <vector>

#include "proto/config.pb.h"
#include "server/player.h"

using Rewards = std::vector<std::pair<int64_t, int64_t>>;  // items and their counts, as csv::pairs reads them

ConfigMsg_pb::MissionRewardList shown(const Rewards& rewards);
ConfigMsg_pb::MissionRewardList reward(Player& me, const Rewards& rewards, int reason = 0);  // gives them, too
Rewards contents(int box, int level);                                                        // of a chest or a pack: all that is sure, and one of each group
