// The ways through the police station.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/policestation.pb.h"

namespace doors {
inline constexpr Door<> policeStation{"app.module.policestation.PoliceStation"};
inline constexpr Door<> criminalRank{"app.module.policestation.CriminalRankLayer"};
inline constexpr Door<LogicMsg_pb::CriminalInfo> suspect{"app.module.policestation.Suspect"};
}  // namespace doors
