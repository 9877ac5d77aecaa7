/*
 * Takes texts and pictures out of the client for translators and brings their work back, with one
 * folder for each language. An export collects entries by key from layouts, tables, the language
 * texts or a file in the language's folder, and writes them as tab-separated rows. An import reads
 * such rows from another folder and writes assignments for a table. Pictures take a path of their
 * own: they are copied out, copied back over the resources, and packed again where a group needs
 * it. Results and failures go to the log function given at the start.
 */
#include "app/module/tools/workbench.h"

#include <fmt/format.h>
#include <iconv.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <set>
#include <utility>

#include "app/config/lang.h"
#include "app/config/translation.h"
#include "app/csv/csv.h"
#include "app/module/tools/module_graph.h"
#include "app/system/file.h"
#include "stage/files.h"

namespace fs = std::filesystem;

// table, open, key and close together make the left side of an assignment, such as
// string_error_msg[12]. An empty source means that the texts come from the client itself.
struct Workbench::Type {
  std::string_view name, table, open, close;  // ui_lang ['key'] = 'text'
  std::string_view source = "";               // a file of the language's folder that holds the texts
};

namespace {

constexpr std::string_view pictures = "word_pic";

// A file that can't be opened gives nothing, which differs from an empty file, whose content is an
// empty string.
std::optional<std::string> contentOf(const fs::path& path) {
  std::ifstream in(path, std::ios::binary);
  if (!in) return {};
  return std::string(std::istreambuf_iterator(in), {});
}

// A spreadsheet of this country reads and writes GBK. GB18030 is the same, and has room for every other letter.
constexpr const char* sheet = "GB18030";
std::string converted(std::string text, const char* to, const char* from) {
  const std::unique_ptr<std::remove_pointer_t<iconv_t>, decltype(&iconv_close)> codec(iconv_open(to, from), iconv_close);
  // Four bytes for each one read is more than either direction needs. So iconv never stops for
  // want of room, and a stop below means a bad letter.
  std::string out(text.size() * 4 + 16, 0);
  char *in = text.data(), *into = out.data();
  size_t left = text.size(), room = out.size();
  // iconv stops at the bad byte with both pointers moved up to it. That byte becomes a question
  // mark and the rest goes on, so one bad letter doesn't cost the whole file. One cut off at the
  // end is treated the same way.
  while (left && iconv(codec.get(), &in, &left, &into, &room) == size_t(-1) && left) {  // a letter that isn't one
    ++in;
    --left;
    *into++ = '?';
    --room;
  }
  // room is what was left over, so this cuts off the unused end.
  out.resize(out.size() - room);
  return out;
}

void replaceAll(std::string& text, std::string_view what, std::string_view with) {
  // Goes on behind the replacement, so what was put in is not searched again. The searched text
  // must not be empty, or the loop would find it forever.
  for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
}

// Gives at least one part, even for an empty line, so callers may read the first without asking.
// Two separators in a row give an empty part between them.
std::vector<std::string> split(std::string_view line, char at) {
  std::vector<std::string> parts;
  for (size_t end; (end = line.find(at)) != line.npos; line.remove_prefix(end + 1)) parts.emplace_back(line.substr(0, end));
  parts.emplace_back(line);
  return parts;
}

// As a spreadsheet saves a cell, into what stands between single quotes in a table. "\n" stays a new line; no other backslash means anything.
std::string forTable(std::string text) {
  // The outer quotes go first, then the doubled ones are halved: "say ""hi""" becomes say "hi".
  if (text.starts_with('"')) text.erase(0, 1);
  if (text.ends_with('"')) text.pop_back();
  replaceAll(text, "\"\"", "\"");
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    // A backslash before an n passes as it is; any other is doubled, and a single quote gets one
    // in front. So it's becomes it\'s, and a\b becomes a\\b.
    const bool new_line = text[i] == '\\' && i + 1 < text.size() && text[i + 1] == 'n';
    if ((text[i] == '\\' && !new_line) || text[i] == '\'') out += '\\';
    out += text[i];
  }
  return out;
}

