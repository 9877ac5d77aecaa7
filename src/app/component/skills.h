// The six abilities of an employee or a game. `"is": "skills"` in a layout, or "skills_tall".
//
//   showSkills(*window->child("skills"), who.attrs(), skillsOf(who));
#pragma once

#include <optional>

#include "proto/attributes.pb.h"
#include "stage/node.h"

using Skills = LogicMsg_pb::Attributes;
// `all` counts what talents, rooms and studies add: the difference stands behind each value.
void showSkills(stage::Node& table, const Skills& has, const std::optional<Skills>& all = {});
