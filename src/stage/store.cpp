/*
 * Keeps settings in memory and in a file that grows by one line with each change. read() replays
 * the lines at the start, so the last one for a key counts. set() and remove() change `values_`
 * before they call put(), because put() may write the whole file anew from it. It does so when old
 * lines take up too much room, after a failed write, and with every change of a secret store.
 */
#include "stage/store.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <charconv>
#include <filesystem>
#include <fstream>
#include <optional>

#include "stage/files.h"
#include "stage/loop.h"

namespace stage {

namespace {

constexpr size_t most = 64 << 20;

// The product wraps at 32 bits. Both numbers belong to the file's format: with others, the lines
// written before would count as damaged.
uint32_t checksum(std::string_view text) {
  uint32_t sum = 2166136261u;
  for (const char c : text) sum = (sum ^ uint8_t(c)) * 16777619u;
  return sum;
}

// A line is its checksum, the key, a tab and the value; without the tab, the key was removed.
std::string escaped(std::string_view text) {
  // A bare newline or tab would split a line or a pair. The backslash is doubled so that plain()
  // can tell it from a mark.
  std::string made;
  for (const char c : text) {
    if (c == '\\')
      made += "\\\\";
    else if (c == '\n')
      made += "\\n";
    else if (c == '\t')
      made += "\\t";
    else
      made += c;
  }
  return made;
}
std::string plain(std::string_view text) {
  std::string made;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\\' || i + 1 == text.size())
      made += text[i];
    else if (text[++i] == 'n')
      made += '\n';
    else
      made += text[i] == 't' ? '\t' : text[i];
  }
  return made;
}
// The key volume with the value 5 gives eight hex digits, a space, volume, a tab, 5 and a newline.
// The sum covers the escaped body.
std::string line(std::string_view key, std::optional<std::string_view> value) {
  const std::string body = escaped(key) + (value ? "\t" + escaped(*value) : "");
  char sum[9];
  std::snprintf(sum, sizeof sum, "%08x", checksum(body));
  return sum + (" " + body) + "\n";
}

template <class T>
T parsed(const std::string& text, T otherwise) {
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole text must be the number: "12x" and an empty text give `otherwise`.
  return error == std::errc{} && end == text.data() + text.size() ? value : otherwise;
}

}  // namespace

Store::Store(std::string file, bool secret) : file_(std::move(file)), mode_(secret ? 0600 : 0644) {
  std::error_code error;
  if (const auto folder = std::filesystem::path(file_).parent_path(); !folder.empty()) std::filesystem::create_directories(folder, error);
  // The mode given to open() counts only for new files, so those already there are changed here.
  if (secret)
    for (const char* end : {"", "~", ".damaged"}) ::chmod((file_ + end).c_str(), mode_);
  read();
}

