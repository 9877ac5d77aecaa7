// The tips on game types and subjects that the player has seen.
#pragma once

#include "proto/develop.pb.h"

class DevelopTipsManager {
 public:
  bool haveTips(int type, int subject) const;    // of a type: subject 0; of a subject: type 0
  void tipsEnd(int type, int subject);           // it has been seen, and never comes again

  void setTipsDate(const LogicMsg_pb::DevelopTipsInfoList& list) { tips_list = list; }

 private:
  LogicMsg_pb::DevelopTipsInfoList tips_list;
};
