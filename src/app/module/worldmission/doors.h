// The ways to what all companies do together.
#pragma once

#include <vector>

#include "app/system/popup_layer.h"
#include "proto/item.pb.h"
#include "proto/world_task.pb.h"

// Some of these games, for one of the tasks.
struct GamesWanted {
  std::vector<LogicMsg_pb::ItemInfo> games;
  int64_t count = 1;
  int task = 0;
};

namespace doors {
inline constexpr Door<> worldMission{"app.module.worldmission.WorldMission"};
inline constexpr Door<> worldShop{"app.module.worldmission.WorldShop"};
inline constexpr Door<GamesWanted> choseGame{"app.module.worldmission.ChoseGame"};
inline constexpr Door<LogicMsg_pb::WorldTaskCountNotify> integralReward{"app.module.worldmission.IntegralReward"};
}  // namespace doors
