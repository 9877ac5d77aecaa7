// The way to the older list of notices, one below the other. Nothing in the game leads here.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/announcement.pb.h"

namespace doors {
inline constexpr Door<LogicMsg_pb::NoticeInfoList> announcement{"app.module.Announcement.Announcement"};
}  // namespace doors
