#pragma once

#include "proto/staff.pb.h"

// Where somebody of the staff is.
namespace staff_status {

// At his desk, without one, at work; or out. "status" tells the first three. Who hacks or stands guard at his desk makes games meanwhile.
enum : int { idle, unseated, busy, arrested = 4, at_booth, travelling, hacking, on_guard };

inline int of(const LogicMsg_pb::EmployeeInfo& who) {
  if (who.is_arrested()) return arrested;
  if (who.is_in_stall()) return at_booth;
  if (who.is_in_travel()) return travelling;
  if (who.is_in_hack()) return who.is_in_hack() == 1 ? hacking : on_guard;
  return who.status() == idle || who.status() == unseated || who.status() == arrested ? who.status() : busy;
}

// The key of the text that says so.
inline const char* word(int where) {
  constexpr const char* words[] = {"STAFF_STATUS_0",   "STAFF_STATUS_1",     "STAFF_STATUS_3",     "STAFF_STATUS_3",    "STAFF_STATUS_4",
                                   "STAFF_STATUS_1_1", "HACK_STAFF_STATE_3", "HACK_STAFF_STATE_1", "HACK_STAFF_STATE_2"};
  return words[where];
}

}  // namespace staff_status
