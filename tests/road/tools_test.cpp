// The translators' workbench and the module map: what goes out comes back as the game's texts.
#include <filesystem>
#include <fstream>

#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/config/translation.h"
#include "app/csv/csv.h"
#include "app/csv/tables/item.h"
#include "app/module/tools/module_graph.h"
#include "app/module/tools/word_list.h"
#include "app/module/tools/workbench.h"
#include "app/system/file.h"
#include "road/walk.h"
#include "stage/files.h"
#include "stage/large.h"

namespace {

namespace fs = std::filesystem;

// Each test begins with an empty bench folder and the game's own language. Languages and tables
// are shared by the whole process, so the destructor loads the configured ones again after the
// folder is gone.
struct Tools : Walk {
  Tools() {
    fs::remove_all(home);
    lang::load();
  }
  ~Tools() override {
    fs::remove_all(home);
    lang::load(app.config.game.USE_LANG);
    csv::load();
  }
  // Binary mode keeps tabs and line ends as they were written, so texts can be compared byte by
  // byte.
  static std::string read(const fs::path& path) {
    std::ifstream in(path, std::ios::binary);
    return std::string(std::istreambuf_iterator(in), {});
  }
  // The temporary stream is closed at the end of the statement, so the next call already finds the
  // whole text. The folder has to exist beforehand.
  static void write(const fs::path& path, const std::string& text) { std::ofstream(path, std::ios::binary) << text; }
  // Hands over the log and empties it, so each check sees only the lines since the last call, each
  // ended by a bar.
  std::string said() { return std::exchange(log, ""); }

  // The order of these three fields matters: bench is built from home and its callback writes to
  // log, so both must come before it.
  const fs::path home = fs::path(helper::file::writablePath()) / "bench";
  std::string log;
  Workbench bench{home, home / "res", [this](const std::string& line) { log += line + "|"; }};
};

}  // namespace

TEST_F(Tools, ALanguageIsANameAndNoPath) {
  for (const auto name : {"", "../x", "x;ls", "a b", "法语", "."}) EXPECT_FALSE(bench.add(name)) << name;
  EXPECT_TRUE(bench.add("pt-BR"));
  EXPECT_EQ(bench.languages(), std::vector<std::string>{"pt-BR"});
}

// A layout's text, a table's and one with a key are translated in a spreadsheet, and the game shows them.
TEST_F(Tools, WhatIsTranslatedIsShown) {
  ASSERT_TRUE(bench.add("latin"));
  const std::string table(csv::item(1)->name);
  // Plays the translator: exports, finds the row by its key, keeps the key and the source text,
  // puts the translation in the third column and imports the result.
  const auto translate = [&](const std::string& type, const std::string& key, const std::string& text) {
    bench.exportTexts("latin", type, true);
    const std::string sheet = read(home / "latin/export" / (type + ".xls"));
    const auto at = sheet.find(key + "\t");
    EXPECT_NE(at, sheet.npos) << type;
    const auto line = sheet.substr(at, sheet.find('\n', at) - at);
    EXPECT_GE(std::ranges::count(line, '\t'), type == "text_lang" ? 2 : 3) << line;  // the places stand behind the column for the translation
    write(home / "latin/translate" / (type + ".txt"), line.substr(0, line.find('\t', key.size() + 1)) + "\t" + text + "\r\n");
    bench.importTexts("latin", type);
  };
  // The cell is quoted as a spreadsheet does it: the outer quotes go and each doubled quote
  // becomes one.
  translate("ui_lang", translation::keyOf("排队进场"), "\"Say \"\"it's\"\" fine\"");
  // A backslash followed by n becomes a line break, while the lone one at the end stays a
  // backslash.
  translate("csv_lang", translation::keyOf(table), "Aurum\\nand a slash\\");
  translate("text_lang", "GAME_VERSION", "Versio ");
  EXPECT_EQ(log.find("<r>"), log.npos) << log;

  fs::create_directories(home / "res/lang");
  for (const auto type : {"ui_lang", "csv_lang", "text_lang"}) fs::copy_file(home / "latin/tables" / type, home / "res/lang" / type);
  // The path has to be known before lang::load looks for the language, and the tables are loaded
  // after it so that their names come out translated.
  stage::addPath((home / "res").string(), true);
  lang::load("latin");
  csv::load();
  EXPECT_EQ(translation::ofLayout("排队进场"), "Say \"it's\" fine");
  EXPECT_EQ(csv::item(1)->name, "Aurum\nand a slash\\");
  EXPECT_EQ(LANG("GAME_VERSION"), "Versio ");
  EXPECT_EQ(translation::ofLayout("OK"), "OK");
  lang::load();  // the game's own language has no need of them
  EXPECT_EQ(translation::ofLayout("排队进场"), "排队进场");
}

