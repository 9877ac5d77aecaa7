// Five stars, of which some are won. `"is": "stars"` in a layout.
//
//   showStars(*card->child<Bar>("stars"), who.star());
//   winStars(*window->child<Bar>("stars"), 2, 3);      // the third one drops into its place
#pragma once

#include "stage/bars.h"

void showStars(stage::Bar& row, float count);
void winStars(stage::Bar& row, int before, int now);  // one after another, 0.3 s apart
