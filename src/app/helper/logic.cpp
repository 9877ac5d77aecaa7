/*
 * Turns bare numbers into what the player pays or reads, and compares protobuf messages. Units and
 * words come from the language table, so one amount can be written differently in each language.
 * Amounts from 10,000 on take the same path through getNum(), whichever of the two writers is
 * called.
 */
#include "app/helper/logic.h"

#include <google/protobuf/util/message_differencer.h>

#include <algorithm>
#include <cstdlib>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/helper/mystring.h"
#include "stage/text.h"

namespace helper::logic {

// Every interval begun costs a point, on top of 2, up to 500. With TIME_CHANGE at 60, 61 seconds
// left make (61 + 59) / 60 + 2 = 4. A timer that is already over still costs 2. The lower bound of
// 1 prevents a division by zero.
int getPrice(int64_t end_time, int64_t server_time) {
  const int64_t seconds_a_point = std::max(1, app.config.game.TIME_CHANGE), most = 500;
  const int64_t left = end_time - server_time;
  return left < 30 ? 2 : int(std::min((left + seconds_a_point - 1) / seconds_a_point + 2, most));
}

constexpr int64_t shortened_from = 10'000;

std::string getNum(int64_t number) {
  // Negative numbers leave here too, so the steps below see only positive ones.
  if (number < shortened_from) return std::to_string(number);
  // Each language counts in its own units: 万 and 亿, or thousands and millions.
  const auto size = [](std::string_view key) { return std::max<int64_t>(1, std::atoll(LANG(key).c_str())); };
  const int64_t large = size("ZONE_YI_SIZE");
  // The large unit starts at a tenth of itself, but not below a million: with a unit of
  // 100,000,000, the number 10,000,000 becomes 0.1 of it.
  const bool is_large = number >= std::max<int64_t>(large / 10, 1'000'000);
  const int64_t unit = is_large ? large : size("ZONE_WAN_SIZE");
  // The last digits don't count, the others are rounded up to a tenth.
  const int64_t step = number < 100'000 ? 10 : number < 1'000'000 ? 100 : number < 10'000'000 ? 1'000 : number < 100'000'000 ? 100'000 : 1'000'000;
  // 123,456 is first cut to 123,400. With a unit of 10,000 that is 123 tenths and a rest, so 124,
  // written 12.4; with a unit of 1,000 it is 1,234 tenths exactly, written 123.4.
  const int64_t tenths = (number / step * step / (unit / 10)) + (number / step * step % (unit / 10) != 0);
  return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "") + LANG(is_large ? "ZONE_YI" : "ZONE_WAN");
}

std::string inShort(int64_t number) { return number < shortened_from ? mystring::grouped(number) : getNum(number); }

std::string getTimeString(int64_t seconds) {
  // Spans are rounded down: 150 stays in seconds, 151 is 2 minutes, 7,199 is 1 hour.
  if (seconds <= 150) return std::to_string(seconds) + LANG("DEVELOP_TIME_S");
  if (seconds < 3600) return std::to_string(seconds / 60) + LANG("DEVELOP_TIME_M");
  return std::to_string(seconds / 3600) + LANG("DEVELOP_TIME_H");
}

std::string formatLastLogin(bool online, int64_t seconds) {
  const auto ago = [](int64_t num, std::string_view unit) { return LANG("FRIEND_OUT_TIME", {{"num", num}, {"unit", LANG(unit)}}); };
  if (online) return LANG("ONLINE");
  // Minutes are rounded up, so one second ago reads as 1; hours and days are rounded down.
  if (seconds < 3600) return ago((seconds + 59) / 60, "MINUTE");
  return seconds < 86400 ? ago(seconds / 3600, "HOUR") : ago(seconds / 86400, "DAY");
}

bool canStringShow(std::string_view text) { return stage::canShow(text); }

bool valueCompare(const google::protobuf::Message& a, const google::protobuf::Message& b) {
  // The differencer expects two messages of one type, so different types are answered before it is
  // asked.
  if (a.GetDescriptor() != b.GetDescriptor()) return false;
  google::protobuf::util::MessageDifferencer differencer;
  differencer.set_scope(google::protobuf::util::MessageDifferencer::PARTIAL);
  return differencer.Compare(a, b);
}

// One direction misses fields that only the other message has set; both together find them.
bool isEqualValue(const google::protobuf::Message& a, const google::protobuf::Message& b) { return valueCompare(a, b) && valueCompare(b, a); }

}  // namespace helper::logic
