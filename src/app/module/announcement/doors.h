// The way to the notice board.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/announcement.pb.h"

namespace doors {
inline constexpr Door<LogicMsg_pb::NoticeInfoList> notices{"app.module.Announcement.AnnouncementNew"};
inline constexpr Door<bool> noticeList{"app.module.main.NoticeLayer"};  // true: nobody has asked for it, so it says nothing if there are none
inline constexpr Door<LogicMsg_pb::NoticeInfoList> announcement{"app.module.Announcement.Announcement"};
}  // namespace doors
