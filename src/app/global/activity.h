// Promotions.
#pragma once

#include "app/global/record.h"
#include "proto/promotion.pb.h"

class ActivityManager {
 public:
  void setData(const LogicMsg_pb::PromotionList& promotions) { promotion_infor = recordsOf(promotions.list()); }
  void ChangeNotice(const LogicMsg_pb::Promotion& changed) { changeRow(promotion_infor, &LogicMsg_pb::Promotion::k, changed); }  // if it is there
  static bool CanActivity(const LogicMsg_pb::Promotion&);  // something in it waits for the player
  bool RedCheck() const;                                   // in any of them

 private:
  Records<LogicMsg_pb::Promotion> promotion_infor;
};
