// What the cards tell of somebody, hired or not.
#pragma once

#include "proto/staff.pb.h"
#include "stage/bars.h"

// On "staff/deail_panel": portrait, name, pay, energy, abilities, subjects and talent.
void showSheet(stage::Node& panel, const LogicMsg_pb::EmployeeInfo& who, bool hired);
void showPortrait(stage::Node& place, const LogicMsg_pb::EmployeeInfo& who);
void showEnergy(stage::Bar& bar, int energy, int most);  // the emptier, the redder
