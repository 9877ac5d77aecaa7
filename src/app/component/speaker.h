// Somebody from the waist up, who says something. `"is": "speaker"` in a layout, or "speaker_up".
//
//   say(*window->child("adviser"), LANG("SHOP_TALK"));  // the bubble opens again with each line
#pragma once

#include <string_view>

#include "stage/node.h"

void say(stage::Node& speaker, std::string_view line);  // markup; nothing to say closes the bubble
