// Files by name: the first search path that has one wins.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace stage {

void addPath(std::string_view folder, bool first = false);
std::optional<std::string> findFile(std::string_view name);  // the whole path; never leaves the search paths
std::optional<std::string> readFile(std::string_view name);
std::optional<std::string> readWhole(const std::string& path);
std::vector<std::string> listFiles(std::string_view folder, std::string_view ending);      // names for readFile, in order, each once
bool writeWhole(const std::string& path, std::string_view content, unsigned mode = 0644);  // the old content or the new, also after a kill

}  // namespace stage
