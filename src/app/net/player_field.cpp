/*
 * Reads a field of a protobuf record by its path and hands it on as text, or as a whole number
 * read from that text.
 */
#include "app/net/player_field.h"

#include <fmt/format.h>

#include <cstdlib>

#include "app/net/message.h"
#include "app/system/log.h"
#include "app/system/upward.h"

std::string fieldOf(const google::protobuf::Message* record, std::string_view path) {
  if (!record) return "";
  const auto value = message::read(*record, path);
  if (std::holds_alternative<std::monostate>(value)) printft("{} has no field {}", record->GetDescriptor()->name(), path);
  if (const auto* text = std::get_if<std::string>(&value)) return *text;
  if (const auto* whole = std::get_if<int64_t>(&value)) return std::to_string(*whole);
  // Fourteen significant digits hide the rounding of binary fractions: 0.1 + 0.2 gives 0.3, and
  // 5.0 gives 5.
  if (const auto* real = std::get_if<double>(&value)) return fmt::format("{:.14g}", *real);
  return "";
}

std::string playerField(std::string_view path) { return fieldOf(upward::playerInfo(), path); }
// atoll stops at the first character that is no digit, so "12.9" gives 12 and "" gives 0.
int64_t playerNumber(std::string_view path) { return std::atoll(playerField(path).c_str()); }
