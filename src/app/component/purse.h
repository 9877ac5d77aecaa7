// What the player can pay with, for windows that cover the top bar: `coins` and `gems`, two counters of a layout.
#pragma once

#include "stage/node.h"

void showPurse(stage::Node& purse);  // from now on, whatever changes
