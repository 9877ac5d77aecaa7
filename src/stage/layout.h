// Screens as files: a tree of named nodes, readable and writable by hand.
//
//   { "size": [600, 400], "nodes": [
//     { "is": "window", "name": "img_bg", "at": ["50%", "50%"], "size": [560, 360], "title": "Quote" },
//     { "is": "label", "name": "txt_price", "at": [300, 200], "text": "1,200", "font": 30, "color": "#4d2a10" },
//     { "is": "button_go", "name": "btn_ok", "at": [300, 70], "text": "OK", "tall": { "at": [300, 90] } } ] }
//
// `is` names a kind (node, panel, sprite, label, button ...) or a template, a file of the same form in template/.
// A template takes "$title" from whoever uses it, "$title|none" with a value to fall back on, "#ui/bar_${tone|go}" inside a text.
// A label or sprite whose text or picture stays unset is left out.
// A number may be a part of the parent's size: "50%", "100%-20". `tall` holds what is different in a standing view.
// The root stands in the middle of the view unless it says otherwise. README.md beside the layouts lists all keys.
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
