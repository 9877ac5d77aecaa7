// How long until a time of the week.
#pragma once

#include <cstdint>

// By the local clock, from `time` on; Sunday is 0. Below 0: that part may be as it is. A time that has passed lies below 0.
int64_t Client_GetNextSeconds(int64_t time, int hour = -1, int minute = -1, int weekday = -1);
