// The ways to what all companies do together.
#pragma once

#include <vector>

#include "app/system/popup_layer.h"
#include "proto/store.pb.h"
#include "proto/worldmission.pb.h"

// Some of these games, for one of the tasks.
struct GamesWanted {
  std::vector<LogicMsg_pb::ItemInfo> games;
  int64_t count = 1;
  int task = 0;
};

// One of the tasks, in the stages of "world_task_need" for what it collects.
struct StagedTask {
  LogicMsg_pb::WorldTaskInfo task;
  int64_t count_time = 0;          // the period ends
  std::vector<int64_t> done = {};  // stages that need nothing more
};

namespace doors {
inline constexpr Door<GamesWanted> choseGame{"app.module.worldmission.ChoseGame"};
inline constexpr Door<LogicMsg_pb::WorldTaskCountNotify> integralReward{"app.module.worldmission.IntegralReward"};
// Nothing in the game leads here:
inline constexpr Door<StagedTask> taskStages{"app.module.worldmission.WorldMissionNode"};
}  // namespace doors
