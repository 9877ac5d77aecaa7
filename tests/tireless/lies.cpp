/*
 * Turns true answers into wrong ones at random. tell() keeps the true answer in told_ and may hand
 * out the one before, half of it or a changed one; unasked() makes a message nobody asked for out
 * of what told_ holds, and tellWeb() does the like for JSON. Change works on any protobuf message
 * through reflection and goes down through nested messages to the place it alters. It shares the
 * generator of its Liar, so each draw shifts those that follow.
 */
#include "tireless/lies.h"

#include <google/protobuf/text_format.h>

#include <memory>
#include <nlohmann/json.hpp>

#include "app/net/command_table.h"
#include "stage/loop.h"

using namespace google::protobuf;

namespace {

using Field = FieldDescriptor;
using Values = std::vector<std::string>;

const Values& valuesOf(const Field& field) {
  // The values are in protobuf's text format, so strings carry quotes of their own, and escapes
  // such as \377 are resolved by its parser in value().
  static const Values numbers = {"0", "1", "2", "3", "7", "12", "99", "111", "10001", "22201", "-1", "-2", "2147483647", "-2147483648", "1700000000"},
                      large = {"0", "-1", "7", "2147483648", "9007199254740992", "-9007199254740992"}, fractions = {"0", "-1.5", "1e38", "inf", "-inf", "nan"},
                      texts = {"''",
                               "'<r+30>A<|><w>B'",
                               "'99999999999999999999'",
                               "'1,2;-3,x;;'",
                               "'../../x'",
                               "'\\377\\300'",
                               "'[{'",
                               "'$num %s {} {0}'",
                               "'<img src=#items/1 /><font size=9000>'",
                               "'\\n\\n\\t\\000x'"};
  switch (field.cpp_type()) {
    case Field::CPPTYPE_STRING: return texts;
    case Field::CPPTYPE_INT64: return large;
    case Field::CPPTYPE_FLOAT:
    case Field::CPPTYPE_DOUBLE: return fractions;
    default: return numbers;
  }
}

class Change {
 public:
  explicit Change(std::mt19937& chance) : chance_(chance) {}

  void of(Message& message, int depth = 0) {
    const auto& parts = *message.GetReflection();
    std::vector<const Field*> fields;
    parts.ListFields(message, &fields);
    // ListFields gives only fields that are set. One time in five, or if none is set, the choice
    // is among all fields of the type.
    if (fields.empty() || !upTo(4)) fields = all(message);  // what he left out, too
    if (fields.empty()) return;
    const Field* field = oneOf(fields);
    if (!upTo(7)) return parts.ClearField(&message, field);
    if (field->cpp_type() != Field::CPPTYPE_MESSAGE) return value(message, *field);
    // A type can contain itself, and MutableMessage below makes what is absent, so without a limit
    // the way down might go on long.
    if (depth > 6) return;
    if (!field->is_repeated()) return of(*parts.MutableMessage(&message, field), depth + 1);
    // An empty list first gets a row: upTo() must not be given less than 0, and rows() divides by
    // the number of rows.
    if (!parts.FieldSize(message, field)) parts.AddMessage(&message, field);
    upTo(3) ? of(*parts.MutableRepeatedMessage(&message, field, upTo(parts.FieldSize(message, field) - 1)), depth + 1) : rows(message, *field);
  }

 private:
  // From 0 to most, both included, so !upTo(3) is true one time in four.
  int upTo(int most) { return int(chance_() % unsigned(most + 1)); }
  template <class T>
  const T& oneOf(const std::vector<T>& from) {
    return from[size_t(upTo(int(from.size()) - 1))];
  }
  static std::vector<const Field*> all(const Message& message) {
    std::vector<const Field*> fields;
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) fields.push_back(message.GetDescriptor()->field(i));
    return fields;
  }

  void value(Message& message, const Field& field) {
    std::string text = oneOf(valuesOf(field));
    if (field.cpp_type() == Field::CPPTYPE_STRING && !upTo(3)) text = "'" + endless() + "'";
    const bool whole = field.cpp_type() == Field::CPPTYPE_INT32 || field.cpp_type() == Field::CPPTYPE_INT64;
    if (whole && !upTo(2)) text = near(message, field);
    // A single field is overwritten, a repeated one gets a further value. A text that the type
    // cannot take, such as 2 for a bool, leaves the message as it was.
    TextFormat::Parser().ParseFieldValueFromString(text, &field, &message);
  }

