// The row of cards in the layout "staff/StaffList", with an arrow on each side where there is more.
#pragma once

#include "stage/node.h"

void openStaffCards(stage::Node& window);                 // once
void placeStaffCards(stage::Node& window, size_t count);  // few of them stand in the middle of a small window
