/*
 * Works on protobuf messages through descriptors and reflection, so that callers need no type at
 * compile time. Names are looked up in the generated pool, with a module's name first turned into
 * its package where the two differ. Merging goes in two steps: makeRoom empties what is about to
 * be replaced, then protobuf's own merge fills it.
 */
#include "app/net/message.h"

#include <array>
#include <utility>
#include <vector>

using google::protobuf::Descriptor;
using google::protobuf::DescriptorPool;
using google::protobuf::EnumValueDescriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::FileDescriptor;
using google::protobuf::MessageFactory;
using google::protobuf::Reflection;

namespace message {
namespace {

// In the order in which a bare name is looked for.
constexpr std::array<std::pair<std::string_view, std::string_view>, 4> modules = {
    {{"Base_pb", "base"}, {"LogicMsg_pb", "logic_msg"}, {"ConfigMsg_pb", "config_msg"}, {"ClientMsg_pb", "client_msg"}}};

// A name that isn't in the table is taken for the package itself, so "LogicMsg_pb" and "logic_msg"
// lead to the same place.
std::string_view packageOf(std::string_view module) {
  for (const auto& [name, package] : modules)
    if (module == name) return package;
  return module;
}

const std::vector<const FileDescriptor*>& files() {
  static const std::vector<const FileDescriptor*> all = [] {
    std::vector<const FileDescriptor*> found;
    for (const char* name : {
#include "app/net/commands/files.inc"
         })
      found.push_back(DescriptorPool::generated_pool()->FindFileByName(name));
    return found;
  }();
  return all;
}

std::string fullName(std::string_view package, std::string_view name) { return std::string(package).append(".").append(name); }

// A message of nothing but lists stands for them: it replaces even when it brings none.
bool isList(const Descriptor& type) {
  // A type without fields passes too, and so counts as a list.
  for (int i = 0; i < type.field_count(); ++i)
    if (!type.field(i)->is_repeated()) return false;
  return true;
}

// Protobuf's own merge appends lists, so those that come anew are emptied first.
void makeRoom(Message& stored, const Message& come) {
  const Reflection& reflection = *come.GetReflection();
  std::vector<const FieldDescriptor*> fields;
  // ListFields gives only what is set, and no empty lists; what has not come is therefore left
  // alone in stored.
  reflection.ListFields(come, &fields);
  for (const FieldDescriptor* field : fields) {
    if (field->is_repeated() || (field->message_type() && isList(*field->message_type()))) {
      // With [1, 2] stored and [3] come, the merge would make [1, 2, 3]; emptied first, it makes
      // [3].
      reflection.ClearField(&stored, field);
    } else if (field->message_type() && reflection.HasField(stored, field)) {
      // Goes deeper only if both sides have the message; where stored has none, there is nothing
      // to empty.
      makeRoom(*reflection.MutableMessage(&stored, field), reflection.GetMessage(come, field));
    }
  }
}

}  // namespace

void mergeSame(Message& stored, const Message& come) {
  // Without this, emptying stored would empty what has come as well.
  if (&stored == &come) return;
  // An empty list is not among the set fields, so makeRoom would miss it and the old entries would
  // stay.
  if (isList(*come.GetDescriptor())) stored.Clear();
  makeRoom(stored, come);
  stored.MergeFrom(come);
  stored.DiscardUnknownFields();  // a newer server's fields would pile up with every change
}

// The packages are tried in the order of modules, and the first that has the name wins. The caller
// owns the new message.
std::unique_ptr<Message> create(std::string_view name) {
  for (const auto& [module, package] : modules)
    if (const Descriptor* type = DescriptorPool::generated_pool()->FindMessageTypeByName(fullName(package, name)))
      return std::unique_ptr<Message>(MessageFactory::generated_factory()->GetPrototype(type)->New());
  return nullptr;
}

std::optional<int> member(std::string_view module, std::string_view name) {
  files();  // protobuf finds a constant only in files that it has read
  // Protobuf puts an enum's constants beside the enum, not inside it, so the package and the
  // constant's name are enough.
  const EnumValueDescriptor* value = DescriptorPool::generated_pool()->FindEnumValueByName(fullName(packageOf(module), name));
  return value ? std::optional(value->number()) : std::nullopt;
}

std::vector<std::string> names(std::string_view module) {
  std::vector<std::string> found;
  for (const FileDescriptor* file : files()) {
    if (file->package() != packageOf(module)) continue;
    // Only the top level is taken, file by file: messages first, then the constants of the enums.
    // Nested types are left out.
    for (int i = 0; i < file->message_type_count(); ++i) found.push_back(file->message_type(i)->name());
    for (int i = 0; i < file->enum_type_count(); ++i)
      for (int n = 0; n < file->enum_type(i)->value_count(); ++n) found.push_back(file->enum_type(i)->value(n)->name());
  }
  return found;
}

// Takes one name off the path at a time: "attrs.attr1" reads the message attrs, then attr1 in it.
// A path that goes on after a plain field gives nothing.
Value read(const Message& from, std::string_view path) {
  const size_t dot = path.find('.');
  const FieldDescriptor* field = from.GetDescriptor()->FindFieldByName(std::string(path.substr(0, dot)));
  if (!field || field->is_repeated()) return {};
  const Reflection& reflection = *from.GetReflection();
  if (dot != path.npos) return field->message_type() ? read(reflection.GetMessage(from, field), path.substr(dot + 1)) : Value();
  switch (field->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32: return int64_t(reflection.GetInt32(from, field));
    case FieldDescriptor::CPPTYPE_INT64: return int64_t(reflection.GetInt64(from, field));
    case FieldDescriptor::CPPTYPE_BOOL: return int64_t(reflection.GetBool(from, field));
    case FieldDescriptor::CPPTYPE_FLOAT: return double(reflection.GetFloat(from, field));
    case FieldDescriptor::CPPTYPE_DOUBLE: return reflection.GetDouble(from, field);
    case FieldDescriptor::CPPTYPE_STRING: return reflection.GetString(from, field);
    // Points into from, and so must not be used after from is changed or gone.
    case FieldDescriptor::CPPTYPE_MESSAGE: return &reflection.GetMessage(from, field);
    // Enum and unsigned fields end here, as nothing.
    default: return {};
  }
}

}  // namespace message