// The folder of all layouts, wherever it lies.
std::vector<std::string> layouts() {
  const fs::path root = fs::path(FULL_PATH("layout/LoginScene.json")).parent_path();
  std::vector<std::string> names;
  for (const auto& file : fs::recursive_directory_iterator(root)) {
    auto name = fs::relative(file.path(), root);
    const auto first = name.begin()->string();
    // The first part of the path decides, so these three folders are left out with all that lies
    // in them. The name loses its extension here, and collect puts it back to read the file.
    if (name.extension() == ".json" && first != "template" && first != "gallery" && first != "tools") names.push_back(name.replace_extension().string());
  }
  std::ranges::sort(names);
  return names;
}

// Every text of a layout, be it a label's own or what a template is given. What only shows how it might look isn't one.
void walk(const nlohmann::json& node, std::string place, const std::function<void(const std::string& text, const std::string& place)>& found) {
  // Strings under any key arrive here, names included. Which of them are texts is decided later,
  // by the check in collect.
  if (node.is_string()) return found(node.get<std::string>(), place);
  // Numbers and the like end here. So does a layout that could not be parsed, which therefore
  // gives no texts and no error.
  if (!node.is_structured()) return;
  if (node.is_object()) {
    // Only a plain true leaves out the whole node. With any other value the node counts, and just
    // its "sample" part is skipped below.
    if (node.value("sample", nlohmann::json()) == true) return;
    // place is a copy for each call, so siblings don't see each other's names. A label comes out
    // as something like LoginScene/box/txt.
    if (const auto name = node.find("name"); name != node.end() && name->is_string()) place += "/" + name->get<std::string>();
  }
  for (const auto& [key, part] : node.items())
    if (key != "sample") walk(part, place, found);
}

}  // namespace

const Workbench::Type* Workbench::typeOf(std::string_view name) {
  // Static, because callers keep a pointer into it. Pictures have no entry, so they must be dealt
  // with before a type is looked up.
  static constexpr Type all[] = {{"ui_lang", "ui_lang", "['", "']"},
                                 {"csv_lang", "csv_lang", "['", "']"},
                                 {"text_lang", "LANG", ".", ""},
                                 {"c_lang", "string_msg", ".", "", "external/string_data"},
                                 {"error_lang", "string_error_msg", "[", "]", "external/string_data_error_msg"}};
  const auto found = std::ranges::find(all, name, &Type::name);
  return found == std::end(all) ? nullptr : found;
}

bool Workbench::InOrder::operator()(const std::string& a, const std::string& b) const {
  const auto number = [](const std::string& key) { return std::strtoll(key.c_str(), nullptr, 10); };
  // With numbered keys "9" comes before "10". Equal numbers fall back to comparing the text, so
  // "7" and "07" remain two keys.
  return numbered && number(a) != number(b) ? number(a) < number(b) : a < b;
}

const std::vector<std::string>& Workbench::types() {
  // The scene picks a type by its row, so the order here is the order of its list.
  static const std::vector<std::string> all = {"ui_lang", "csv_lang", "text_lang", "c_lang", "error_lang", std::string(pictures)};
  return all;
}

Workbench::Workbench(fs::path folder, fs::path where, std::function<void(const std::string&)> log)
    : folder_(std::move(folder)), pictures_(std::move(where)), log_(std::move(log)) {}

std::vector<std::string> Workbench::languages() const {
  std::vector<std::string> all;
  std::error_code none;
  // A folder that isn't there yet gives an empty list, upon which the scene asks for a first
  // language.
  for (const auto& entry : fs::directory_iterator(folder_, none))
    if (entry.is_directory()) all.push_back(entry.path().filename().string());
  std::ranges::sort(all);
  return all;
}

bool Workbench::add(std::string_view language) {
  const auto fits = [](char c) { return std::isalnum(uint8_t(c)) || c == '-' || c == '_'; };
  // The name becomes a folder, so letters, digits, "-" and "_" are all it may hold: no dot or
  // slash can lead out of folder_.
  if (language.empty() || language.size() > 40 || !std::ranges::all_of(language, fits)) return false;
  std::error_code failure;
  // A folder that exists already is no failure, so a known language is accepted again and keeps
  // its files.
  for (const auto* part : {"export", "translate", "tables", "external", "pic"}) fs::create_directories(folder_ / language / part, failure);
  return !failure;
}

// ---- To the translators ----

