// The six abilities of an employee or a game. `"is": "skills"` in a layout, or "skills_tall".
//
//   showSkills(*window->child("skills"), who.attrs(), who.final_attrs());
//   showSkills(*window->child("skills"), game.attrs(), {}, "MARK_GAME_VALUE");      // with other words: $num1, and $text1 for what comes on top
#pragma once

#include <optional>
#include <string_view>

#include "proto/attributes.pb.h"
#include "stage/node.h"

using Skills = LogicMsg_pb::Attributes;
// `all` counts what talents, rooms and studies add: the difference stands behind each value.
void showSkills(stage::Node& table, const Skills& has, const std::optional<Skills>& all = {}, std::string_view words = "STAFF_DETAIL_");
