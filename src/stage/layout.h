// Screens as files: a tree of named nodes, readable and writable by hand. res/layout/README.md tells what one may hold.
#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string_view>

#include "stage/node.h"

namespace stage {

Ref<Node> loadLayout(std::string_view file);                // a bright pane, and a line in the log, if it is absent or damaged
Ref<Node> loadLayout(std::string_view file, Node& parent);  // sized by a node, and added to it
Ref<Node> buildLayout(nlohmann::json tree, std::string_view file = "text");
void showSamples(bool on);      // from now on, also what a layout holds only to be looked at
void reviseLayout(Node& root);  // puts everything where the view's shape wants it
void turnLayout(Node& root);    // after a turn, or a new size of the parent: what these don't change stays as the game has it by now

// A kind of our own: `make` builds the node, the common keys are applied by the loader.
using Spec = nlohmann::json;
void addKind(std::string_view name, std::function<Ref<Node>(const Spec&)> make);
Color color(std::string_view hex);  // "#rrggbb" or "#rrggbbaa"

}  // namespace stage
