#include "app/system/package.h"

#include <archive.h>
#include <archive_entry.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>
#include <string_view>
#include <vector>

#include "app/app.h"
#include "app/comm/md5.h"
#include "app/config/config.h"
#include "app/config/keys.h"
#include "app/system/file.h"
#include "app/system/log.h"
#include "app/system/profile.h"
#include "stage/aside.h"
#include "stage/files.h"
#include "stage/web.h"

namespace fs = std::filesystem;
using package::Result;

namespace {

constexpr int64_t most = int64_t(2) << 30;  // bytes of a package, packed or not
constexpr int64_t least = 64 << 10;         // what each file counts for: a disk runs out of names, too

std::string home() { return helper::file::writablePath() + "resources/"; }
std::string listFile() { return home() + "installed.json"; }
std::string startsFile() { return home() + "starts"; }  // a dot for each one since the login was last reached

// Counts this one, too. A player may have closed the game once before the login came.
bool startsInVain() {
  constexpr uintmax_t most_starts = 2;
  std::error_code none;
  const auto starts = fs::file_size(startsFile(), none);
  std::ofstream(startsFile(), std::ios::app) << '.';
  return !none && starts >= most_starts;
}

struct Installed {
  int version_app = 0;
  std::vector<std::string> packages;  // by digest, the newest last
};
Installed installed() {
  std::ifstream in(listFile());
  const auto json = nlohmann::json::parse(in, nullptr, false);
  try {
    return {json.at("version_app"), json.at("packages")};
  } catch (const nlohmann::json::exception&) {
    return {};
  }
}

bool isDigest(std::string_view text) {
  return text.size() == 32 && std::ranges::all_of(text, [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f'); });
}

// ---- The archive ----

using Archive = std::unique_ptr<archive, decltype(&archive_read_free)>;

// Where a file of the archive goes; empty if it would leave the folder.
fs::path placeOf(archive_entry* entry, const std::string& folder) {
  const char* text = archive_entry_pathname_utf8(entry);
  if (!text) text = archive_entry_pathname(entry);  // some tools don't say what letters they use
  const fs::path name = text ? text : "";
  const bool leaves = name.is_absolute() || std::ranges::any_of(name, [](const fs::path& part) { return part == ".."; });
  return leaves || name.empty() ? fs::path() : (folder / name).lexically_normal();
}

// What it holds may be more than it says, so `room` shrinks with each byte.
Result writeFrom(archive* from, const fs::path& path, int64_t& room) {
  std::error_code failure;
  fs::create_directories(path.parent_path(), failure);
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0644);
  if (file < 0) return errno == ENOSPC || failure == std::errc::no_space_on_device ? Result::full : Result::broken;
  auto result = Result::good;
  std::vector<char> bytes(1 << 16);
  while (result == Result::good) {
    const auto part = archive_read_data(from, bytes.data(), bytes.size());
    if (part == 0) break;
    if (part < 0 || (room -= part) < 0)
      result = Result::broken;
    else if (::write(file, bytes.data(), size_t(part)) != part)
      result = Result::full;
  }
  if (result == Result::good && ::fsync(file) != 0) result = Result::full;
  ::close(file);
  return result;
}

// ---- In place ----

void removeAllBut(const std::vector<std::string>& names) {
  std::error_code failure;
  for (const auto& left : fs::directory_iterator(home(), failure))
    if (std::ranges::find(names, left.path().filename().string()) == names.end()) fs::remove_all(left, failure);
}

Result putInPlace(const package::Source& source, const std::string& archive, int version_app) {
  const std::string folder = home() + source.md5, draft = folder + "~";
  std::error_code failure;
  if (!fs::exists(folder, failure)) {
    const bool right = fs::file_size(archive, failure) == uintmax_t(source.size) && md5File(archive) == source.md5;
    if (!right) {
      fs::remove(archive, failure);
      return Result::broken;
    }
    fs::remove_all(draft, failure);
    if (const auto result = package::unpack(archive, draft); result != Result::good) {
      fs::remove_all(draft, failure);
      return result;  // the archive needn't come again
    }
    fs::rename(draft, folder, failure);
    if (failure) return Result::broken;  // there was no file in it
  }
  auto all = installed();
  if (all.version_app != version_app) all.packages.clear();
  std::erase(all.packages, source.md5);
  all.packages.push_back(source.md5);
  const nlohmann::json list = {{"version_app", version_app}, {"packages", all.packages}};
  if (!stage::writeWhole(listFile(), list.dump())) return Result::full;
  all.packages.push_back("installed.json");
  removeAllBut(all.packages);  // the archive, and what was never fetched or unpacked to its end
  return Result::good;
}

// A line that breaks, as when the phone has slept, is opened anew as long as each one brings something.
void download(const package::Source& source, const std::string& file, const std::function<void(double)>& progress, const std::function<void(Result)>& done) {
  const auto arrived = [file] {
    std::error_code none;
    const auto size = fs::file_size(file + ".part", none);
    return none ? 0 : size;
  };
  stage::fetch(
      {.url = source.url, .file = file, .most = size_t(source.size), .progress = [=](double now, double) { progress(now * 100 / double(source.size)); }},
      [=, before = arrived()](const stage::WebAnswer& answer) {
        if (answer.good()) return done(Result::good);
        printft("a package hasn't come: {} {}", answer.status, answer.error);
        if (!answer.full && arrived() > before) return download(source, file, progress, done);
        done(answer.full ? Result::full : Result::cut);
      });
}

}  // namespace

namespace package {

Result unpack(const std::string& path, const std::string& folder) {
  const Archive archive(archive_read_new(), archive_read_free);
  archive_read_support_filter_gzip(archive.get());
  archive_read_support_format_tar(archive.get());
  archive_read_support_format_zip_seekable(archive.get());
  if (archive_read_open_filename(archive.get(), path.c_str(), 1 << 16) != ARCHIVE_OK) return Result::broken;
  int64_t room = most;
  archive_entry* entry = nullptr;
  int state;
  while ((state = archive_read_next_header(archive.get(), &entry)) == ARCHIVE_OK || state == ARCHIVE_WARN) {
    const auto place = placeOf(entry, folder);
    if ((room -= least) < 0 || place.empty() || archive_entry_hardlink(entry)) return Result::broken;
    const auto kind = archive_entry_filetype(entry);
    if (kind == AE_IFDIR) continue;
    const auto result = kind == AE_IFREG ? writeFrom(archive.get(), place, room) : Result::broken;
    if (result != Result::good) return result;
  }
  return state == ARCHIVE_EOF ? Result::good : Result::broken;
}

void useAll() {
  const auto all = installed();
  std::error_code failure;
  const bool whole = std::ranges::all_of(all.packages, [&](const auto& one) { return isDigest(one) && fs::is_directory(home() + one, failure); });
  if (whole && all.version_app == app.config.game.VERSION_APP && !startsInVain()) {
    for (const auto& one : all.packages) stage::addPath(home() + one, true);
    return;
  }
  if (!app.profile.getUpdateVersion().empty()) app.profile.setUpdateVersion("000");  // what is wanted comes again
  if (!all.packages.empty()) fs::remove_all(home(), failure);
}

void startedWell() {
  keys();  // throws if they are damaged: the web service couldn't be asked for others
  std::error_code none;
  fs::remove(startsFile(), none);
}

bool has(const std::string& md5) {
  const auto all = installed();
  return all.version_app == app.config.game.VERSION_APP && std::ranges::find(all.packages, md5) != all.packages.end();
}

void install(const Source& source, std::function<void(double)> progress, std::function<void(Result)> done) {
  std::error_code failure;
  fs::create_directories(home(), failure);
  if (!isDigest(source.md5) || source.size <= 0 || source.size > most) return done(Result::broken);
  const std::string folder = home() + source.md5, file = folder + ".archive";
  const auto check = [source, file, done] {
    const auto result = std::make_shared<Result>();
    stage::aside([=, version_app = app.config.game.VERSION_APP] { *result = putInPlace(source, file, version_app); }, [=] { done(*result); });
  };
  if (fs::exists(folder, failure) || fs::exists(file, failure)) return check();  // a try before this one has come so far
  download(source, file, progress, [=](Result result) { result == Result::good ? check() : done(result); });
}

}  // namespace package
