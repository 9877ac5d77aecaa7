// What somebody's talent is good for. It grows with his stars.
#pragma once

#include "proto/base.pb.h"
#include "proto/staff.pb.h"

// In points or percent, as its text says. `of`: the ability, type or subject that it is about.
double talent(const LogicMsg_pb::EmployeeInfo& who, Base_pb::TalentTypes what, int of = 0);
int talentFor(const LogicMsg_pb::EmployeeInfo& who, int ability);  // what it adds to one of the six, from 1

// What somebody can do, his talent counted in: what counts at work. His card shows his own `attrs`, and behind them what comes on top.
inline const LogicMsg_pb::Attributes& skillsOf(const LogicMsg_pb::EmployeeInfo& who) { return who.has_final_attrs() ? who.final_attrs() : who.attrs(); }

LogicMsg_pb::EmployeeInfo newcomer(int kind);  // as he would begin here