  std::string endless() {
    static const Values parts = {"W", "夜", "<w>", "<|>", "1;", "9", "<", "\\n"};
    const auto& part = oneOf(parts);
    std::string text;
    while (text.size() < 10'000) text += part;
    return text;
  }

  // Just beside the truth, or beside now.
  std::string near(const Message& message, const Field& field) {
    static const std::vector<int64_t> apart = {-1, 1, 2, -60, 60, 86'400, -86'400, 400 * 86'400};
    const auto& parts = *message.GetReflection();
    int64_t from = stage::deviceTime();
    // Reading a repeated field as a single one would be fatal, so those start from the time; the
    // others do so one time in three.
    if (!field.is_repeated() && upTo(2)) from = field.cpp_type() == Field::CPPTYPE_INT32 ? parts.GetInt32(message, &field) : parts.GetInt64(message, &field);
    // Added as unsigned, since the sum may overflow: the greatest int64 plus 1 wraps to the
    // smallest instead of being undefined.
    return std::to_string(int64_t(uint64_t(from) + uint64_t(oneOf(apart))));
  }

  // Too many, too few, in another order.
  void rows(Message& message, const Field& field) {
    const auto& parts = *message.GetReflection();
    const int rows = parts.FieldSize(message, &field);
    switch (upTo(3)) {
      case 0:
        // rows stays the old number, so the copies go round the original rows: with 3 rows, more =
        // 4 copies row 1.
        for (int more = 0; more < 100; ++more) parts.AddMessage(&message, &field)->CopyFrom(parts.GetRepeatedMessage(message, &field, more % rows));
        break;
      case 1: parts.AddMessage(&message, &field)->CopyFrom(parts.GetRepeatedMessage(message, &field, upTo(rows - 1))); break;
      case 2: parts.RemoveLast(&message, &field); break;
      default:
        for (int i = 0; i < rows; ++i) parts.SwapElements(&message, &field, i, upTo(rows - 1));
    }
  }

  std::mt19937& chance_;
};

std::unique_ptr<Message> answerOf(const CommandRow& row) {
  return std::unique_ptr<Message>(MessageFactory::generated_factory()->GetPrototype(row.answer)->New());
}

}  // namespace

std::string Liar::tell(int command, std::string_view body) {
  const auto* row = commandRow(command);
  std::string told(body);
  if (!row || !row->answer) return told;
  // Stored before any lie is made, so told_ holds the truth and unasked() starts from it.
  const std::string before = std::exchange(told_[command], told);
  const bool leads = row->domain == "login" || row->domain == "guide";  // or he never gets any further
  if (!lies(leads ? 10 : 1)) return told;
  if (chance_() % 20 == 0) return before;
  if (chance_() % 20 == 0) return told.substr(0, told.size() / 2);
  const auto message = answerOf(*row);
  if (!message->ParseFromString(told)) return told;
  for (auto changes = 1 + chance_() % 4; changes > 0; --changes) Change(chance_).of(*message);
  // Partial, because a change may have cleared a required field, which the plain call objects to.
  return message->SerializePartialAsString();
}

Liar::Word Liar::unasked() {
  const auto& all = commandTable();
  const CommandRow* row = nullptr;
  while (!row || !row->answer || row->domain == "login") row = &all[chance_() % all.size()];
  const auto message = answerOf(*row);
  message->ParseFromString(told_[row->command]);
  for (auto changes = chance_() % 12; changes > 0; --changes) Change(chance_).of(*message);
  return {row->command, message->SerializePartialAsString()};
}

std::string Liar::tellWeb(std::string_view body) {
  // A body that is no JSON comes back as discarded instead of throwing. That is no object, so the
  // body is returned as it came.
  auto json = nlohmann::json::parse(body, nullptr, false);
  if (!lies(3) || !json.is_object() || json.empty()) return std::string(body);
  if (chance_() % 10 == 0) return std::string(body.substr(0, body.size() / 2));
  static const std::vector<nlohmann::json> values = {nullptr,
                                                     "",
                                                     -1,
                                                     0,
                                                     1e300,
                                                     "99999999999999999999",
                                                     nlohmann::json::array(),
                                                     nlohmann::json::object(),
                                                     {{"a", 1}},
                                                     true,
                                                     std::string(10'000, 'W'),
                                                     "\n<r+30>%s",
                                                     2147483648};
  // flatten() gives one entry per leaf, named by its path: {"a":{"b":1}} gives "/a/b". The path
  // drawn then names the place in the nested json to overwrite.
  const auto flat = json.flatten();
  json[nlohmann::json::json_pointer(std::next(flat.begin(), long(chance_() % flat.size())).key())] = values[chance_() % values.size()];
  return json.dump();
}
