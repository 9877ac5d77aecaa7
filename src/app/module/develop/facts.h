// All that is known of a console, for its owner and for who may buy a licence. `"is": "develop/facts"` in a layout.
#pragma once

#include <string>
#include <vector>

#include "proto/console.pb.h"
#include "stage/node.h"

enum class Seen { owned, offered };
void showFacts(stage::Node& window, const LogicMsg_pb::ConsoleInfo& console, Seen as);

// What it does beyond its design. Bonuses for many sides of a game leave no room for it.
std::vector<std::string> extrasOf(const LogicMsg_pb::ConsoleInfo& console);
