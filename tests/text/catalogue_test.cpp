// The texts as they ship: what one language says, the other says too, and nothing that the game asks for is missing.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <sstream>

#include "app/comm/csv_rows.h"
#include "app/config/lang.h"
#include "stage/files.h"
#include "stage/text.h"

namespace {

namespace fs = std::filesystem;

struct Row {
  std::string where, key, zh, en;
};

std::vector<Row> rows() {
  std::vector<Row> all;
  for (const auto& file : stage::listFiles("text", ".csv"))
    csvRows(*stage::readFile(file), [&](int line, std::vector<std::string>& cells) {
      if (line > 1 && cells.size() == 3) all.push_back({file + ":" + std::to_string(line) + " " + cells[0], cells[0], cells[1], cells[2]});
    });
  return all;
}

// Gives whole matches with their repetitions, but not their order: "$a $b $a" equals "$b $a $a"
// and differs from "$a $b". The strings are copies, so a caller may pass a temporary text.
std::multiset<std::string> found(const std::string& text, const std::regex& what) { return {std::sregex_token_iterator(text.begin(), text.end(), what), {}}; }

std::string read(const fs::path& path) {
  std::ostringstream text;
  text << std::ifstream(path).rdbuf();
  return text.str();
}

// The iterator throws if the folder is not there, so a wrong working directory fails a test
// instead of leaving it nothing to check.
std::vector<fs::path> filesBelow(const char* folder, const char* ending) {
  std::vector<fs::path> files;
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.path().extension() == ending) files.push_back(entry.path());
  return files;
}

TEST(Catalogue, BothLanguagesHoldTheSamePlaceholdersAndMarkup) {
  const std::regex placeholder(R"(\$[a-z0-9_]+|%[sdg])"), tag(R"(<[A-Za-z|~!@#$*=]{1,2}[+-]?\d*>)"), anything_like_one(R"(<[^>]*>)");
  const std::set<std::string> colours = {"=",  "|",  "*",  "w",  "y",  "r",  "g",  "b",  "o",  "p",  "j",  "cb", "bb", "bg", "gb", "ab", "yo", "go", "gr",
                                         "lg", "rb", "og", "br", "pw", "pb", "bf", "lb", "wg", "db", "eb", "gg", "eg", "~",  "!",  "@",  "#",  "$"};
  const auto all = rows();
  // Without a floor an empty list would pass, since the loop would check nothing.
  ASSERT_GT(all.size(), 1247u);
  for (const Row& row : all) {
    EXPECT_FALSE(row.zh.empty() || row.en.empty()) << row.where;
    EXPECT_TRUE(row.key != row.zh && (row.key != row.en || row.key == "OK")) << row.where;
    EXPECT_EQ(found(row.zh, placeholder), found(row.en, placeholder)) << row.where;
    EXPECT_EQ(found(row.zh, tag), found(row.en, tag)) << row.where;
    for (const auto& text : {row.zh, row.en})
      for (const auto& mark : found(text, anything_like_one)) {
        // Cuts the name out from behind the bracket up to the first sign, digit or closing
        // bracket: "<r+30>" gives "r", "<cb>" gives "cb", and "<>" gives "", which is no colour.
        const std::string key = mark.substr(1, mark.find_first_of("+-0123456789>", 1) - 1);
        // A mark that begins with a placeholder cannot be judged until it is filled, so "<$",
        // "<*$" and "<%s" pass.
        EXPECT_TRUE(colours.contains(key) || mark[1] == '$' || mark.starts_with("<*$") || mark.starts_with("<%s")) << row.where << ": " << mark;
      }
  }
}

// What res/text/README.md asks for and a machine can see. ZONE_WAN_SIZE and its like are numbers.
TEST(Catalogue, IsWrittenAlikeEverywhere) {
  // slips catches three dots, a straight double quote, "Lv. 5", "employee" and long numbers
  // without a comma: "1000" is caught, "1,000" is not.
  const std::regex mark("<[^>]*>"), slips(R"(\.\.\.|"|\bLv\.? [$0-9]|\b[Ee]mployees?\b|(^|[^$0-9.,])[0-9]{4,})"), sentences("[.!?…:] .");
  std::map<std::string, std::string> english;
  for (const Row& row : rows()) {
    if (row.key.ends_with("_SIZE")) continue;
    // Marks are taken out first, as one at the end of a text would hide its full stop from
    // ends_with.
    const auto zh = std::regex_replace(row.zh, mark, ""), en = std::regex_replace(row.en, mark, "");
    EXPECT_TRUE(found(en, slips).empty()) << row.where << ": " << en;
    // An English full stop needs a Chinese one, unless the English holds a further sentence:
    // "Saved. Go on." passes whatever the Chinese ends with.
    EXPECT_TRUE(!en.ends_with('.') || zh.ends_with("。") || std::regex_search(en, sentences)) << row.where << ": no full stop behind one sentence: " << en;
    // emplace keeps the first English for a Chinese text and returns it, so later rows are held
    // against the first. Keyed rows may differ, as their key tells them apart.
    if (row.key.empty()) EXPECT_EQ(english.emplace(row.zh, row.en).first->second, row.en) << row.where << ": there is another English for " << row.zh;
  }
}

