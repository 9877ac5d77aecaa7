// All that is to be told about one of the staff while a finger rests on his card, as markup.
#pragma once

#include <string>

#include "proto/staff.pb.h"

std::string staffTip(const LogicMsg_pb::EmployeeInfo& who);
std::string talentOf(const LogicMsg_pb::EmployeeInfo& who);    // what he is good for with his stars
std::string subjectsOf(const LogicMsg_pb::EmployeeInfo& who);  // of games, that he is good at
