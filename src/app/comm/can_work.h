#pragma once

#include "proto/staff.pb.h"

// Who can make a game now: neither arrested, nor at a booth, out or on a journey, nor with a wish of his own. The server goes by it, too.
inline bool canWork(const LogicMsg_pb::EmployeeInfo& who) {
  return !who.is_arrested() && !who.is_in_stall() && !who.is_out() && !who.is_in_travel() && who.event_id() <= 0;
}