// Redrawn pictures become a sheet and a strip of letters that layouts can show.
TEST_F(Tools, RedrawnPicturesArePacked) {
  ASSERT_TRUE(bench.add("fr"));
  bench.exportTexts("fr", "word_pic", false);
  const auto picture = stage::findFile("ui/asset/blue_guang.png");
  ASSERT_TRUE(picture);
  const fs::path pic = home / "fr/pic";
  fs::create_directories(pic / "factory/old");
  for (const char* to : {"battle_ctrl/go.png", "font/price-0.png", "font/price-1.png", "factory/bread.png", "factory/old/bun.png"})
    fs::copy_file(*picture, pic / to);
  // Throws away what the export said, so that the next check sees the import alone.
  said();
  bench.importTexts("fr", "word_pic");
  EXPECT_EQ(said(), "copy files....|pack fonts....|pack battle ctl....|<g>done!|");
  stage::addPath((home / "res").string(), true);
  EXPECT_GT(stage::make<stage::Sprite>("#battle_ctrl/go")->size().w, 0);
  EXPECT_TRUE(stage::findFile("icon/factory/bread.png"));
  EXPECT_FALSE(fs::exists(home / "res/icon/factory/old"));
  // Two pictures of equal width, price-0 and price-1, make a strip twice as wide as one.
  const float one = stage::make<stage::Sprite>("ui/asset/blue_guang.png")->size().w;
  EXPECT_EQ(stage::make<stage::Sprite>("ui/font/price.png")->size().w, 2 * one);
  stage::finishPictures();  // before their folder goes
}

// The native layer's texts come from files that are read, never run.
TEST_F(Tools, TextsOfTheNativeLayerAreData) {
  ASSERT_TRUE(bench.add("fr"));
  bench.exportTexts("fr", "error_lang", false);
  EXPECT_NE(said().find("not exists!"), std::string::npos);
  write(home / "fr/external/string_data_error_msg",
        "string_error_msg = {}\nstring_error_msg[10] = '第十\\n行'\nos.execute('rm -rf /')\nstring_error_msg[2] = '二'\nstring_error_msg[3] = 'ascii'");
  bench.exportTexts("fr", "error_lang", false);
  EXPECT_NE(said().find("error_msg:3|"), std::string::npos);
  const auto sheet = read(home / "fr/export/error_lang.xls");
  // Rows are sorted as numbers; as text, 10 would come before 2.
  EXPECT_LT(sheet.find("2\t"), sheet.find("10\t"));
  // Key 2 comes twice and the later row wins. Key 7 has no third column, so its second one is
  // kept. The result is ordered by number, not by row.
  write(home / "fr/translate/error_lang.txt", "10\tx\tdix\n2\tx\tdeux\n2\tx\tDeux\n7\tkept");
  bench.importTexts("fr", "error_lang");
  EXPECT_EQ(read(home / "fr/tables/error_lang"),
            "string_error_msg = {}\nstring_error_msg[2] = 'Deux'\nstring_error_msg[7] = 'kept'\nstring_error_msg[10] = 'dix'");
}

TEST_F(Tools, TheMapFollowsEachModuleOnce) {
  fs::create_directories(home / "app/b");
  // a.cpp and a.h are one module, so the include between them is no edge, and neither are the
  // repeated one, the system header and the file that does not exist. What remains is a ring: a to
  // b.c to d to a.
  write(home / "app/a.cpp", "#include \"app/a.h\"\n#include \"app/b/c.h\"\n#include \"app/b/c.h\"\n#include \"app/gone.h\"\n");
  write(home / "app/a.h", "#include <map>\n");
  write(home / "app/b/c.h", "#include \"app/d.h\"\n");
  write(home / "app/d.h", "#include \"app/a.h\"\n");
  const auto modules = tools::scan(home / "app");
  std::string way;
  const auto note = [&](const std::string& from, const std::string& to, int depth) {
    // Cuts the leading "app." from both names and adds the depth, so "a>b.c0" is an edge at depth
    // 0.
    way += from.substr(4) + ">" + to.substr(4) + std::to_string(depth) + " ";
  };
  tools::follow(modules, "app.a", tools::Way::includes, note);
  // The edge from d back to a is noted, but a is not entered again; otherwise the ring would never
  // end.
  EXPECT_EQ(way, "a>b.c0 b.c>d1 d>a2 ");
  way.clear();
  tools::follow(modules, "app.a", tools::Way::included_by, note);
  EXPECT_EQ(way, "a>d0 d>b.c1 b.c>a2 ");
}

TEST_F(Tools, TheWordListKnowsWhatIsShared) {
  // Names with a part that starts with an underscore are dropped, as are those whose last part is
  // exactly new or ctor; b.newer only begins like one and stays.
  EXPECT_EQ(tools::wordList({"LANG.OK", "helper._own", "_x.y", "a.new", "b.ctor", "b.newer"}), "\t\t<word>LANG.OK</word>\n\t\t<word>b.newer</word>\n");
  const auto all = tools::words();
  for (const std::string name : {"LANG.OK", "GameCmd_pb.LOGIN", "csv.item.name", "scene.LoginScene"}) EXPECT_EQ(std::ranges::count(all, name), 1) << name;
}
