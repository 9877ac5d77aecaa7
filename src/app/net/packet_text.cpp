/*
 * Turns packets into text that can be read and edited, and such text back into packets. Each
 * packet is a block that ends at an empty line: the first line gives kind, number, command and
 * body type, and the lines after it hold the body. print frames the bytes itself and finds the
 * body's type through the command table; make reads the blocks and rebuilds length and sums.
 */
#include "app/net/packet_text.h"

#include <fmt/format.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <charconv>
#include <sstream>
#include <stdexcept>

#include "app/config/keys.h"
#include "app/net/command_table.h"
#include "app/net/message.h"
#include "app/net/packet.h"
#include "proto/game_cmd.pb.h"

using google::protobuf::Descriptor;
using google::protobuf::TextFormat;
using message::Message;

namespace packet {
namespace {

std::string hex(std::string_view bytes) {
  std::string digits;
  for (const char byte : bytes) digits += fmt::format("{:02x}", uint8_t(byte));
  return digits;
}

bool readHex(std::string_view digits, std::string& bytes) {
  for (size_t i = 0; i < digits.size(); i += 2) {
    uint8_t byte = 0;
    const char* end = digits.data() + std::min(i + 2, digits.size());
    // Digits go in pairs, so an odd count fails at once. "0a" gives 10, while "1g" fails because
    // from_chars stops before the end. After a failure `bytes` may hold the pairs read so far.
    if (std::from_chars(digits.data() + i, end, byte, 16).ptr != end || digits.size() % 2) return false;
    bytes += char(byte);
  }
  return true;
}

// The first of the types that knows every field of the body.
std::unique_ptr<Message> parse(std::string_view body, const std::vector<const Descriptor*>& types) {
  for (const Descriptor* type : types) {
    auto found = message::create(type->name());
    if (!found || !found->ParseFromArray(body.data(), int(body.size()))) continue;
    const size_t size = found->ByteSizeLong();
    // Protobuf keeps fields it doesn't know and counts them in the size. If the size shrinks here,
    // the body held something this type lacks, and the next type is tried.
    found->DiscardUnknownFields();
    if (found->ByteSizeLong() == size) return found;
  }
  return nullptr;
}

// Its kind, and on the lines after it what it holds.
std::string printBody(std::string_view body, const std::vector<const Descriptor*>& types) {
  if (body.empty()) return " nothing\n";
  const auto found = parse(body, types);
  // No type fits, so the body is given as hexadecimal digits, which make() can read back.
  if (!found) return " bytes\n" + hex(body) + "\n";
  if (found->GetDescriptor()->full_name() == "logic_msg.Login")
    for (const char* secret : {"token", "sign"}) found->GetReflection()->ClearField(found.get(), found->GetDescriptor()->FindFieldByName(secret));
  TextFormat::Printer printer;
  printer.SetUseUtf8StringEscaping(true);
  std::string text;
  printer.PrintToString(*found, &text);
  if (text.empty()) return " nothing\n";
  return " " + found->GetDescriptor()->name() + "\n" + text;
}

std::string commandName(int command) {
  const auto* value = GameCmd_pb::GameCmd_descriptor()->FindValueByNumber(command);
  // A command without a name appears as its number, and make() accepts either form.
  return value ? value->name() : std::to_string(command);
}

struct Complaint final : google::protobuf::io::ErrorCollector {
  void AddError(int line, int, const std::string& message) override {
    // Keeps the first complaint, as later ones often just follow from it. Protobuf counts lines
    // from 0.
    if (text.empty()) {
      text = message;
      at = line;
    }
  }
  std::string text;
  int at = 0;
};

}  // namespace

std::string print(std::string_view bytes, bool requests) {
  const size_t head = requests ? request_head : reply_head;
  std::string text;
  while (bytes.size() >= head) {
    // The third number is the sequence number in a request and the error code in a reply, where 0
    // means an answer and anything else a refusal.
    const int command = number(bytes, 0), length = number(bytes, 4), third = number(bytes, 8);
    // A length that is negative or reaches past the end stops the loop, and the remaining bytes
    // are just counted below.
    if (length < 0 || bytes.size() - head < size_t(length)) break;
    const std::string_view body = bytes.substr(head, size_t(length));
    const CommandRow* row = commandRow(command);
    std::vector<const Descriptor*> types;
    if (requests) {
      text += fmt::format("request {} ", third);
      if (row) types = row->requests;
    } else if (third != 0) {
      text += fmt::format("refusal {} ", third);
      types = {google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName("base.StringMsg")};
    } else {
      text += "answer ";
      if (row && row->answer) types = {row->answer};
    }
    text += commandName(command) + printBody(body, types);
    // Bytes 12 to 15 hold the sum of the body, and 16 to 19 the sum of the 16 bytes before them.
    // Both are worked out anew and compared.
    if (requests &&
        (uint32_t(number(bytes, 12)) != check(keys().body_check, body) || uint32_t(number(bytes, 16)) != check(keys().head_check, bytes.substr(0, 16))))
      text += "# the server refuses it: a sum is wrong\n";
    text += "\n";
    bytes.remove_prefix(head + size_t(length));
  }
  // Starts with '#', so make() skips the line between packets.
  if (!bytes.empty()) text += fmt::format("# {} bytes of the next packet\n", bytes.size());
  return text;
}

std::string make(std::string_view text) {
  std::istringstream lines{std::string(text)};
  std::string bytes, line;
  int at = 0;
  while (std::getline(lines, line)) {
    ++at;
    if (line.empty() || line[0] == '#') continue;
    // Doesn't return: it throws with the line number, so the code after a call can rely on what
    // was checked.
    const auto wrong = [&](int where, const std::string& why) { throw std::runtime_error(fmt::format("line {}: {}", where, why)); };
    std::istringstream words(line);
    std::string kind, name, type;
    int count = 0;  // a request's place, a refusal's code
    words >> kind;
    // An answer has no number, so `count` stays 0 and becomes its error code. "request 5 LOGIN
    // nothing" makes 20 bytes with sequence number 5.
    if (kind != "answer") words >> count;
    if (!(words >> name >> type) || (kind != "answer" && kind != "request" && kind != "refusal")) wrong(at, "not the first line of a packet");

    auto command = message::member("GameCmd_pb", name);
    // A number counts only if from_chars uses up the whole word, so "10000x" is refused.
    if (int number = 0; !command && std::from_chars(name.data(), name.data() + name.size(), number).ptr == name.data() + name.size()) command = number;
    if (!command) wrong(at, "no command " + name);

    // Saved because `at` moves on while the body is read, and messages about the body count from
    // here.
    const int first = at;
    std::string held, body;
    while (std::getline(lines, line) && ++at && !line.empty()) held += line + "\n";
    if (type == "bytes") {
      // Takes off the last line break. One in the middle would fail as a digit, so the hexadecimal
      // must stand on one line.
      if (!held.empty()) held.pop_back();
      if (!readHex(held, body)) wrong(first + 1, "not hexadecimal");
    } else if (type != "nothing") {
      const auto made = message::create(type);
      if (!made) wrong(first, "no message " + type);
      Complaint complaint;
      TextFormat::Parser parser;
      parser.RecordErrorsTo(&complaint);
      if (!parser.ParseFromString(held, made.get())) wrong(first + 1 + complaint.at, complaint.text);
      body = made->SerializeAsString();
    }
    if (kind == "request") {
      bytes += request(*command, count, body);
    } else {
      // The head of a reply in its order on the wire: command, length, error code. Unlike a
      // request it carries no sums.
      for (const int number : {*command, int(body.size()), count}) append(bytes, uint32_t(number));
      bytes += body;
    }
  }
  return bytes;
}

}  // namespace packet
