// Somebody from the waist up, who says something. `"is": "speaker"` in a layout, or "speaker_up".
//
//   introduce(*window->child("adviser"), "shopkeeper_half");      // if it isn't the one of the layout; he slides in
//   say(*window->child("adviser"), LANG("SHOP_TALK"));            // the bubble opens again with each line
//   sayInTurn(*window->child("adviser"), {first, second}, 4);     // a line every four seconds, sooner by a tap, round and round
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "stage/node.h"

void introduce(stage::Node& speaker, std::string_view armature);
void say(stage::Node& speaker, std::string_view line);  // markup; nothing to say closes the bubble
void sayInTurn(stage::Node& speaker, std::vector<std::string> lines, float seconds);
