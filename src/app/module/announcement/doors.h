// The way to the notice board. Nothing in the game leads here.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/announcement.pb.h"

namespace doors {
inline constexpr Door<LogicMsg_pb::NoticeInfoList> announcement{"app.module.Announcement.Announcement"};
}  // namespace doors
