// What follows from somebody's kind, level, stars and studies.
#pragma once

#include "proto/staff.pb.h"
#include "server/economy.h"
#include "server/player.h"

economy::Person personOf(const LogicMsg_pb::EmployeeInfo& employee);
void refresh(LogicMsg_pb::EmployeeInfo& employee);           // his abilities, pay and prices, after any change of the above
void tell(Player& me, LogicMsg_pb::EmployeeInfo& employee);  // the same, and the client hears of it
bool isBusy(const LogicMsg_pb::EmployeeInfo& employee);      // can't be seated or let go now
LogicMsg_pb::CompanyInfo* studioOf(Player& me, const LogicMsg_pb::EmployeeInfo& employee);
void unseat(LogicMsg_pb::CompanyInfo& studio, int64_t id);
