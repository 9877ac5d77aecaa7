/*
 * Keeps two tables: texts by key, and translations of keyless texts by their original wording.
 * load() empties both, fills them from the CSV files and lays the translation tables over the
 * keyed ones; every lookup goes through ensure(), so nobody has to call load() first. LANG() finds
 * a keyed text and has fill() put the values in, while translated() hands back a view and copies
 * nothing.
 */
#include "app/config/lang.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <unordered_map>
#include <utility>
#include <vector>

#include "app/comm/csv_rows.h"
#include "app/config/translation.h"
#include "stage/files.h"
#include "stage/loop.h"
#include "stage/text.h"

namespace lang {
namespace {

// Together with equal_to<> this lets find() take a string_view without building a string first.
struct Hash : std::hash<std::string_view> {
  using is_transparent = void;
};
using Table = std::unordered_map<std::string, std::string, Hash, std::equal_to<>>;
Table texts;         // by key
Table translations;  // of texts without a key, by what they translate

// Two or three Chinese letters that are a text of their own are a word wherever they stand, and so are four that names are made of.
bool isWord(std::string_view key, std::string_view text) {
  // Counted in UTF-8: two letters are 6 bytes, three are 9, and four, 12 bytes, pass only under a
  // RANDOM_ key.
  constexpr size_t letter = 3;  // bytes
  const size_t most = key.starts_with("RANDOM_") ? 4 : 3;
  return text.size() % letter == 0 && text.size() >= 2 * letter && text.size() <= most * letter && std::ranges::all_of(text, [](char c) { return c & 0x80; });
}

void ensure() {
  if (texts.empty()) load();
}

// Walks the text once, so a '$' inside an inserted value is not looked at again. A '$' that no
// name follows stays as it is.
std::string fill(std::string_view text, Values values) {
  std::string out;
  for (size_t i = 0; i < text.size();) {
    const Value* longest = nullptr;  // $num1 is never taken for $num
    if (text[i] == '$')
      for (const Value& value : values)
        if (text.substr(i + 1).starts_with(value.name) && (!longest || value.name.size() > longest->name.size())) longest = &value;
    if (longest) {
      out += longest->text;
      i += 1 + longest->name.size();
    } else {
      out += text[i++];
    }
  }
  return out;
}

}  // namespace

Value::Value(std::string_view name, double number) : name(name), text(fmt::format("{:.14g}", number)) {}

void load(std::string_view language) {
  // translated() returns views into this table, and they may outlive a change of language. Moving
  // the map keeps its strings where they are, so those views stay valid.
  static std::vector<Table> earlier;  // tables hold on to the translations that they were given
  if (!translations.empty()) earlier.push_back(std::exchange(translations, {}));
  texts.clear();
  translation::load(!language.empty() && language != "zh");
  for (const auto& file : stage::listFiles("text", ".csv")) add(file, stage::readFile(file).value_or(""), language);
  // These come after the CSV files, so that they win over a text with the same key.
  for (const auto& [key, text] : translation::texts()) texts[key] = text;
  // If the fresh table equals an earlier one, the earlier one comes back, since old views point
  // into it, and the copy is dropped. Switching to and fro therefore adds no more tables.
  const auto same = std::ranges::find(earlier, translations);
  if (same == earlier.end()) return;
  translations = std::move(*same);  // once is enough, however often he changes the language
  earlier.erase(same);
}

void add(std::string_view file, std::string_view content, std::string_view language) {
  size_t column = 0, columns = 0;
  const auto fault = [&](int line, const char* what) { stage::missing("text", fmt::format("{}:{}: {}", file, line, what)); };
  const int open = csvRows(content, [&](int line, std::vector<std::string>& cells) {
    if (columns == 0) {
      columns = cells.size();
      // With key,zh,en, "en" gives 2. A language that isn't there gives 3, the number of columns,
      // which below means: take the original in cells[1].
      column = size_t(std::find(cells.begin(), cells.end(), language) - cells.begin());
      if (cells[0] != "key" || columns < 2) fault(line, "the first line must be key,zh,en");
      if (column == columns && !language.empty() && translation::texts().empty()) stage::missing("language", language);
      return;
    }
    if (cells.size() != columns || columns < 2) return fault(line, "another number of cells than the first line");
    if (isWord(cells[0], cells[1])) stage::keepTogether(cells[1]);
    // A cell that is not translated yet falls back to the original.
    const std::string& text = column < columns && !cells[column].empty() ? cells[column] : cells[1];
    if (cells[0].empty()) {
      // A row without a key is kept only if its translation differs, and a later row replaces an
      // earlier one. With keys it is the other way round: the first row stays.
      if (text != cells[1]) translations[cells[1]] = text;
    } else if (!texts.emplace(cells[0], text).second) {
      fault(line, "this key is there twice");
    }
  });
  if (open) fault(open, "a quote never ends");
}

// The callback must not load or add texts, since the table is being walked.
void each(const std::function<void(const std::string&, const std::string&)>& call) {
  ensure();
  for (const auto& [key, text] : texts) call(key, text);
}

bool has(std::string_view key) {
  ensure();
  return texts.contains(key);
}

bool translates() {
  ensure();
  return !translations.empty();
}
// The view points into the table or is the argument itself, so it may live no longer than the text
// that was passed in.
std::string_view translated(std::string_view text) {
  ensure();
  if (translations.empty() || std::none_of(text.begin(), text.end(), [](char c) { return c & 0x80; })) return text;  // names of pictures, numbers
  const auto found = translations.find(text);
  return found == translations.end() ? text : found->second;
}

}  // namespace lang

std::string LANG(std::string_view key, lang::Values values) {
  lang::ensure();
  const auto found = lang::texts.find(key);
  if (found != lang::texts.end()) return lang::fill(found->second, values);
  stage::missing("text", key);
  return "";
}

std::string LANG(std::string_view stem, int number, lang::Values values) { return LANG(std::string(stem) + std::to_string(number), values); }
