// What the programs understand before they start.
#pragma once

#include <malloc.h>
#include <unistd.h>

#include <charconv>
#include <filesystem>
#include <stdexcept>
#include <string>

#include "app/app.h"
#include "app/config/config.h"
#include "app/helper/http.h"
#include "app/sdk/platform.h"
#include "app/sdk/sdk.h"
#include "stage/files.h"

inline constexpr const char* common_options =
    "  --lang en         the texts in another language\n"
    "  --service URL     the web service to log in at\n"
    "  --set NAME=VALUE  another value for a setting (src/app/config/game.h), for this run\n"
    "  --platform NAME   plays android or ios, and logs what the phone would be asked\n"
    "  --channel NAME    with the SDK of this distribution channel: _qob_androidsdk, relay_sdk ...\n";

// What ships lies above the program, wherever that is started from.
inline std::string shipped() {
  for (auto folder = std::filesystem::canonical("/proc/self/exe").parent_path(); folder.has_relative_path(); folder = folder.parent_path())
    if (std::filesystem::exists(folder / "res/settings")) return folder.string();
  throw std::runtime_error("no folder above this program holds res/settings");
}

inline void prepare(char** argv) {
#ifdef __GLIBC__
  // Pictures pass through large buffers: in large pages, which the C library hears of only as it starts, that is twice as fast.
  if (!std::getenv("GLIBC_TUNABLES")) {
    setenv("GLIBC_TUNABLES", "glibc.malloc.hugetlb=1", 1);
    execv("/proc/self/exe", argv);
  }
  mallopt(M_MMAP_THRESHOLD, 1 << 20);  // and the system gets them back at once
#endif
  stage::addPath(shipped() + "/res");
  const std::string art = shipped() + "/build/art";
  if (!std::filesystem::exists(art + "/figures.json")) throw std::runtime_error("no pictures in " + art + ": ./run --build draws them");
  stage::addPath(art);
  ClientApp::create();
}

// The word behind the option at `at`, which moves on to it.
inline std::string valueOf(int argc, char** argv, int& at) {
  if (at + 1 >= argc) throw std::invalid_argument(std::string(argv[at]) + " needs a value");
  return argv[++at];
}
inline double numberOf(int argc, char** argv, int& at, double most = 1e9) {
  const std::string name = argv[at], value = valueOf(argc, argv, at);
  double number = 0;
  const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
  if (error != std::errc{} || end != value.data() + value.size() || !(number >= 0 && number <= most))
    throw std::invalid_argument(name + " takes a number up to " + std::to_string(int64_t(most)) + ", not " + value);
  return number;
}
[[noreturn]] inline void unknownOption(const std::string& name) { throw std::invalid_argument("there is no option " + name + ": --help lists them"); }

template <class All>
void needs(const std::string& name, const char* kind, const All& all) {
  if (all.contains(name)) return;
  std::string there;
  for (const auto& [one, what] : all) there += " " + one;
  throw std::invalid_argument("there is no " + std::string(kind) + " " + name + "; there are" + there);
}

// Takes the option at `at` if it is one of these, and moves on to its last word.
inline bool commonOption(int argc, char** argv, int& at) {
  const std::string name = argv[at];
  if (name != "--lang" && name != "--service" && name != "--set" && name != "--platform" && name != "--channel") return false;
  const std::string value = valueOf(argc, argv, at);
  const auto equals = value.find('=');
  if (name == "--platform" && value != "android" && value != "ios") throw std::invalid_argument("--platform plays android or ios, not " + value);
  if (name == "--channel") needs(value, "channel", sdkAdapters());
  if (name == "--platform")
    helper::platform::play(value, willingPhone());
  else if (name == "--channel")
    helper::platform::setSdkFile(value);
  else if (name == "--lang")
    app.config.game.USE_LANG = value;
  else if (name == "--service")
    helper::http::setAddresses({value});
  else if (equals == value.npos || !app.config.game.set(value.substr(0, equals), value.substr(equals + 1)))
    throw std::invalid_argument("there is no such setting, or it takes another kind of value: " + value);
  return true;
}
