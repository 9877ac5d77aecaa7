// The ways to the game match.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/match.pb.h"

namespace doors {
// One title, and when the match ends.
inline constexpr Door<LogicMsg_pb::GameMatchInfo, int64_t> matchGame{"app.module.match.MatchGameLayer"};
}  // namespace doors
