// The way to the notice board.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/notice.pb.h"

namespace doors {
inline constexpr Door<LogicMsg_pb::NoticeInfoList> notices{"app.module.Announcement.AnnouncementNew"};
}
