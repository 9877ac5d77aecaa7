// The ways to the treasure boxes.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/box.pb.h"
#include "proto/config.pb.h"

namespace doors {
inline constexpr Door<ConfigMsg_pb::MissionRewardList> openedBox{"app.module.box.BoxOpneAnim"};  // its kind, and what is in it
// Nothing in the game leads here:
inline constexpr Door<> boxesInDetail{"app.module.box.BoxListNew"};  // a box that isn't ready first tells about itself
inline constexpr Door<LogicMsg_pb::TimeBoxInfo> boxDetail{"app.module.box.BoxOpen"};
inline constexpr Door<> boxPanel{"app.module.box.BoxLogicOne"};
inline constexpr Door<int> boxHint{"app.module.box.BoxLogicTwo"};  // a kind
}  // namespace doors
