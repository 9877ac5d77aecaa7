// A visitor's order, and the games that he is given.
#pragma once

#include <string>

#include "app/system/popup_layer.h"
#include "proto/task.pb.h"

namespace doors {
inline constexpr Door<std::string, LogicMsg_pb::MissionInfo> visitorsOrder{"app.module.npc.NPCBuy"};  // his figure, and what he wants
inline constexpr Door<LogicMsg_pb::MissionInfo> handIn{"app.module.npc.NPCSubmitLayer"};
}  // namespace doors
