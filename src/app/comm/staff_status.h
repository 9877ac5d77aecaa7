#pragma once

#include "proto/staff.pb.h"

// Where somebody of the staff is.
namespace staff_status {

enum : int { idle, unseated, busy, arrested = 4, at_booth };  // at his desk, without one, at work, ... "status" tells the first three

inline int of(const LogicMsg_pb::EmployeeInfo& who) { return who.is_arrested() ? arrested : who.is_in_stall() ? at_booth : who.status(); }

}  // namespace staff_status
