#pragma once

#include <tuple>

#include "proto/staff.pb.h"

// Sorts people by quality, stars and level; or by their stars before their quality. ~ turns an order round as - does, and has
// no number that it can't turn.
inline auto bestFirst(const LogicMsg_pb::EmployeeInfo& who) { return std::tuple(~who.quality(), ~who.star(), ~who.level(), who.employee_id()); }
inline auto starsFirst(const LogicMsg_pb::EmployeeInfo& who) { return std::tuple(~who.star(), ~who.quality(), ~who.level(), who.employee_id()); }
