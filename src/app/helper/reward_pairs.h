// What a message brings, as csv::pairs reads it from the tables: items with their counts.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "app/comm/item_counts.h"
#include "proto/config.pb.h"

inline ItemCounts pairsOf(const ConfigMsg_pb::MissionRewardList& rewards) {
  ItemCounts all;
  for (const auto& reward : rewards.list()) all.emplace_back(reward.type_id(), reward.num());
  return all;
}
