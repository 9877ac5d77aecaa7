// How subjects and types go together, as far as the player has found out.
#pragma once

#include <utility>

#include "proto/develop.pb.h"

class DevelopMatchManager {
 public:
  const auto& getMatchList() const { return match_list.list(); }
  int getMatch(int subject, int type) const;                     // the grade that is hinted at; 0: none
  std::pair<int, int> getPieceNum(int subject, int type) const;  // pieces of knowledge before the last game and now, 6 at most

  void setMatchList(const LogicMsg_pb::DevelopMatchInfoList& list) { match_list = list; }
  void matchChangeInfo(const LogicMsg_pb::DevelopMatchInfo& info);

 private:
  const LogicMsg_pb::DevelopMatchInfo* find(int subject, int type) const;
  LogicMsg_pb::DevelopMatchInfoList match_list;
};
