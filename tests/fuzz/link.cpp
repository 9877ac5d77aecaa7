// Whatever a server sends, in whatever pieces, ends in a log line at worst, and the next link works.
#include <cstdlib>

#include "app/net/command_table.h"
#include "app/net/commands/login.h"
#include "app/net/msg_center.h"
#include "app/net/packet.h"
#include "stage/files.h"
#include "stage/loop.h"

namespace {
MsgCenter* net;
int heard = 0;
}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  stage::addPath("res");
  stage::onLog = [](std::string_view) {};
  net = new MsgCenter;
  for (const auto& row : commandTable()) {
    if (!row.answer) continue;
    const auto* kind = google::protobuf::MessageFactory::generated_factory()->GetPrototype(row.answer);
    net->addListen(row.command, net, [kind](int, std::string_view body, int error) {
      ++heard;
      const std::unique_ptr<google::protobuf::Message> answer(kind->New());
      readAnswer(*answer, body, error);
    });
  }
  return 0;
}

// The first byte is the length of the pieces. The next packets get true heads, so that some come through.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < 2) return 0;
  const size_t piece = data[0] + 1u;
  const std::string_view rest(reinterpret_cast<const char*>(data) + 1, size - 1);
  std::string stream;
  if (data[0] % 2) {
    packet::append(stream, uint32_t(commandTable()[uint8_t(rest[0]) % commandTable().size()].command));
    packet::append(stream, uint32_t(rest.size() / 2));
    packet::append(stream, uint32_t(rest.back() == 'e'));
  }
  stream += rest;
  for (size_t at = 0; at < stream.size(); at += piece) net->onData(std::string_view(stream).substr(at, piece));

  net->connect("127.0.0.1", 1);  // a new link knows nothing of the old one's bytes
  heard = 0;
  std::string good;
  for (const int number : {int(GET_SERVER_TIME), 0, 0}) packet::append(good, uint32_t(number));
  net->onData(good);
  if (heard != 1) std::abort();
  return 0;
}
