// The six abilities of an employee or a game. `"is": "skills"` in a layout, or "skills_tall".
//
//   showSkills(*window->child("skills"), skillsOf(who));
//   showSkills(*window->child("skills"), game.attrs(), "MARK_GAME_VALUE");  // with other words: $num1
#pragma once

#include <string_view>

#include "proto/attributes.pb.h"
#include "stage/node.h"

using Skills = LogicMsg_pb::Attributes;
void showSkills(stage::Node& table, const Skills& has, std::string_view words = "STAFF_DETAIL_");
