// A store file may hold anything. What was read once, and a new value, are read again without a complaint.
#include "stage/store.h"

#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "stage/loop.h"

namespace {
bool complained = false;
}

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  stage::onLog = [](std::string_view) { complained = true; };
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static const std::string file = (std::filesystem::exists("/dev/shm") ? "/dev/shm/fuzz_store" : "/tmp/fuzz_store") + std::to_string(::getpid());
  std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(data), std::streamsize(size));
  stage::Store(file).set("key", "value");
  complained = false;
  if (stage::Store(file).text("key") != "value" || complained) std::abort();
  for (const char* end : {"", "~", ".damaged"}) std::filesystem::remove(file + end);
  return 0;
}
