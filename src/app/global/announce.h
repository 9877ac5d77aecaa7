// The server's notices.
#pragma once

#include "app/global/record.h"
#include "proto/announcement.pb.h"

// Keeps the last list that came; each new one replaces it whole, so nothing is merged.
class AnnouncementManager {
 public:
  const Records<LogicMsg_pb::NoticeInfo>& getNoticeList() const { return notice_list; }
  void setNoticeList(const LogicMsg_pb::NoticeInfoList& notices) { notice_list = recordsOf(notices.list()); }

 private:
  Records<LogicMsg_pb::NoticeInfo> notice_list;
};
