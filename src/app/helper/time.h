// Seconds as texts: what is left, what has passed, and dates. Countdowns are rich text that opens with a colour.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace helper::time {

struct Countdown {
  bool words = false;  // 2时5分 instead of 02:05:00
  std::string_view color = "o";
  bool hours = false;  // 00:02:05 instead of 02:05
  bool brief = false;  // 2h5m
};
std::string intToCountDown(int64_t seconds, Countdown how = {});
std::string intToCountDown2(int64_t seconds, Countdown how = {});  // the clock without its seconds
std::string intToCountDownNew(int64_t seconds);                    // 100:00:00, in plain text
std::string transformTime(int64_t seconds);                        // 5分前

// In the player's own time zone.
std::string intToDate(int64_t stamp);     // 2018-4-1
std::string intToDateDot(int64_t stamp);  // 2018.04.01
std::string intToSec(int64_t stamp);      // 2018-4-1-9小时

}  // namespace helper::time
