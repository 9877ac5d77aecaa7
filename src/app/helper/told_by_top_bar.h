#pragma once

#include <cstdint>

#include "app/config/ids.h"

// Coins and points: whoever gets them sees them on the top bar, so that no message needs to say it.
inline bool toldByTopBar(int64_t item) { return item == ITEM_MONEY || item == ITEM_POINT || item == ITEM_PAID_MONEY || item == ITEM_PAID_POINT; }
