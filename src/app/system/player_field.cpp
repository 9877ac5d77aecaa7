/*
 * Reads one value out of a protobuf message by a dotted path of field names and gives it as text.
 * playerField does so on the player's record, and playerNumber makes an integer of the result.
 */
#include "app/system/player_field.h"

#include <fmt/format.h>
#include <google/protobuf/message.h>

#include <cstdlib>

#include "app/system/upward.h"

// For "a.b" the loop steps into message a, then reads b. An unknown name, a repeated field, a path
// that ends on a message or goes on behind a plain value, and a null record all give "".
std::string fieldOf(const google::protobuf::Message* record, std::string_view path) {
  using Field = google::protobuf::FieldDescriptor;
  while (record) {
    const auto dot = path.find('.');
    const Field* field = record->GetDescriptor()->FindFieldByName(std::string(path.substr(0, dot)));
    if (!field || field->is_repeated()) return "";
    const auto& read = *record->GetReflection();
    if (field->cpp_type() == Field::CPPTYPE_MESSAGE) {
      if (dot == path.npos) return "";
      record = &read.GetMessage(*record, field);
      path.remove_prefix(dot + 1);
      continue;
    }
    if (dot != path.npos) return "";
    switch (field->cpp_type()) {
      case Field::CPPTYPE_INT32: return std::to_string(read.GetInt32(*record, field));
      case Field::CPPTYPE_INT64: return std::to_string(read.GetInt64(*record, field));
      case Field::CPPTYPE_UINT32: return std::to_string(read.GetUInt32(*record, field));
      case Field::CPPTYPE_UINT64: return std::to_string(read.GetUInt64(*record, field));
      // At most 14 significant digits and no trailing zeros: 2.0 reads as "2".
      case Field::CPPTYPE_FLOAT: return fmt::format("{:.14g}", read.GetFloat(*record, field));
      case Field::CPPTYPE_DOUBLE: return fmt::format("{:.14g}", read.GetDouble(*record, field));
      case Field::CPPTYPE_BOOL: return read.GetBool(*record, field) ? "true" : "false";
      case Field::CPPTYPE_ENUM: return std::to_string(read.GetEnumValue(*record, field));
      // Only strings and bytes are left here.
      default: return read.GetString(*record, field);
    }
  }
  return "";
}

std::string playerField(std::string_view path) { return fieldOf(upward::playerInfo(), path); }
// Text that doesn't begin with a number gives 0, be it "" for a missing field or "true"; "2.9"
// gives 2.
int64_t playerNumber(std::string_view path) { return std::atoll(playerField(path).c_str()); }
