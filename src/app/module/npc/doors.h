// A visitor's order, and the games that he is given.
#pragma once

#include <string>

#include "app/system/popup_layer.h"
#include "proto/task.pb.h"

namespace doors {
inline constexpr Door<std::string, LogicMsg_pb::MissionInfo> visitorsOrder{"app.module.npc.NPCBuy"};  // his figure, and what he wants
inline constexpr Door<LogicMsg_pb::MissionInfo> handIn{"app.module.npc.NPCSubmitLayer"};
// Asks friends for what the order lacks: the order, an item, how many of it, and until when.
inline constexpr Door<int, int, int, int64_t> askFriends{"app.module.npc.FriendRequest"};
// Nothing in the game leads here:
inline constexpr Door<> newVisitor{"app.module.npc.NPCRefresh"};
inline constexpr Door<> newOrder{"app.module.npc.NPCTaskShow"};
}  // namespace doors
