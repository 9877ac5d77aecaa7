// Time in the game: a year is twelve days long, a month a day, a day an hour, an hour 150 seconds.
#pragma once

#include <cstdint>

namespace game_time {

inline constexpr int64_t hour = 150, day = 24 * hour, month = 24 * day, year = 12 * month;  // seconds

}
