// The best score that the player's games have reached, for each subject and type.
#pragma once

#include "proto/develop.pb.h"

class ScoreRecordManager {
 public:
  const auto& getScoreList() const { return score_list.list(); }
  int getScore(int subject, int type) const;     // as a grade, 1 to 5; 0: no such game yet

  void setScoreList(const LogicMsg_pb::ScoreRecordList& list) { score_list = list; }
  void scoreChangeInfo(const LogicMsg_pb::ScoreRecord& info);

 private:
  LogicMsg_pb::ScoreRecordList score_list;
};
