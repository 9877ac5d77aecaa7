// The district's buildings and what they make; also those of a friend who is being visited.
#pragma once

#include <map>

#include "app/global/record.h"
#include "proto/friend.pb.h"

// Buildings sit in one list, makes in a map by building. The whole-list setters replace, the
// change methods touch one row, and the getters give references into this state, so a later
// message can alter what a caller holds.
class ZoneBuildManager {
  using BuildingInfo = LogicMsg_pb::BuildingInfo;

 public:
  using Makes = Records<LogicMsg_pb::MakeInfo>;

  // An empty record if the player has no such building.
  const Record<BuildingInfo>& getZone(int building) const { return rowOf(zone_list, &BuildingInfo::build_id, building); }
  const Records<BuildingInfo>& getZoneList() const { return zone_list; }
  const Makes& getMakeList(int building, bool of_friend = false) const;  // begun first, listed first; later ones at the end
  bool isOneFinish() const;
  const LogicMsg_pb::FriendGradenInfo& getFriend() const { return friend_infor; }

  void setZoneList(const LogicMsg_pb::BuildingInfoList& buildings) { zone_list = recordsOf(buildings.list()); }
  // Adds the building if its build_id is new, so a notice and an answer about the same one don't
  // list it twice.
  void changeZoneInfor(const BuildingInfo& changed) { changeOrAddRow(zone_list, &BuildingInfo::build_id, changed); }
  void setZoneMakeList(const LogicMsg_pb::MakeInfoList& list) { zone_map_make = grouped(list); }
  void changeZoneMakeInfor(const LogicMsg_pb::MakeInfo&, bool remove = false);
  void setFriendInfor(const LogicMsg_pb::FriendGradenInfo&);

 private:
  using ByBuilding = std::map<int, Makes>;
  // Shared by both maps, so a friend's makes come out in the same order as the player's own.
  static ByBuilding grouped(const LogicMsg_pb::MakeInfoList&);

  Records<BuildingInfo> zone_list;
  ByBuilding zone_map_make, friend_makes_;
  // As received, its make_list still ungrouped; friend_makes_ holds that list by building.
  LogicMsg_pb::FriendGradenInfo friend_infor;
};
