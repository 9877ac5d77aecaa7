// The missions that all players share.
#pragma once

#include "app/global/record.h"
#include "proto/worldmission.pb.h"

// Holds the last list received. A new one replaces it whole, so missions it lacks are gone;
// nothing here changes single rows.
class WorldMissionManager {
 public:
  const Records<LogicMsg_pb::WorldTaskInfo>& getWorldTaskList() const { return worldTask_list; }
  void setWorldTaskList(const LogicMsg_pb::WorldTaskInfoList& tasks) { worldTask_list = recordsOf(tasks.list()); }

 private:
  Records<LogicMsg_pb::WorldTaskInfo> worldTask_list;
};
