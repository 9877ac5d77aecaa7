// How subjects and types go together, as far as the player has found out.
#pragma once

#include <utility>

#include "app/global/record.h"
#include "proto/develop.pb.h"

class DevelopMatchManager {
 public:
  const Records<LogicMsg_pb::DevelopMatchInfo>& getMatchList() const { return match_list; }
  int getMatch(int subject, int type) const;                     // the grade that is hinted at; 0: none
  std::pair<int, int> getPieceNum(int subject, int type) const;  // pieces of knowledge before the last game and now, 6 at most

  void setMatchList(const LogicMsg_pb::DevelopMatchInfoList& list) { match_list = recordsOf(list.list()); }
  void matchChangeInfo(const LogicMsg_pb::DevelopMatchInfo& info);

 private:
  Records<LogicMsg_pb::DevelopMatchInfo> match_list;
};
