/*
 * Adds up the differences between the wanted and the present weekday, hour and minute, in seconds.
 */
#include "app/comm/next_seconds.h"

#include <ctime>

int64_t Client_GetNextSeconds(int64_t time, int hour, int minute, int weekday) {
  const std::time_t stamp = time;
  const std::tm now = *std::localtime(&stamp);
  const auto to = [](int wanted, int is, int64_t seconds) { return wanted < 0 ? 0 : (wanted - is) * seconds; };
  // At 10:30:20, hour 12 and minute 0 give 7200 - 1800 - 20 = 5380.
  return to(weekday, now.tm_wday, 86400) + to(hour, now.tm_hour, 3600) + to(minute, now.tm_min, 60) - now.tm_sec;
}
