// What a message brings, as csv::pairs reads it from the tables: items with their counts.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "proto/config.pb.h"

inline std::vector<std::pair<int64_t, int64_t>> pairsOf(const ConfigMsg_pb::MissionRewardList& rewards) {
  std::vector<std::pair<int64_t, int64_t>> all;
  for (const auto& reward : rewards.list()) all.emplace_back(reward.type_id(), reward.num());
  return all;
}
