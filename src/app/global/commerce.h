// The player's league.
#pragma once

#include "app/global/record.h"
#include "proto/commerce.pb.h"

// Holds the league, its members and its positions, each replaced whole by its setter. The three
// are set apart from one another, so a new league leaves the old members in place until their list
// arrives.
class CommerceManager {
 public:
  const LogicMsg_pb::LeagueInfo& getLeagueInfo() const { return commerceInfo; }
  int getCreateTime() const { return commerceInfo.create_time(); }
  const Records<LogicMsg_pb::LeagueMember>& getLeagueMemberList() const { return member_list; }
  const Records<LogicMsg_pb::LeaguePositionInfo>& getLeaguePositionList() const { return position_list; }
  // Searched anew at each call by the player's account id, so it follows changes to the list.
  const Record<LogicMsg_pb::LeagueMember>& getMyMemberInfo() const;  // none: he is in no league

  void setLeagueInfo(const LogicMsg_pb::LeagueInfo& league) { commerceInfo = league; }
  void setLeagueMemberList(const LogicMsg_pb::LeagueMemberList& members) { member_list = recordsOf(members.list()); }
  void changeLeagueMembers(const LogicMsg_pb::LeagueMemberList& members);  // those that are there, and the new ones
  // Merges into the member part of the player's row and leaves its info alone.
  void changeMyMember(const LogicMsg_pb::LeagueMemberInfo& changed);       // his office, his vote
  void setLeaguePositionList(const LogicMsg_pb::LeaguePositionInfoList& positions) { position_list = recordsOf(positions.list()); }

 private:
  LogicMsg_pb::LeagueInfo commerceInfo;
  Records<LogicMsg_pb::LeagueMember> member_list;
  Records<LogicMsg_pb::LeaguePositionInfo> position_list;
};
