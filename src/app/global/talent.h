// What somebody's talent is good for. It grows with his stars.
#pragma once

#include "proto/base.pb.h"
#include "proto/staff.pb.h"

// In points or percent, as its text says. `of`: the ability, type or subject that it is about.
double talent(const LogicMsg_pb::EmployeeInfo& who, Base_pb::TalentTypes what, int of = 0);
