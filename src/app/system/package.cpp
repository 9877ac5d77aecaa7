#include "app/system/package.h"

#include <fcntl.h>
#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>
#include <string_view>
#include <vector>

#include "app/app.h"
#include "app/comm/md5.h"
#include "app/config/config.h"
#include "app/system/file.h"
#include "app/system/log.h"
#include "app/system/profile.h"
#include "stage/aside.h"
#include "stage/files.h"
#include "stage/web.h"

namespace fs = std::filesystem;

namespace {

constexpr int64_t most = int64_t(2) << 30;  // bytes of a package, packed or not
constexpr int64_t least = 64 << 10;         // what each file counts for: a disk runs out of names, too
constexpr size_t block = 512;

std::string home() { return helper::file::writablePath() + "resources/"; }
std::string listFile() { return home() + "installed.json"; }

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

using Archive = std::unique_ptr<gzFile_s, decltype(&gzclose)>;

bool readWhole(gzFile from, char* to, size_t size) { return gzread(from, to, unsigned(size)) == int(size); }

std::string_view field(const char* head, size_t at, size_t size) {
  const std::string_view all(head + at, size);
  return all.substr(0, all.find('\0'));
}

int64_t octal(std::string_view text) {
  text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
  int64_t value = 0;
  const auto end = std::from_chars(text.data(), text.data() + text.size(), value, 8);
  return end.ec == std::errc{} ? value : -1;
}

bool sumIsRight(const char* head) {
  int64_t sum = 0;
  for (size_t i = 0; i < block; ++i) sum += i >= 148 && i < 156 ? ' ' : uint8_t(head[i]);
  return octal(field(head, 148, 8)) == sum;
}

// Where a file of the archive goes; empty if it would leave the folder.
fs::path placeOf(const char* head, const std::string& folder) {
  const fs::path name = fs::path(field(head, 345, 155)) / field(head, 0, 100);
  const bool leaves = name.is_absolute() || std::ranges::any_of(name, [](const fs::path& part) { return part == ".."; });
  return leaves || name.empty() ? fs::path() : (folder / name).lexically_normal();
}

bool writeFrom(gzFile archive, int64_t size, const fs::path& path) {
  std::error_code failure;
  fs::create_directories(path.parent_path(), failure);
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0644);
  bool good = file >= 0;
  std::vector<char> bytes(128 * block);
  for (size_t part; good && size > 0; size -= int64_t(part)) {
    part = size_t(std::min(size, int64_t(bytes.size())));
    const size_t padded = (part + block - 1) / block * block;
    good = readWhole(archive, bytes.data(), padded) && ::write(file, bytes.data(), part) == ssize_t(part);
  }
  good = good && ::fsync(file) == 0;
  if (file >= 0) ::close(file);
  return good;
}

// ---- In place ----

std::string putInPlace(const package::Source& source, const std::string& archive, int version_app) {
  const std::string folder = home() + source.md5, draft = folder + "~";
  std::error_code failure;
  const bool right = fs::file_size(archive, failure) == uintmax_t(source.size) && md5File(archive) == source.md5;
  if (!right) {
    fs::remove(archive, failure);
    return "it isn't what was announced";
  }
  fs::remove_all(draft, failure);
  if (!fs::exists(folder, failure)) {  // else a try before this one has come so far
    if (!package::unpack(archive, draft)) {
      fs::remove_all(draft, failure);
      return "it can't be unpacked";  // the disk may be full: the archive needn't come again
    }
    fs::rename(draft, folder, failure);
  }
  auto all = installed();
  if (all.version_app != version_app) all.packages.clear();
  std::erase(all.packages, source.md5);
  all.packages.push_back(source.md5);
  const nlohmann::json list = {{"version_app", version_app}, {"packages", all.packages}};
  if (failure || !stage::writeWhole(listFile(), list.dump())) return "it can't be put in place";
  for (const auto& left : fs::directory_iterator(home(), failure))
    if (left.is_regular_file(failure) && left.path() != listFile()) fs::remove(left, failure);  // the archive, and what was never fetched to its end
  return "";
}

}  // namespace

namespace package {

bool unpack(const std::string& path, const std::string& folder) {
  const Archive archive(gzopen(path.c_str(), "rb"), gzclose);
  int64_t room = most;
  char head[block];
  while (archive && readWhole(archive.get(), head, block)) {
    if (std::ranges::all_of(head, [](char c) { return c == 0; })) return true;
    const int64_t size = octal(field(head, 124, 12));
    const auto place = placeOf(head, folder);
    if (!sumIsRight(head) || size < 0 || (room -= std::max(size, least)) < 0 || place.empty()) return false;
    constexpr char file = '0', old_file = '\0', directory = '5';
    const char kind = head[156];
    const bool good = kind == directory ? size == 0 : (kind == file || kind == old_file) && writeFrom(archive.get(), size, place);
    if (!good) return false;
  }
  return false;
}

void useAll() {
  const auto all = installed();
  std::error_code failure;
  const bool whole = std::ranges::all_of(all.packages, [&](const auto& one) { return isDigest(one) && fs::is_directory(home() + one, failure); });
  if (whole && all.version_app == app.config.game.VERSION_APP) {
    for (const auto& one : all.packages) stage::addPath(home() + one, true);
    return;
  }
  if (!app.profile.getUpdateVersion().empty()) app.profile.setUpdateVersion("000");  // what is wanted comes again
  if (!all.packages.empty()) fs::remove_all(home(), failure);
}

void install(const Source& source, std::function<void(double)> progress, std::function<void(const std::string&)> done) {
  std::error_code failure;
  fs::create_directories(home(), failure);
  if (!isDigest(source.md5) || source.size <= 0 || source.size > most) return done("no such package can be");
  const std::string file = home() + source.md5 + ".tar.gz";
  const auto check = [source, file, done] {
    const auto why_not = std::make_shared<std::string>();
    stage::aside([=, version_app = app.config.game.VERSION_APP] { *why_not = putInPlace(source, file, version_app); }, [=] { done(*why_not); });
  };
  if (fs::exists(file, failure)) return check();
  stage::fetch(
      {.url = source.url, .file = file, .most = size_t(source.size), .progress = [=](double now, double) { progress(now * 100 / double(source.size)); }},
      [=](const stage::WebAnswer& answer) { answer.good() ? check() : done(fmt::format("{} {}", answer.status, answer.error)); });
}

}  // namespace package