bool Workbench::collect(const Type& type, const fs::path& home, Entries& into) {
  // The same text in many places is one entry. The first text that isn't empty stays, and later
  // finds only add their place.
  const auto enter = [&](const std::string& key, std::string_view text, const std::string& place) {
    if (!translation::isTranslatable(text)) return;
    auto& entry = into[key];
    if (entry.text.empty()) entry.text = text;
    if (!place.empty()) entry.places.push_back(place);
  };
  if (type.name == "ui_lang") {
    for (const auto& layout : layouts())
      walk(nlohmann::json::parse(stage::readFile("layout/" + layout + ".json").value_or(""), nullptr, false), layout,
           [&](const std::string& text, const std::string& place) {
             // What follows a "|" is not part of the key: for "OK|12" the lookup is for "OK".
             if (!lang::has(text.substr(0, text.find('|')))) enter(translation::keyOf(text), text, place);  // those have a table of their own
           });
  } else if (type.name == "csv_lang") {
    for (const csv::Base* table : csv::tables()) {
      table->ensure();
      for (size_t row = 0; row < table->rows(); ++row)
        for (size_t column = 0; column < table->columns.size(); ++column) {
          if (table->columns[column].kind != csv::Kind::text) continue;
          const std::string text = table->cell(row, column);
          // Rows and columns are counted from 1 here, so the first cell of a table is (1, 1).
          enter(translation::keyOf(text), text, fmt::format("{}.csv({}, {})", table->name, row + 1, column + 1));
        }
    }
  } else if (type.source.empty()) {
    lang::each([&](const std::string& key, const std::string& text) {
      if (!key.starts_with("PD_")) enter(key, text, "");
    });
  } else {
    const fs::path path = home / type.source;
    const auto content = contentOf(path);
    if (!content) log_(fmt::format("<r>{} not exists!", path.string()));
    if (!content) return false;
    const auto damaged = [&](int line) { log_(fmt::format("<r>{}:{}", path.string(), line)); };
    // Damaged lines are logged with their number and don't stop the export; what could be read
    // still goes in.
    for (const auto& [key, text] : translation::read(*content, type.table, damaged)) enter(key, text, "");
  }
  return true;
}

void Workbench::exportTexts(const std::string& language, std::string_view name, bool with_places) {
  const fs::path home = folder_ / language;
  if (name == pictures) return exportPictures(home);
  const Type* type = typeOf(name);
  if (!type) return log_("<r>unopen!");
  // The type with a bare bracket has numbers for keys, so its entries are sorted as numbers.
  Entries entries({type->open == "["});
  if (!collect(*type, home, entries)) return;
  std::string file;
  for (auto& [key, entry] : entries) {
    // A real new line would break the row in two. It travels as a backslash and an n, which
    // forTable leaves alone on the way back.
    replaceAll(entry.text, "\n", "\\n");
    file += (file.empty() ? "" : "\n") + key + "\t" + entry.text;
    // Leaves an empty third cell for the translation, and the places start in the fourth: key,
    // text, nothing, LoginScene/txt. Without places a row has two cells, and the translation takes
    // the place of the text.
    if (with_places) file += "\t";
    for (const auto& place : entry.places)
      if (with_places) file += "\t" + place;
  }
  const fs::path path = home / "export" / (std::string(name) + ".xls");
  if (!stage::writeWhole(path, converted(std::move(file), sheet, "UTF-8"))) return log_("<r>" + path.string());
  log_("see <o>" + path.string());
  log_("<g>done!");
}

// ---- And back ----

void Workbench::importTexts(const std::string& language, std::string_view name) {
  const fs::path home = folder_ / language;
  if (name == pictures) return importPictures(home);
  const Type* type = typeOf(name);
  if (!type) return log_("<r>unopen!");
  const fs::path from = home / "translate" / (std::string(name) + ".txt"), to = home / "tables" / name;
  const auto content = contentOf(from);
  if (!content) return log_(fmt::format("<r>{} not exists!", from.string()));

  // If a key appears twice, the later row wins.
  std::map<std::string, std::string, InOrder> texts({type->open == "["});
  for (auto& line : split(converted(*content, "UTF-8", sheet), '\n')) {
    if (line.ends_with('\r')) line.pop_back();
    const auto cells = split(line, '\t');
    // With three cells or more the third is the translation, even if it is empty; with two it is
    // the second. Rows without a key are skipped, among them the empty piece after a final new
    // line.
    if (!cells[0].empty()) texts[cells[0]] = cells.size() > 2 ? cells[2] : cells.size() > 1 ? cells[1] : "";
  }
  // LANG gets no line that creates it, so its file starts with the first text. The others start
  // with one such as ui_lang = {}.
  std::string file = type->table == "LANG" ? "" : fmt::format("{} = {{}}", type->table);
  for (const auto& [key, text] : texts)
    file += fmt::format("{}{}{}{}{} = '{}'", file.empty() ? "" : "\n", type->table, type->open, key, type->close, forTable(text));
  // Without a single text nothing is written, and an earlier table stays as it was.
  if (!texts.empty()) log_((stage::writeWhole(to, file) ? "see <o>" : "<r>") + to.string());
  log_("<g>done!");
}

