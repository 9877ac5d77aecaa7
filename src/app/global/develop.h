// The games in the making.
#pragma once

#include "app/global/record.h"
#include "proto/develop.pb.h"

class DevelopManager {
 public:
  const Records<LogicMsg_pb::DevelopInfo>& getDevelopList() const { return develop_list; }
  const Record<LogicMsg_pb::DevelopInfo>& getDevelop(int64_t id_or_studio) const;

  void setDevelopList(const LogicMsg_pb::DevelopInfoList& list) { develop_list = recordsOf(list.list()); }

 private:
  Records<LogicMsg_pb::DevelopInfo> develop_list;
};
