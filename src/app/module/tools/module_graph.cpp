/*
 * Reads the include lines of all sources under a folder and builds a map of modules, with the
 * edges kept in both directions. follow then walks that map either way from one module and reports
 * each edge to the caller. Both rely on the same dotted names, which scan makes from file paths
 * and from include lines alike.
 */
#include "app/module/tools/module_graph.h"

#include <algorithm>
#include <fstream>
#include <set>

#include "app/system/file.h"

namespace fs = std::filesystem;

namespace tools {

namespace {

// The extension goes first, so "sdk/bridge.h" and "sdk/bridge.cpp" both become "sdk.bridge" and
// share one entry.
std::string nameOf(fs::path path) {
  std::string name = path.replace_extension().generic_string();
  std::ranges::replace(name, '/', '.');
  return name;
}

void addOnce(std::vector<std::string>& to, const std::string& name) {
  if (std::ranges::find(to, name) == to.end()) to.push_back(name);
}

}  // namespace

fs::path resources() { return fs::path(FULL_PATH("settings/keys.json")).parent_path().parent_path(); }

Modules scan(const fs::path& folder) {
  Modules modules;
  std::error_code none;
  std::vector<fs::path> files;
  for (const auto& entry : fs::recursive_directory_iterator(folder, none))
    if (entry.path().extension() == ".cpp" || entry.path().extension() == ".h") files.push_back(entry.path());
  // A directory walk has no fixed order. Sorting gives the same order of includes on every run.
  std::ranges::sort(files);
  const auto moduleOf = [&](const fs::path& path) { return "app." + nameOf(fs::relative(path, folder)); };
  // All names go in before any line is read. Otherwise the lookup of an included module below
  // would miss those whose files come later.
  for (const auto& path : files) modules[moduleOf(path)];
  for (const auto& path : files) {
    const std::string name = moduleOf(path);
    std::ifstream file(path);
    constexpr std::string_view include = "#include \"app/";
    for (std::string line; std::getline(file, line);) {
      const auto end = line.find('"', include.size());
      if (!line.starts_with(include) || end == line.npos) continue;
      const std::string other = "app." + nameOf(line.substr(include.size(), end - include.size()));
      if (other == name) continue;  // its own header
      addOnce(modules[name].includes, other);
      if (const auto found = modules.find(other); found != modules.end()) addOnce(found->second.included_by, name);  // else a build makes it
    }
  }
  return modules;
}

void follow(const Modules& modules, const std::string& from, Way way, const Step& step) {
  std::set<std::string> followed;
  const std::function<void(const std::string&, int)> on = [&](const std::string& name, int depth) {
    const auto module = modules.find(name);
    // A module met again is not followed a second time, though the edge to it has already been
    // reported. Depth belongs to the route that came first, which need not be the shortest.
    if (module == modules.end() || !followed.insert(name).second) return;
    for (const auto& other : way == Way::includes ? module->second.includes : module->second.included_by) {
      // Names without an entry of their own are skipped, so step gets only names that the caller
      // can look up in modules.
      if (!modules.contains(other)) continue;
      step(name, other, depth);
      on(other, depth + 1);
    }
  };
  on(from, 0);
}

}  // namespace tools
