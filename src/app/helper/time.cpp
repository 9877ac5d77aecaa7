/*
 * Turns seconds into texts: countdowns, how long ago something was, and calendar dates. Two of the
 * countdowns share one function, which splits the seconds into parts and picks one of three forms;
 * the dates share a conversion to local time. Negative spans count as 0, and nothing is kept
 * between calls.
 */
#include "app/helper/time.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>

#include "app/config/lang.h"

namespace helper::time {
namespace {

// 90061 seconds become 1 day, 1 hour, 1 minute and 1 second. In the initialisers s is the
// argument, not the member.
struct Parts {
  explicit Parts(int64_t s) : d(s / 86400), h(s / 3600 % 24), m(s / 60 % 60), s(s % 60) {}
  int64_t d, h, m, s;
};

std::string countDown(int64_t seconds, const Countdown& how, bool with_seconds) {
  const Parts t(std::max<int64_t>(0, seconds));
  const std::string color = fmt::format("<{}>", how.color);
  // Asked first, so brief wins when words is set as well.
  if (how.brief) {
    if (t.h) return fmt::format("{}{}h{}m", color, t.h, t.m);
    return t.m ? fmt::format("{}{}m{}s", color, t.m, t.s) : fmt::format("{}{}s", color, t.s);
  }
  if (how.words) {
    std::string text = t.d ? std::to_string(t.d) + color + LANG("TIME_DAY") : color;
    // Parts that are 0 are left out, and small ones give way to large ones: 7505 seconds are 2
    // hours and 5 minutes, without the last 5 seconds.
    if (t.h) text += std::to_string(t.h) + LANG("TIME_HOUR");
    if (t.m && !t.d) text += std::to_string(t.m) + LANG("TIME_MIN");
    if (t.s && !t.h) text += std::to_string(t.s) + LANG("TIME_SCE");
    return text;
  }
  std::string text = color;
  if (t.d) text += std::to_string(t.d) + LANG("FRIEND_DAY");
  // After days the hours are written even when they are 0, or the minutes would be read as hours.
  if (t.d || t.h || how.hours) text += fmt::format("{:02}:", t.h);
  text += fmt::format("{:02}", t.m);
  return with_seconds ? text + fmt::format(":{:02}", t.s) : text;
}

std::tm local(int64_t stamp) {
  const std::time_t seconds = stamp;
  std::tm date{};
  localtime_r(&seconds, &date);
  return date;
}

}  // namespace

std::string intToCountDown(int64_t seconds, Countdown how) { return countDown(seconds, how, true); }
std::string intToCountDown2(int64_t seconds, Countdown how) { return countDown(seconds, how, false); }

std::string intToCountDownNew(int64_t seconds) {
  const int64_t s = std::max<int64_t>(0, seconds);
  return fmt::format("{:02}:{:02}:{:02}", s / 3600, s / 60 % 60, s % 60);
}

// Each unit is rounded down: 5400 seconds are 1 hour, 13 days are 1 week. From 30 days on there is
// one text without a number.
std::string transformTime(int64_t seconds) {
  const int64_t s = std::max<int64_t>(0, seconds);
  const auto ago = [](int64_t count, std::string_view unit) { return std::to_string(count) + LANG(unit) + LANG("TIME_BEFOR"); };
  if (s < 60) return ago(s, "TIME_SCE");
  if (s < 3600) return ago(s / 60, "TIME_MIN");
  if (s < 86400) return ago(s / 3600, "TIME_HOUR");
  if (s < 7 * 86400) return ago(s / 86400, "TIME_DAY");
  if (s < 30 * 86400) return ago(s / (7 * 86400), "TIME_WEEK");
  return LANG("TIME_MOUTH_BEFOR");
}

std::string intToDate(int64_t stamp) {
  const std::tm date = local(stamp);
  // tm counts years from 1900 and months from 0.
  return fmt::format("{}-{}-{}", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday);
}

std::string intToDateDot(int64_t stamp) {
  const std::tm date = local(stamp);
  return fmt::format("{:04}.{:02}.{:02}", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday);
}

std::string intToSec(int64_t stamp) { return fmt::format("{}-{}{}", intToDate(stamp), local(stamp).tm_hour, LANG("HOUR")); }

}  // namespace helper::time
