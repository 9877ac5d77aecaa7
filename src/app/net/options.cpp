#include "app/net/options.h"

#include <string_view>

#include "app/config/keys.h"
#include "app/net/packet_log.h"

bool linkOption(int argc, char** argv, int& i) {
  const std::string_view name = argv[i];
  if (i + 1 >= argc) return false;
  if (name == "--service") setWeb(argv[i + 1]);
  else if (name == "--settings") readKeys(argv[i + 1]);
  else if (name == "--log-packets") logPackets(argv[i + 1]);
  else return false;
  ++i;
  return true;
}
