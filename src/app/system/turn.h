// The device turns, or the window gets another shape: everything that is open lies itself out anew.
#pragma once

void watchTurns();                               // from now on
void turn(bool standing);                        // swaps the sides of the frame, if need be