// ---- Pictures with words in them ----

namespace {

// Where the translators find a group of them, and where it lies in the resources.
constexpr std::pair<const char*, const char*> groups[] = {
    {"battle_ctrl", "pictures/battle_ctrl"}, {"font", "ui/font"}, {"asset", "ui/asset"}, {"thing", "thing"}, {"city", "city"}, {"factory", "icon/factory"}};

bool bring(const fs::path& from, const fs::path& to) {
  std::error_code failure;
  // copy_file makes no folders, so they must be there first. Only the copy decides the result, and
  // an older file is replaced.
  fs::create_directories(to.parent_path(), failure);
  return fs::copy_file(from, to, fs::copy_options::overwrite_existing, failure);
}

// It is handed its arguments one by one: no shell reads a path.
bool pack(const char* what, const fs::path& from, const fs::path& to) {
  std::vector<std::string> words = {"node", (tools::resources().parent_path() / "tools/pack.mjs").string(), what, from.string(), to.string()};
  std::vector<char*> arguments;
  // These point into words, which must neither grow nor go away before the process has started.
  // The list has to end with a null.
  for (auto& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  pid_t process = 0;
  int status = 0;
  // Waits until node has finished, so the caller may use the result at once. True means that it
  // started and ended with status 0.
  return posix_spawnp(&process, "node", nullptr, nullptr, arguments.data(), environ) == 0 && waitpid(process, &status, 0) == process && status == 0;
}

}  // namespace

void Workbench::exportPictures(const fs::path& home) {
  std::error_code failure;
  // Every group gets its folder, though only asset and font are filled below. An import looks for
  // pictures in all of them.
  for (const auto& [name, folder] : groups) fs::create_directories(home / "pic" / name, failure);
  std::vector<std::string> names = {"logo.png"};
  for (int n = 1; n <= 20; ++n) names.push_back(fmt::format("loading{}.jpg", n));
  for (const auto& name : names)
    if (const auto path = stage::findFile("ui/asset/" + name)) bring(*path, home / "pic/asset" / name);
  for (const auto& letter : fs::directory_iterator(pictures_ / "ui/font", failure))
    if (letter.is_regular_file()) bring(letter, home / "pic/font" / letter.path().filename());
  log_("<r>" + LANG("TOOLS_PICTURES_LEFT"));
  log_("see <o>" + (home / "pic").string());
  log_("<g>done!");
}

void Workbench::importPictures(const fs::path& home) {
  log_("copy files....");
  std::set<std::string_view> changed;
  for (const auto& [name, folder] : groups) {
    std::error_code failure;
    for (const auto& file : fs::directory_iterator(home / "pic" / name, failure)) {
      // Folders and links are left out. Only files directly in the group's folder are taken, and
      // each keeps its name.
      if (!file.is_regular_file() || file.is_symlink()) continue;
      const fs::path to = pictures_ / folder / file.path().filename();
      // A group counts as changed once one of its files has arrived, so packing is skipped where
      // nothing came in.
      bring(file, to) ? void(changed.insert(name)) : log_("<r>" + to.string());
    }
  }
  const auto packed = [&](const char* line, const char* what, const fs::path& from, const fs::path& to) {
    // Logged before the work, since pack holds everything up until node is done.
    log_(line);
    if (!pack(what, pictures_ / from, pictures_ / to)) log_("<r>" + (pictures_ / from).string());
  };
  // Packing reads the resources, so it has to wait until the copying above is over. Fonts are
  // packed into their own folder, the battle_ctrl sheet into the top folder of the resources.
  if (changed.contains("font")) packed("pack fonts....", "font", "ui/font", "ui/font");
  if (changed.contains("battle_ctrl")) packed("pack battle ctl....", "sheet", "pictures/battle_ctrl", "");
  log_("<g>done!");
}
