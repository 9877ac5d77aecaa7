/*
 * Finds files that ship and settles where the client writes. Both folders are worked out at the
 * first call and kept, so later changes to the environment or the profile don't move them.
 */
#include "app/system/file.h"

#include <cstdlib>
#include <filesystem>

#include "app/app.h"
#include "app/system/profile.h"
#include "stage/files.h"

std::string FULL_PATH(std::string_view name) { return stage::findFile(name).value_or(std::string(name)); }

bool helper::file::isExist(std::string_view path) {
  std::error_code error;
  return std::filesystem::is_regular_file(path, error);
}

std::string helper::file::getWritablePathRoot() {
  static const std::string root = app.profile.getResourcePath().empty() ? writablePath() : app.profile.getResourcePath();
  return root;
}

std::string helper::file::writablePath() {
  static const std::string folder = [] {
    const auto set = [](const char* name) {
      const char* value = std::getenv(name);
      return std::string(value ? value : "");
    };
    std::string path = set("STUDIO_HOME");
    // With neither variable set and HOME at /home/me this gives /home/me/.local/share/studio.
    if (path.empty()) path = (set("XDG_DATA_HOME").empty() ? set("HOME") + "/.local/share" : set("XDG_DATA_HOME")) + "/studio";
    std::error_code error;
    // True only if a folder was made, so one that exists keeps its permissions.
    if (std::filesystem::create_directories(path, error)) std::filesystem::permissions(path, std::filesystem::perms::owner_all, error);
    return path + "/";
  }();
  return folder;
}
