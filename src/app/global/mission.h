// The missions that the player has taken on: visitors' orders, daily and main ones.
#pragma once

#include <set>

#include "app/global/record.h"
#include "proto/base.pb.h"
#include "proto/task.pb.h"

class MissionManager {
 public:
  using Missions = Records<LogicMsg_pb::MissionInfo>;
  enum Type { order = 1, daily = 2, main_line = 3 };
  enum Status { under_way = 1, claimable = 2, claimed = 3 };  // the story's, too

  const Missions& list() const { return accepted_mission_list; }
  const Missions::value_type& getMissionInfoById(int id) const;
  Missions getUnCompleteMission(int type = 0) const;              // of that type, or all
  Missions getMissionByType(int type) const;                      // the same, those with a reward first
  bool hasCompleteByParams(int type = 0) const;                   // waits a reward? Without a type, visitors don't count
  static bool isFriendAid(int64_t item);                          // friends can give it
  static bool isNeedHelp(const LogicMsg_pb::MissionInfo& order);  // friends may help with what it takes

  void setAcceptedData(const LogicMsg_pb::MissionInfoList& missions) { accepted_mission_list = recordsOf(missions.list()); }
  void setFinishedData(const Base_pb::Int32Array& ids) { finished_id_map = {ids.array().begin(), ids.array().end()}; }
  void change(const LogicMsg_pb::MissionInfo&);  // if it is there
  void complete(int id);
  void remove(int id);

  Missions accepted_mission_list;
  std::set<int> finished_id_map;  // those that don't come again
};
