// Damaged, endless and hostile layouts end in a log line, never in a crash.
#include "stage/layout.h"

#include <nlohmann/json.hpp>

#include "stage/files.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  stage::addPath("res");
  stage::onLog = [](std::string_view) {};
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const auto tree = nlohmann::json::parse(data, data + size, nullptr, false);
  if (!tree.is_discarded()) stage::buildLayout(tree);
  return 0;
}
