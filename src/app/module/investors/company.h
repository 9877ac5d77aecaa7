// How the contest shows a company and its people.
#pragma once

#include <vector>

#include "proto/investors.pb.h"
#include "stage/node.h"

void showHead(stage::Node& picture, const LogicMsg_pb::ArenaPlayerInfo& company);  // a Sprite or a Button
struct TeamCard {
  stage::Ref<stage::Node> card;
  const LogicMsg_pb::ArenaEmployeeInfo& who;
  int at;  // his place among the three, from 0
};
// Those who are there, side by side in the middle, named "staff_1" to "staff_3" by their places.
std::vector<TeamCard> showTeam(stage::Node& panel, const LogicMsg_pb::ArenaPlayerInfo& company, float scale);
