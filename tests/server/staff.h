// What follows from somebody's kind, level, stars and studies.
#pragma once

#include "app/global/talent.h"
#include "proto/staff.pb.h"
#include "server/economy.h"
#include "server/player.h"

economy::Person personOf(const LogicMsg_pb::EmployeeInfo& employee);
void refresh(LogicMsg_pb::EmployeeInfo& employee);           // his abilities, pay and prices, after any change of the above
void tell(Player& me, LogicMsg_pb::EmployeeInfo& employee);  // the same, and the client hears of it

// What talents do together: those of a team, or of the whole company.
double talents(const std::vector<LogicMsg_pb::EmployeeInfo*>& team, Base_pb::TalentTypes what, int of = 0);
double talents(Player& me, Base_pb::TalentTypes what);
int64_t whole(double amount);  // right on average: a part of one comes as one now and then
inline int64_t grown(int64_t amount, double percent) { return whole(double(amount) * (100 + percent) / 100); }

bool isBusy(const LogicMsg_pb::EmployeeInfo& employee);  // can't be seated or let go now
LogicMsg_pb::CompanyInfo* studioOf(Player& me, const LogicMsg_pb::EmployeeInfo& employee);
void unseat(LogicMsg_pb::CompanyInfo& studio, int64_t id);
