#pragma once

#include <cstdint>

// Coins and points: whoever gets them sees them on the top bar, so that no message needs to say it.
inline bool toldByTopBar(int64_t item) { return item == 1 || item == 2 || item == 4 || item == 5; }
