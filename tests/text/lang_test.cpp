/*
 * Feeds small tables to lang::add as text and checks what LANG and translated give back. The
 * loaded texts are shared state, so the fixture calls lang::load() before and after each test to
 * drop the rows of the last one. Complaints about a table are announced with expectMissing before
 * the call that causes them.
 */
#include "app/config/lang.h"

#include <gtest/gtest.h>

#include "app/system/node_ext.h"
#include "stage/layout.h"
#include "stage/list.h"
#include "stage/loop.h"

namespace {

constexpr std::string_view file = R"(key,zh,en
PROGRESS,$now/$max,$now of $max
NUMBERS,$num $num1 $num12,$num $num1 $num12
STEM_2,"<$text>“二”, ""$num""",
,小仓库,Small Store
)";

struct Lang : testing::Test {
  void SetUp() override { lang::load(); }
  void TearDown() override { lang::load(); }
};

TEST_F(Lang, FillsValuesOnceAndLongNamesFirst) {
  lang::add("test.csv", file);
  EXPECT_EQ(LANG("PROGRESS", {{"now", 3}, {"max", 10}}), "3/10");
  EXPECT_EQ(LANG("PROGRESS", {{"now", 3}}), "3/$max");
  // Values are not searched again: the $max inside now stays as it is.
  EXPECT_EQ(LANG("PROGRESS", {{"now", "$max %d"}, {"max", "100%"}}), "$max %d/100%");
  // num12 is not given, so the longest name that fits is num1, and the 2 stays as text.
  EXPECT_EQ(LANG("NUMBERS", {{"num", 1'000'000}, {"num1", 0.5}}), "1000000 0.5 0.52");
  // A double could not hold this number exactly, so it shows that integers stay integers.
  EXPECT_EQ(LANG("STEM_", 2, {{"text", "og"}, {"num", 12'345'678'901'234'567}}), "<og>“二”, \"12345678901234567\"");
}

TEST_F(Lang, AnotherLanguageReplacesTextsOfKeysLayoutsAndTables) {
  lang::add("test.csv", file, "en");
  EXPECT_EQ(LANG("PROGRESS", {{"now", 3}, {"max", 10}}), "3 of 10");
  // The row's English cell is empty, so the Chinese one stands in.
  EXPECT_EQ(LANG("STEM_2"), "<$text>“二”, \"$num\"");  // not translated yet
  EXPECT_EQ(lang::translated("小仓库"), "Small Store");
  EXPECT_EQ(lang::translated("大仓库"), "大仓库");
  lang::load();
  EXPECT_EQ(lang::translated("小仓库"), "小仓库");
}

TEST_F(Lang, ReachesTheRowsThatAListMakesLater) {
  lang::add("test.csv", file, "en");
  const auto layout =
      stage::buildLayout({{"nodes", {{{"is", "list"}, {"name", "list"}, {"item", {{"nodes", {{{"is", "label"}, {"name", "txt"}, {"text", "小仓库"}}}}}}}}}});
  translate(*layout);
  EXPECT_EQ(layout->child<stage::List>("list")->append()->child<stage::Label>("txt")->text(), "Small Store");
}

TEST_F(Lang, NamesWhatIsWrongAndKeepsTheRest) {
  EXPECT_FALSE(lang::has("NO_SUCH_KEY"));
  stage::expectMissing("text", "NO_SUCH_KEY");
  EXPECT_EQ(LANG("NO_SUCH_KEY", {{"num", 1}}), "");

  stage::expectMissing("text", "bad.csv:3: another number of cells than the first line");
  stage::expectMissing("text", "bad.csv:5: this key is there twice");
  stage::expectMissing("text", "bad.csv:6: a quote never ends");
  lang::add("bad.csv", "key,zh,en\nTEST_A,甲,A\nTEST_B,乙\nTEST_C,丙,C\nTEST_A,丁,D\nTEST_E,\"戊,E\n");
  EXPECT_EQ(LANG("TEST_A") + LANG("TEST_C"), "甲丙");
  EXPECT_FALSE(lang::has("TEST_E"));
}

}  // namespace
