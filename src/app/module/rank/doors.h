// The ways to the rankings.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/rank.pb.h"

namespace doors {
inline constexpr Door<LogicMsg_pb::RankCompanyNotify> marketResult{"app.module.rank.MarkOverLayer"};
}  // namespace doors
