// What a button means: "go" the next step, "price" costs something, "calm" anything else, "warn" destroys, "off" not now.
//
//   setTone(*button, done ? "go" : "calm");
#pragma once

#include <string_view>

#include "stage/kinds.h"

void setTone(stage::Button& button, std::string_view tone);  // its picture, and the rims of its letters
