// The games in the making.
#pragma once

#include <map>

#include "app/global/record.h"
#include "proto/develop.pb.h"

class DevelopManager {
 public:
  const Records<LogicMsg_pb::DevelopInfo>& getDevelopList() const { return develop_list; }
  const Record<LogicMsg_pb::DevelopInfo>& getDevelop(int64_t id_or_studio) const;

  // What somebody asks for before this game can be finished: a row of "employee_random_event". 0: nothing, or not yet.
  static int needOf(const LogicMsg_pb::DevelopInfo& game);

  std::map<int, bool> hidden_details;  // of the bars on the map, by studio

  void setDevelopList(const LogicMsg_pb::DevelopInfoList& list) { develop_list = recordsOf(list.list()); }
  void changeInfo(const LogicMsg_pb::DevelopInfo& game) { changeOrAddRow(develop_list, &LogicMsg_pb::DevelopInfo::id, game); }

 private:
  Records<LogicMsg_pb::DevelopInfo> develop_list;
};
