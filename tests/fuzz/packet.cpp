// A damaged capture prints as what it is, and what was printed makes the same packets again.
#include "app/net/packet.h"

#include <google/protobuf/stubs/logging.h>

#include <stdexcept>

#include "app/net/command_table.h"
#include "app/net/packet_text.h"
#include "stage/files.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  google::protobuf::SetLogHandler(nullptr);
  stage::addPath("res");
  return 0;
}

static void readBack(std::string_view bytes, bool requests) {
  const std::string text = packet::print(bytes, requests);
  const bool whole = !text.starts_with("# ") && text.find("\n# ") == text.npos;
  if (whole && packet::print(packet::make(text), requests) != text) abort();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view bytes(reinterpret_cast<const char*>(data), size);
  readBack(bytes, true);
  readBack(bytes, false);
  if (size > 2) {  // a good head, for a body that is anything
    const int command = commandTable()[size_t(data[0] << 8 | data[1]) % commandTable().size()].command;
    const std::string_view body = bytes.substr(2);
    readBack(packet::request(command, 1, body), true);
    std::string reply;
    for (const int number : {command, int(body.size()), 0}) packet::append(reply, uint32_t(number));
    readBack(reply.append(body), false);
  }
  try {
    packet::make(bytes);
  } catch (const std::runtime_error&) {
  }
  return 0;
}
