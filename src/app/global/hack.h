// Attacks on the company, one row for each kind, and its shield.
#pragma once

#include <string>

#include "app/global/record.h"
#include "proto/hack.pb.h"

namespace logic_msg {
class EmployeeInfo;
}

int64_t hackSeconds(const logic_msg::EmployeeInfo& who);  // that an attack takes him, but for his talent

class HackManager {
 public:
  const Records<LogicMsg_pb::HackInfo>& getHackList() const { return hackInfoList; }
  bool isAttacked(int kind) const;
  int getHackTime(int kind) const { return row(kind).expire_time(); }               // when the attack ends
  const std::string& getHackName(int kind) const { return row(kind).from_name(); }  // who attacks
  bool isBuffTime() const;                                                          // the shield is up
  int getBuffTime() const;                                                          // its end, until 3 s later; else 0

  void setHackList(const LogicMsg_pb::HackInfoList&);  // another company's is not kept
  void changeInfo(const LogicMsg_pb::HackInfo&);

 private:
  const LogicMsg_pb::HackInfo& row(int kind) const;
  Records<LogicMsg_pb::HackInfo> hackInfoList;
};
