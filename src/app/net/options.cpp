/*
 * Handles the two command-line options that concern the link: one reads the settings file, the
 * other hooks a writer into MsgCenter::onPacket.
 */
#include "app/net/options.h"

#include <fmt/format.h>

#include <fstream>
#include <memory>
#include <stdexcept>
#include <string_view>

#include "app/config/keys.h"
#include "app/net/msg_center.h"
#include "app/net/packet_text.h"
#include "stage/loop.h"

namespace {
void logPackets(const std::string& file) {
  // Shared because std::function needs a callable that can be copied, and a stream can't be. The
  // hook keeps the file open.
  auto out = std::make_shared<std::ofstream>(file);
  if (!*out) throw std::runtime_error(file + " can't be written");
  MsgCenter::onPacket = [out](bool sent, std::string_view bytes) {
    *out << fmt::format("# at {:.3f} s\n", stage::now()) << packet::print(bytes, sent) << std::flush;
  };
}
}  // namespace

bool linkOption(int argc, char** argv, int& i) {
  const std::string_view name = argv[i];
  if (name != "--settings" && name != "--log-packets") return false;
  // Leaves `i` on the value, so the caller's own step moves on to the next option.
  if (++i >= argc) throw std::invalid_argument(std::string(name) + " needs a value");
  (name == "--settings" ? readKeys : logPackets)(argv[i]);
  return true;
}
