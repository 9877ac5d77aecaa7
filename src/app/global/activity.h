// Promotions.
#pragma once

#include "app/global/record.h"
#include "proto/promotion.pb.h"

class ActivityManager {
 public:
  void setData(const LogicMsg_pb::PromotionList& promotions) { promotions_ = recordsOf(promotions.list()); }
  void ChangeNotice(const LogicMsg_pb::Promotion& changed) { changeRow(promotions_, &LogicMsg_pb::Promotion::k, changed); }  // if it is there
  static bool CanActivity(const LogicMsg_pb::Promotion&);  // something in it waits for the player
  bool RedCheck() const;                                   // in any of them

 private:
  Records<LogicMsg_pb::Promotion> promotions_;
};
