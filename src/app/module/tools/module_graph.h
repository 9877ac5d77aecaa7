// Which module of the client includes which. A header and its source are one.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace tools {

struct Module {
  std::vector<std::string> includes, included_by;  // each once, in the order met
};
using Modules = std::map<std::string, Module>;      // "app.sdk.bridge"
Modules scan(const std::filesystem::path& folder);  // the client's "app"
std::filesystem::path resources();                  // what ships; the sources lie beside it

// Everything that leads on from a module, each followed once: so circles end.
enum class Way { includes, included_by };
using Step = std::function<void(const std::string& from, const std::string& to, int depth)>;
void follow(const Modules& modules, const std::string& from, Way way, const Step& step);

}  // namespace tools
