/*
 * Finds files by trying a relative name in each search path in turn, and reads or lists what is
 * there; readFile() is findFile() followed by readWhole(). Writing takes a whole path instead and
 * goes through a draft beside the target. Failures come back as an empty optional or false.
 */
#include "stage/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <set>

#include "stage/loop.h"

namespace stage {

namespace fs = std::filesystem;

namespace {
std::vector<std::string> paths;
}

void addPath(std::string_view folder, bool first) { paths.emplace(first ? paths.begin() : paths.end(), folder); }

std::optional<std::string> findFile(std::string_view name) {
  const fs::path relative(name);
  // Joined to a search path, an absolute name would replace it. Below, `..` is refused only as a
  // whole part: `a..b` passes.
  if (name.empty() || relative.is_absolute()) return {};
  for (const auto& part : relative)
    if (part == "..") return {};
  for (const auto& path : paths) {
    const fs::path whole = fs::path(path) / relative;
    std::error_code error;
    if (fs::is_regular_file(whole, error)) return whole.string();
  }
  return {};
}

std::optional<std::string> readFile(std::string_view name) {
  const auto path = findFile(name);
  return path ? readWhole(*path) : std::nullopt;
}

std::optional<std::string> readWhole(const std::string& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return {};
  std::string content(size_t(file.tellg()), 0);
  file.seekg(0).read(content.data(), std::streamsize(content.size()));
  return content;
}

std::vector<std::string> listFiles(std::string_view folder, std::string_view ending) {
  // Sorts the names and drops repeats from several paths. A path without this folder just adds
  // nothing.
  std::set<std::string> names;
  for (const auto& path : paths) {
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(fs::path(path) / folder, error))
      if (entry.is_regular_file(error) && entry.path().filename().string().ends_with(ending))
        names.insert((fs::path(folder) / entry.path().filename()).string());
  }
  return {names.begin(), names.end()};
}

bool writeWhole(const std::string& path, std::string_view content, unsigned mode) {
  const std::string draft = path + "~";
  const int file = ::open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
  bool good = file >= 0;
  // One write may take only some of the bytes, so it goes on from there. Empty content skips the
  // loop and still makes a file.
  for (size_t done = 0; good && done < content.size();) {
    const ssize_t wrote = ::write(file, content.data() + done, content.size() - done);
    good = wrote > 0;
    if (good) done += size_t(wrote);
  }
  // The draft must be on the disk before it takes the name, or a crash could leave the name with
  // half the content.
  good = good && ::fsync(file) == 0;
  if (file >= 0) ::close(file);
  good = good && ::rename(draft.c_str(), path.c_str()) == 0;
  const int error = errno;
  // Each path is logged once, until a write to it succeeds again.
  static std::set<std::string> told;  // a full disk stays full for a while
  if (good)
    told.erase(path);
  else if (told.insert(path).second)
    log("can't write " + path + ": " + std::strerror(error));
  return good;
}

}  // namespace stage
