#include "tireless/lies.h"

#include <google/protobuf/text_format.h>

#include <memory>

#include "app/net/command_table.h"

using namespace google::protobuf;

namespace {

using Field = FieldDescriptor;

const std::vector<std::string>& valuesOf(const Field& field) {
  static const std::vector<std::string> numbers = {"0", "1", "3", "12", "99", "10001", "-1", "-2", "2147483647", "-2147483648", "1700000000"},
                                        large = {"0", "-1", "7", "2147483648", "9007199254740992", "-9007199254740992"},
                                        fractions = {"0", "-1.5", "1e38", "inf", "-inf", "nan"},
                                        texts = {"''", "'<r+30>A<|><w>B'", "'99999999999999999999'", "'1,2;-3,x;;'", "'../../x'", "'\\377\\300'", "'[{'"};
  switch (field.cpp_type()) {
    case Field::CPPTYPE_STRING: return texts;
    case Field::CPPTYPE_INT64: return large;
    case Field::CPPTYPE_FLOAT:
    case Field::CPPTYPE_DOUBLE: return fractions;
    default: return numbers;
  }
}

void change(Message& message, std::mt19937& chance) {
  const auto upTo = [&](int most) { return int(chance() % unsigned(most + 1)); };
  const auto& parts = *message.GetReflection();
  std::vector<const Field*> fields;
  parts.ListFields(message, &fields);
  std::erase_if(fields, [](const Field* field) { return field->name().starts_with("account") || field->name() == "sid"; });  // whose he is
  if (fields.empty()) return;
  const Field* field = fields[size_t(upTo(int(fields.size()) - 1))];
  const int rows = field->is_repeated() ? parts.FieldSize(message, field) : 1;
  if (!upTo(5)) return parts.ClearField(&message, field);
  if (field->cpp_type() != Field::CPPTYPE_MESSAGE) {
    const auto& values = valuesOf(*field);
    TextFormat::Parser().ParseFieldValueFromString(values[size_t(upTo(int(values.size()) - 1))], field, &message);
  } else if (!field->is_repeated()) {
    change(*parts.MutableMessage(&message, field), chance);
  } else if (upTo(5)) {
    change(*parts.MutableRepeatedMessage(&message, field, upTo(rows - 1)), chance);
  } else {
    for (int more = 0; more < 100; ++more) parts.AddMessage(&message, field)->CopyFrom(parts.GetRepeatedMessage(message, field, more % rows));
  }
}

}  // namespace

std::string lie(std::mt19937& chance, int command, std::string_view body) {
  const auto* row = commandRow(command);
  const bool honest = !row || !row->answer || row->domain == "login" || row->domain == "guide" || chance() % 4;
  std::string told(body);
  if (honest) return told;
  const std::unique_ptr<Message> message(MessageFactory::generated_factory()->GetPrototype(row->answer)->New());
  if (!message->ParseFromString(told)) return told;
  for (auto changes = 1 + chance() % 4; changes > 0; --changes) change(*message, chance);
  return message->SerializeAsString();
}
