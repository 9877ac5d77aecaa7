// Tables from a file's text to the answer at a call site.
#include <gtest/gtest.h>

#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/engine.h"
#include "app/csv/tables/game.h"
#include "stage/loop.h"

namespace {

// An absent row is answered with the defaults seen here: the icon becomes "icon_lost", the name
// stays empty and the rate is 0.
struct Thing {
  csv::Number id, lv;
  csv::Text name, icon = csv::lost_icon;
  csv::Real rate;
};

struct Tables : testing::Test {
  Tables() {
    // The handler holds a pointer to this fixture, so it must not outlive it: the destructor puts
    // the former one back.
    stage::onLog = [this](std::string_view line) { log.emplace_back(line); };
  }
  ~Tables() override { stage::onLog = before; }
  void read(std::string text) {
    things.read(std::move(text), "thing.csv");
    things.finish();
  }
  // Initialised before the constructor's body runs, so it still holds the handler from before the
  // test.
  std::function<void(std::string_view)> before = stage::onLog;
  std::vector<std::string> log;
  // The third list names the key, so a row is found by id and lv together.
  csv::Table<Thing> things{
      "thing",
      {{"id", csv::Kind::number}, {"lv", csv::Kind::number}, {"name", csv::Kind::text}, {"icon", csv::Kind::text}, {"rate", csv::Kind::real}},
      {"id", "lv"},
      {}};
};
const std::string head = "id:number,lv:number,name:text,icon:text,rate:real\n";

}  // namespace

TEST_F(Tables, FindRowsByNumbersAndTexts) {
  csv::load();
  // Whatever load() logged is dropped, so the last check sees only what reading and looking up
  // say.
  log.clear();
  // The second row has doubled quotes, a comma and a line end inside one quoted cell, an empty
  // icon, and no line end after its last cell.
  read(head + "3,2,小仓库,store,0.5\r\n-3,2,\"a \"\"b\"\", c\nd\",,12");
  for (const auto& row : {things(3, 2), things("3", "2"), things(3, "2")}) EXPECT_EQ(row->name, "小仓库");
  EXPECT_EQ(things(-3, 2)->name, "a \"b\", c\nd");
  EXPECT_EQ(things(-3, 2)->rate, 12);
  // Half a key finds nothing, and "3.0" is not taken for 3.
  EXPECT_FALSE(things(3));
  EXPECT_FALSE(things(""));
  EXPECT_FALSE(things("3.0", 2));
  EXPECT_TRUE(log.empty());
}

TEST_F(Tables, ShowSomethingForAbsentRowsAndSaySoOnce) {
  const auto row = things(77, 1);
  // Cleared after the lookup, so the one line expected below must come from using the row, and
  // three uses must not repeat it.
  log.clear();
  EXPECT_EQ(row->name, "");
  EXPECT_EQ(row->icon, "icon_lost");
  EXPECT_EQ(row->rate, 0);
  EXPECT_EQ(log, std::vector<std::string>{"there is no row thing 77_1"});
}

TEST_F(Tables, SpeakThePlayersLanguage) {
  lang::load();
  lang::add("test.csv", "key,zh,en\n,测试仓库,Test Store\n", "en");
  read(head + "1,1,测试仓库,store,0\n2,1,没有翻译,store,0\n");
  lang::load();
  EXPECT_EQ(things(1, 1)->name, "Test Store");  // also after the texts were loaded anew
  EXPECT_EQ(things(2, 1)->name, "没有翻译");
}

TEST_F(Tables, KeepTheLaterOfTwoRows) {
  read(head + "1,1,old,,0\n2,1,other,,0\n1,1,new,,0\n");
  // The later row keeps its own place in the file: "other" comes before it, which is why things[1]
  // is "new".
  EXPECT_EQ(things(1, 1)->name, "new");
  EXPECT_EQ(things.size(), 2u);
  EXPECT_EQ(things[1].name, "new");
  EXPECT_EQ(things.rows(), 3u);  // the file's own rows are all there
  EXPECT_EQ(things.cell(0, 2), "old");
}

TEST_F(Tables, NameDamagedLinesAndReadTheRest) {
  const std::pair<std::string, std::string> cases[] = {
      {"1,1,a,b\n", "thing.csv:2: cells are missing"},
      {"1,1,a,b,0.5,c\n", "thing.csv:2: more cells than columns"},
      {"1,x,a,b,0.5\n", "thing.csv:2: a number is expected"},
      {"1,,a,b,0.5\n", "thing.csv:2: a number is expected"},
      {"1,99999999999999999999,a,b,0.5\n", "thing.csv:2: a number is expected"},
      {"1,1,\"a\"b,c,0.5\n", "thing.csv:2: something follows a closing quote"},
      {"1,1,\"a,b,0.5\n", "thing.csv:2: a quote never ends"},
  };
  for (const auto& [line, message] : cases) {
    // Without this the rows of the case before would still count in size().
    things.unload();
    log.clear();
    read(head + line + "5,1,whole,,1\n");
    EXPECT_EQ(log, std::vector<std::string>{message}) << line;
    EXPECT_EQ(things.size(), 1u) << line;
    EXPECT_EQ(things(5, 1)->name, "whole") << line;
  }
}

TEST_F(Tables, FollowTheColumnsOfTheFile) {
  read("name:text,id:number,colour:text,lv:number,rate:real\nfirst,1,red,2,0.5\n");
  EXPECT_EQ(things(1, 2)->name, "first");
  EXPECT_EQ(log, (std::vector<std::string>{"thing.csv:1: the column colour is unknown", "thing.csv:1: the column icon is missing"}));
}

TEST(GameTables, AnswerByMoreThanTheirKey) {
  EXPECT_EQ(csv::game(110000 + 1036)->scope, 4);
  EXPECT_EQ(csv::game(7001)->type, 7);
  // list() takes the first part of the key alone, where a plain call with 15 finds no row.
  EXPECT_EQ(csv::engine.list(15).size(), 3u);
  EXPECT_EQ(csv::engine(15, 1)->name, "主机引擎");
  EXPECT_FALSE(csv::engine(15));
  EXPECT_FALSE(csv::engine(31, 1));
}

TEST(GameTables, ShowTheirCellsByPlace) {
  using csv::getCell;
  EXPECT_EQ(csv::getRowColCount("game_type"), std::pair(17, 4));
  EXPECT_EQ(csv::getRowColCount("recharge"), std::pair(0, 0));
  EXPECT_EQ(getCell("game_type", 0, 1), "name");
  EXPECT_EQ(getCell("game_type", 1, 1), "");
  // Row 0 holds the column names and the data starts at row 2, so 17 rows mean 15 types, the last
  // in row 16.
  EXPECT_EQ(getCell("game_type", 2, 0), "1");
  EXPECT_EQ(getCell("game_type", 16, 1), "休闲");
  for (const auto& [row, column] : {std::pair(17, 0), {2, 4}, {2, -1}, {-1, 0}}) EXPECT_EQ(getCell("game_type", row, column), "");
}
