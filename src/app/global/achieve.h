// Achievements whose reward has not been taken.
#pragma once

#include "app/global/record.h"
#include "proto/achieve.pb.h"

// The server's list replaces the whole of achieve_list; after that, single rows are changed or
// removed by their id.
class AchieveManager {
 public:
  const Records<LogicMsg_pb::AchievementInfo>& list() const { return achieve_list; }
  // Looks for a row with status 1; without one it is false.
  bool hasAchieveComplete() const { return bool(rowOf(achieve_list, &LogicMsg_pb::AchievementInfo::status, 1)); }  // a reward waits

  void setAcceptedData(const LogicMsg_pb::AchievementInfoList& achievements) { achieve_list = recordsOf(achievements.list()); }
  void changeAchieveInfo(const LogicMsg_pb::AchievementInfo& changed) { changeRow(achieve_list, &LogicMsg_pb::AchievementInfo::id, changed); }
  // With its row gone, the achievement no longer counts as waiting.
  void rewardAchieveInfo(int id) { removeRow(achieve_list, &LogicMsg_pb::AchievementInfo::id, id); }

 private:
  Records<LogicMsg_pb::AchievementInfo> achieve_list;
};
