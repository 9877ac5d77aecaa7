// The best score that the player's games have reached, for each subject and type.
#pragma once

#include "app/global/record.h"
#include "proto/develop.pb.h"

class ScoreRecordManager {
 public:
  const Records<LogicMsg_pb::ScoreRecord>& getScoreList() const { return score_list; }
  int getScore(int subject, int type) const;  // as a grade, 1 to 5; 0: no such game yet

  void setScoreList(const LogicMsg_pb::ScoreRecordList& list) { score_list = recordsOf(list.list()); }
  void scoreChangeInfo(const LogicMsg_pb::ScoreRecord& info) { changeOrAddRow(score_list, &LogicMsg_pb::ScoreRecord::id, info); }

 private:
  Records<LogicMsg_pb::ScoreRecord> score_list;
};
