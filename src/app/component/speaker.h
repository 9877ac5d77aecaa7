// Somebody from the waist up, who says something. `"is": "speaker"` in a layout, or "speaker_up".
//
//   introduce(*window->child("adviser"), "shopkeeper_half");      // if it isn't the one of the layout; he slides in
//   say(*window->child("adviser"), LANG("SHOP_TALK"));            // the bubble opens again with each line
#pragma once

#include <string_view>

#include "stage/node.h"

void introduce(stage::Node& speaker, std::string_view armature);
void say(stage::Node& speaker, std::string_view line);  // markup; nothing to say closes the bubble