void Store::read() {
  std::ifstream in(file_, std::ios::binary | std::ios::ate);
  std::error_code error;
  const auto kind = std::filesystem::status(file_, error).type();
  if (kind == std::filesystem::file_type::not_found) return;
  if (!in || kind != std::filesystem::file_type::regular) {  // a new one may take its place
    std::filesystem::rename(file_, file_ + ".damaged", error);
    return log(file_ + " can't be read; " + (error ? "settings last until the game ends" : "it is set aside in " + file_ + ".damaged"));
  }
  std::string content(std::min(size_t(std::max(std::streamoff(0), std::streamoff(in.tellg()))), most), 0);
  in.seekg(0).read(content.data(), std::streamsize(content.size()));
  int damaged = 0;
  for (std::string_view rest = content; !rest.empty();) {
    const size_t end = rest.find('\n');
    const std::string_view row = rest.substr(0, end);
    rest = end == rest.npos ? std::string_view{} : rest.substr(end + 1);
    uint32_t sum = 0;
    // A last line without its newline was cut short and counts as damaged, even if its sum would
    // fit.
    const bool whole = end != rest.npos && row.size() >= 9 && row[8] == ' ' && std::from_chars(row.data(), row.data() + 8, sum, 16).ptr == row.data() + 8;
    if (!whole || sum != checksum(row.substr(9))) {
      ++damaged;
      continue;
    }
    const std::string_view body = row.substr(9);
    const size_t tab = body.find('\t');
    if (tab == body.npos)
      values_.erase(plain(body));
    else
      values_[plain(body.substr(0, tab))] = plain(body.substr(tab + 1));
  }
  length_ = content.size();
  // 11 is what line() adds: eight digits, a space, a tab and a newline. Escapes aren't counted, so
  // this is an estimate until rewrite() sets it.
  for (const auto& [key, value] : values_) live_ += key.size() + value.size() + 11;
  if (!damaged) return;
  log(file_ + ": " + std::to_string(damaged) + " damaged lines are set aside in " + file_ + ".damaged");
  // The copy comes first, so damaged lines leave the file only once they are kept elsewhere.
  if (writeWhole(file_ + ".damaged", content, mode_) && rewrite()) return;
  if (!content.ends_with('\n')) put("\n");  // half a line would spoil the next one
}

bool Store::rewrite() {
  std::string content;
  for (const auto& [key, value] : values_) content += line(key, value);
  if (!writeWhole(file_, content, mode_)) return false;
  length_ = live_ = content.size();
  return true;
}

void Store::put(std::string_view line) {
  if (mode_ == 0600 && rewrite()) return;  // a secret that was taken out is gone from the file, too
  // `live_` is the size of the values when they were last read or written as a whole. If that was
  // 1000 bytes, the file is written anew before it would pass 69536.
  if (length_ + line.size() > 4 * live_ + (64 << 10) && rewrite()) return;
  const int file = ::open(file_.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, mode_);
  const bool good = file >= 0 && ::write(file, line.data(), line.size()) == ssize_t(line.size());
  if (file >= 0) ::close(file);
  length_ += line.size();
  if (!good && !rewrite()) length_ = 8 * most;  // so that the next one writes anew
}

std::string Store::text(std::string_view key, std::string_view otherwise) const {
  const auto found = values_.find(key);
  return found == values_.end() ? std::string(otherwise) : found->second;
}
int64_t Store::number(std::string_view key, int64_t otherwise) const { return parsed(text(key), otherwise); }
double Store::real(std::string_view key, double otherwise) const { return parsed(text(key), otherwise); }
bool Store::flag(std::string_view key, bool otherwise) const { return number(key, otherwise) != 0; }
bool Store::has(std::string_view key) const { return values_.contains(key); }

void Store::set(std::string_view key, std::string_view value) {
  const auto [place, fresh] = values_.try_emplace(std::string(key), value);
  if (!fresh && place->second == value) return;
  place->second = value;
  put(line(key, value));
}
void Store::set(std::string_view key, int64_t value) { set(key, std::string_view(std::to_string(value))); }
void Store::set(std::string_view key, double value) {
  // to_chars() writes the shortest digits that read back as the same double.
  char digits[40];
  set(key, std::string_view(digits, size_t(std::to_chars(digits, digits + sizeof digits, value).ptr - digits)));
}
// Without the cast, the `const char*` would become a bool rather than a view, and this would call
// itself without end.
void Store::set(std::string_view key, bool value) { set(key, std::string_view(value ? "1" : "0")); }

void Store::remove(std::string_view key) {
  const auto found = values_.find(key);
  if (found == values_.end()) return;
  values_.erase(found);
  put(line(key, {}));
}

bool Store::flush() {
  const int file = ::open(file_.c_str(), O_RDONLY | O_CLOEXEC);
  // No file is a success only while there is nothing to keep.
  const bool good = file >= 0 ? ::fsync(file) == 0 : values_.empty();
  if (file >= 0) ::close(file);
  return good;
}

}  // namespace stage
