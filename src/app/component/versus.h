// Two who compete, and one bar between them. `"is": "versus"` in a layout.
//
//   showVersus(*window->child("versus"), mine, theirs);      // the numbers run and the bar moves, whenever they change
#pragma once

#include <cstdint>

#include "stage/node.h"

void showVersus(stage::Node& versus, int64_t left, int64_t right, float seconds = 0.5f);