TEST(Catalogue, EveryLetterCanBeDrawn) {
  ASSERT_TRUE(stage::setFonts("font/latin.ttf", "font/han.ttf"));
  for (const Row& row : rows()) EXPECT_TRUE(stage::canShow(row.zh + row.en)) << row.where;
}

TEST(Catalogue, HasEveryKeyThatTheCodeNames) {
  std::set<std::string> keys;
  for (const Row& row : rows()) keys.insert(row.key);
  // The second group matches if a further argument follows that opens no brace. The blank inside
  // its class matters: without it, LANG("KEY", {{...}}) would match too, with the blank taken for
  // the argument.
  const std::regex call(R"re(LANG\("([A-Z0-9_]+)"(, *[^{ )])?)re");
  for (const auto& path : filesBelow("src", ".cpp")) {
    const std::string code = read(path);
    for (std::sregex_iterator it(code.begin(), code.end(), call), end; it != end; ++it) {
      const std::string key = (*it)[1];
      // Keys are sorted, so the first one not below the stem begins with it if any does: "STEM_"
      // finds "STEM_2".
      const auto next = keys.lower_bound(key);
      const bool goes_on = (*it)[2].matched;  // LANG("STEM_", 3)
      EXPECT_TRUE(goes_on ? next != keys.end() && next->starts_with(key) : keys.contains(key)) << path << ": " << key;
    }
  }
}

// What is told in so many words is English, or Chinese, to everybody.
TEST(Catalogue, HasARowForWhateverPlayersAreTold) {
  // Takes the whole statement up to its semicolon, over line ends too. A literal in it is reported
  // if two words of two letters or more stand side by side, which a key in capitals and
  // underscores does not have.
  const std::regex tells(R"re(((message|toast|alert|translated|setText|setRich|setHint|setTitle)\(|\.text = )[^;]*;)re"),
      words(R"re("[^"\n]*[A-Za-z]{2} [A-Za-z]{2}[^"\n]*")re");
  for (const char* ending : {".cpp", ".h"})
    for (const auto& path : filesBelow("src/app", ending))
      for (const auto& told : found(read(path), tells))
        for (const auto& text : found(told, words)) ADD_FAILURE() << path << " tells players " << text << ": write LANG(\"...\")";
}

void eachText(const nlohmann::json& node, const std::function<void(const std::string&)>& visit) {
  if (node.is_string()) visit(node.get<std::string>());
  if (node.is_structured())
    for (const auto& child : node) eachText(child, visit);
}

// A Chinese text in a layout, in the gallery's code or in the server's needs a row without a key, or players who read English see Chinese.
TEST(Catalogue, TranslatesLayoutsAndTheServer) {
  std::set<std::string> translated;
  for (const Row& row : rows())
    if (row.key.empty()) translated.insert(row.zh);
  const auto check = [&](const fs::path& path, const std::string& text) {
    // Bytes of UTF-8 outside ASCII have the top bit set, so a curly quote counts as Chinese here
    // as well.
    const bool chinese = std::any_of(text.begin(), text.end(), [](char c) { return c & 0x80; });
    EXPECT_TRUE(!chinese || translated.contains(text)) << path << ": add ," << text << ",... to a file in res/text";
  };
  for (const auto& path : filesBelow("res/layout", ".json"))
    eachText(nlohmann::json::parse(read(path), nullptr, false), [&](const std::string& text) { check(path, text); });
  for (const char* folder : {"src/gallery", "tests/server"})
    for (const char* ending : {".cpp", ".h"})
      for (const auto& path : filesBelow(folder, ending))
        for (const auto& text : found(read(path), std::regex(R"re("([^"\n]*)")re"))) check(path, text.substr(1, text.size() - 2));
}

// A key that nobody reads does nothing, in silence: it is misspelt, or the page that lists them has been forgotten.
TEST(Catalogue, LayoutsUseTheKeysThatTheirPageLists) {
  std::set<std::string> listed;
  for (const auto& code : found(read("res/layout/README.md"), std::regex("`[^`]*`")))
    for (const auto& word : found(code, std::regex("[a-z_]+"))) listed.insert(word);
  // What a template asks for becomes a key that a layout may set: "${width" is cut to "width".
  for (const auto& path : filesBelow("res/layout/template", ".json"))
    for (const auto& asked : found(read(path), std::regex(R"(\$\{?[a-z_0-9]+)"))) listed.insert(asked.substr(asked.find_first_not_of("${")));
  for (const auto& path : filesBelow("res/layout", ".json")) {
    const std::function<void(const nlohmann::json&)> check = [&](const nlohmann::json& node) {
      for (const auto& [key, value] : node.items()) {
        // Items of an array have their index for a key, which nobody lists.
        EXPECT_TRUE(node.is_array() || listed.contains(key)) << path << ": " << key;
        // The key tracks must be listed itself, but what lies under it is not looked into.
        if (value.is_structured() && key != "tracks") check(value);
      }
    };
    check(nlohmann::json::parse(read(path), nullptr, false));
  }
}

}  // namespace
