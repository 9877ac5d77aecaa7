// What the cards tell of somebody, hired or not.
#pragma once

#include <array>

#include "proto/staff.pb.h"
#include "stage/bars.h"

// On "staff/deail_panel": portrait, name, pay, energy, abilities, subjects and talent.
void showSheet(stage::Node& panel, const LogicMsg_pb::EmployeeInfo& who, bool hired);
void showPortrait(stage::Node& place, const LogicMsg_pb::EmployeeInfo& who);
void showEnergy(stage::Bar& bar, int energy, int most);
void colourEnergy(stage::Bar& bar, float percent, const std::array<float, 3>& steps);  // the emptier, the redder
