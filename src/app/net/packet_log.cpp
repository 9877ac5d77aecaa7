/*
 * Puts a packet into one line of text: time, direction, command, error code if there is one, and
 * the body as protobuf text. typeOf picks the message type by direction and error, packetLine
 * parses the body with it, and blank masks the secrets before anything is printed.
 */
#include "app/net/packet_log.h"

#include <fmt/format.h>
#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include <fstream>
#include <memory>
#include <stdexcept>

#include "app/net/command_table.h"
#include "app/net/msg_center.h"
#include "proto/base.pb.h"
#include "stage/loop.h"

namespace {

using google::protobuf::Message;

void blank(Message& message) {
  const auto& at = *message.GetReflection();
  std::vector<const google::protobuf::FieldDescriptor*> fields;
  // Lists only fields that are set, so no masked token appears where there was none.
  at.ListFields(message, &fields);
  for (const auto* field : fields) {
    if (field->name() == "token" || field->name() == "sign") at.SetString(&message, field, "***");
    else if (field->message_type() && !field->is_repeated()) blank(*at.MutableMessage(&message, field));
  }
}

const google::protobuf::Descriptor* typeOf(bool sent, int cmd, int error) {
  // With an error code the body is a StringMsg, whatever the command.
  if (error) return Base_pb::StringMsg::descriptor();
  const auto* row = commandRow(cmd);
  if (!row || !sent) return row ? row->answer : nullptr;
  // Takes the first request type that has fields, as one without fields could show nothing. Null
  // makes packetLine() give the size instead.
  for (const auto* request : row->requests)
    if (request->field_count()) return request;
  return nullptr;
}

}  // namespace

std::string packetLine(bool sent, int cmd, int error, std::string_view body) {
  const auto* row = commandRow(cmd);
  auto line = fmt::format("{:.3f} {} {}", stage::now(), sent ? ">" : "<", row ? std::string(row->name) : std::to_string(cmd));
  if (error) line += fmt::format(" error {}", error);
  if (body.empty()) return line;
  const auto* type = typeOf(sent, cmd, error);
  const std::unique_ptr<Message> message(type ? google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New() : nullptr);
  // A body of unknown type, or one that doesn't parse, shows as its size, for instance "(42
  // bytes)". Its content stays out, since nothing in it could be masked.
  if (!message || !message->ParseFromArray(body.data(), int(body.size()))) return line + fmt::format(" ({} bytes)", body.size());
  blank(*message);
  google::protobuf::TextFormat::Printer printer;
  // Keeps the message on the packet's line, where the printer would otherwise start a new line for
  // each field.
  printer.SetSingleLineMode(true);
  printer.SetUseUtf8StringEscaping(true);
  std::string text;
  printer.PrintToString(*message, &text);
  return line + " " + text;
}

void logPackets(const std::string& file) {
  auto out = std::make_shared<std::ofstream>(file);
  if (!*out) throw std::runtime_error(file + " can't be written");
  MsgCenter::onPacket = [out](bool sent, int cmd, int error, std::string_view body) { *out << packetLine(sent, cmd, error, body) << std::endl; };
}
