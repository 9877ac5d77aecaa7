/*
 * Reads up to three translation files into maps and looks texts up in them. load() begins a new
 * set each time and fills it only when switched on. Keyed texts go out whole through texts(), for
 * lang::load() to lay over its own; layouts and tables ask for one text at a time, which is found
 * by its digest, or else left to lang::translated().
 */
#include "app/config/translation.h"

#include <fmt/format.h>

#include <algorithm>
#include <list>
#include <optional>

#include "app/comm/md5.h"
#include "app/config/lang.h"
#include "stage/files.h"
#include "stage/loop.h"

namespace translation {

namespace {

struct Tables {
  Table text_lang, ui_lang, csv_lang;
};
// What has shown a text may hold on to it, so a table that has been in use stays.
Tables& now(bool fresh = false) {
  // A list never moves its elements, so views into older sets stay good when a new one is added.
  static std::list<Tables> all(1);
  if (fresh) all.emplace_back();
  return all.back();
}

// What stands between two single quotes, up to the line's end.
std::optional<std::string> unquoted(std::string_view text) {
  if (text.size() < 2 || text.front() != '\'' || text.back() != '\'') return {};
  std::string out;
  for (size_t i = 1; i + 1 < text.size(); ++i) {
    // A bare quote inside refuses the whole text; it has to be escaped.
    if (text[i] == '\'') return {};
    if (text[i] == '\\') {
      if (++i + 1 >= text.size()) return {};  // it escapes the last quote
      out += text[i] == 'n' ? '\n' : text[i];
    } else {
      out += text[i];
    }
  }
  return out;
}

// "['key']", "[12]" or ".KEY"
std::string keyIn(std::string_view place) {
  if (place.starts_with('.')) return std::string(place.substr(1));
  if (!place.starts_with('[') || !place.ends_with(']')) return "";
  place = place.substr(1, place.size() - 2);
  return unquoted(place).value_or(std::string(place));
}

// Texts without such letters skip the digest, which would cost time on each lookup.
std::string_view in(const Table& table, std::string_view text) {
  if (!table.empty() && isTranslatable(text))
    if (const auto found = table.find(keyOf(text)); found != table.end()) return found->second;
  return lang::translated(text);
}

}  // namespace

bool isTranslatable(std::string_view text) {
  // The first byte of a longer UTF-8 sequence, followed by a continuation byte. A stray high byte
  // alone doesn't count.
  const auto letter = [](char first, char next) { return uint8_t(first) >= 0xC2 && uint8_t(first) <= 0xF4 && (uint8_t(next) & 0xC0) == 0x80; };
  return std::ranges::adjacent_find(text, letter) != text.end();
}
std::string keyOf(std::string_view text) { return md5(text); }

// In "ui_lang['k'] = 'A'" the name takes 7 bytes and " = " stands at 12, so the 5 bytes between,
// ['k'], hold the key. If a key comes twice, the later line wins.
Table read(std::string_view file, std::string_view name, const std::function<void(int)>& damaged) {
  Table all;
  for (int number = 1; !file.empty(); ++number) {
    std::string_view line = file.substr(0, file.find('\n'));
    // The last line may have no line break, hence the min.
    file.remove_prefix(std::min(line.size() + 1, file.size()));
    if (line.ends_with('\r')) line.remove_suffix(1);
    constexpr std::string_view is = " = ";
    const auto at = line.find(is);
    const bool ours = line.starts_with(name) && at != line.npos && at >= name.size();
    // Blank lines and the line that opens the table are no damage.
    if (line.empty() || (ours && line.substr(at) == " = {}")) continue;
    const auto key = ours ? keyIn(line.substr(name.size(), at - name.size())) : "";
    const auto text = ours ? unquoted(line.substr(at + is.size())) : std::nullopt;
    if (!key.empty() && text)
      all[key] = *text;
    else if (damaged)
      damaged(number);
  }
  return all;
}

void load(bool on) {
  // Begun even when switched off, so that the lookups stop finding the former language.
  auto& tables = now(true);
  if (!on) return;
  const std::tuple<const char*, const char*, Table*> files[] = {
      {"text_lang", "LANG", &tables.text_lang}, {"ui_lang", "ui_lang", &tables.ui_lang}, {"csv_lang", "csv_lang", &tables.csv_lang}};
  // With none of the files there, nothing is logged, as they are optional. Once one is there, the
  // others are expected too.
  const auto there = std::ranges::count_if(files, [](const auto& file) { return stage::findFile(std::string("lang/") + std::get<0>(file)).has_value(); });
  if (!there) return;
  for (const auto& [file, name, table] : files) {
    const std::string path = std::string("lang/") + file;
    const auto content = stage::readFile(path);
    if (!content) stage::missing("translation", path);
    *table = read(content.value_or(""), name, [&](int line) { stage::missing("translation", fmt::format("{}:{}", path, line)); });
  }
}

const Table& texts() { return now().text_lang; }
std::string_view ofLayout(std::string_view text) { return in(now().ui_lang, text); }
std::string_view ofTable(std::string_view text) { return in(now().csv_lang, text); }
bool changesTables() { return !now().csv_lang.empty() || lang::translates(); }

}  // namespace translation
