// The row of cards in the layout "staff/StaffList".
#pragma once

#include "stage/list.h"

void placeStaffCards(stage::Node& window, size_t count);  // few of them stand in the middle
void showStaffArrows(stage::Node& window);                // on each side where there is more
