// The device turns, or the window gets another shape: everything that is open lies itself out anew.
#pragma once

void watchTurns();  // from now on
bool turnPhone();   // the one that the desktop plays; false if it plays none
