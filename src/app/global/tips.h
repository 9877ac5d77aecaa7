// The tips on game types and subjects that the player has seen.
#pragma once

#include <set>
#include <utility>

#include "proto/develop.pb.h"

class DevelopTipsManager {
 public:
  bool haveTips(int type, int subject) const { return tips_list.contains({type, subject}); }  // of a type: subject 0; of a subject: type 0
  void tipsEnd(int type, int subject);                                                        // it has been seen, and never comes again

  void setTipsDate(const LogicMsg_pb::DevelopTipsInfoList& list);

 private:
  std::set<std::pair<int, int>> tips_list;
};
