// The way into the run for freedom.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/policestation.pb.h"

namespace doors {
inline constexpr Door<LogicMsg_pb::CriminalInfo, int64_t> breakOut{"app.module.breakout.BreakOutLayer"};  // who, and what his bail costs
}  // namespace doors
