/*
 * Checks that queries, quality codes and settings come out as expected, and what happens to values
 * that don't fit.
 */
#include "app/config/config.h"

#include <gtest/gtest.h>

#include "app/comm/md5.h"
#include "app/config/keys.h"

TEST(Config, TextsArriveWholeInAQuery) {
  const UrlConfig url;
  // Escaping keeps the & in the first value from starting a new field; the timestamp is too large
  // for 32 bits.
  EXPECT_EQ(fillUrl(url.GET_SELECT_ZONE, {"a&b=1 %", 60020001, 9, int64_t(1798726176000), "f00d", "20180401.001.0", "1.0"}),
            "server/select_zone?account=a%26b%3D1%20%25&channel=60020001&bigzone=9&timestamp=1798726176000&sign=f00d&version=20180401.001.0&app_version=1.0");
  // Too few values, text for a number, and too many: each must throw rather than give a wrong
  // query.
  EXPECT_THROW(fillUrl(url.GET_SELECT_ZONE, {"a"}), std::logic_error);
  EXPECT_THROW(fillUrl("x?a=%d", {"a"}), std::logic_error);
  EXPECT_THROW(fillUrl("x?a=%d", {1, 2}), std::logic_error);
}

TEST(Config, QualityCodesAndMarkupKeys) {
  struct Case {
    int code, before;
    std::string_view tag;
  };
  // The codes have gaps: before 20 comes 12 and before 40 comes 33, so subtracting one won't do.
  for (const auto& [code, before, tag] :
       {Case{0, 0, "~"}, {10, 0, "!"}, {13, 0, "!"}, {20, 12, "@"}, {23, 22, "@"}, {40, 33, "$"}, {4, 0, "$"}, {90, 0, "w"}}) {
    EXPECT_EQ(qualityBefore(code), before) << code;
    EXPECT_EQ(QUALITY_RICH_TAG(code), tag) << code;
    EXPECT_EQ(QUALITY_COLOR(code), RICH_COLOR(tag).color) << code;
  }
  EXPECT_EQ(RICH_COLOR("no such key").color, COLOR_WHITE);
}

TEST(Config, ASettingChangesForOneRun) {
  GameConfig game;
  EXPECT_TRUE(game.set("HEARTBEAT_TIME", "5") && game.set("IS_SKIP_GUIDE", "true") && game.set("USE_LANG", "en") && game.set("ZORDER_LEVEL.POP", "7"));
  EXPECT_EQ(game.HEARTBEAT_TIME, 5);
  EXPECT_TRUE(game.IS_SKIP_GUIDE);
  EXPECT_EQ(game.USE_LANG, "en");
  EXPECT_EQ(game.ZORDER_LEVEL.POP, 7);
  EXPECT_TRUE(game.set("PARTNER_LOGOS", "[]") && game.set("LAN_ADD", R"(["Mars"])") && game.set("TALENT_MARKET_PRICE", R"([{"num": 5, "type": 2}])"));
  EXPECT_TRUE(game.PARTNER_LOGOS.empty() && game.LAN_ADD == std::vector<std::string>{"Mars"} && game.TALENT_MARKET_PRICE.front().num == 5);
  // All four must be refused, as a single true would make the whole true. A word without brackets
  // is no list.
  EXPECT_FALSE(game.set("HEARTBEAT_TIME", "5s") || game.set("NO_SUCH", "1") || game.set("IS_SKIP_GUIDE", "maybe") || game.set("LAN_ADD", "Mars"));
  EXPECT_EQ(game.HEARTBEAT_TIME, 5);
}

TEST(Config, EveryChannelHasItsKey) {
  // at() throws for a channel without a key, so a channel added without one fails here.
  for (const auto& [name, type] : Config().channel) EXPECT_EQ(keys().channel.at(std::string(name)).size(), 32u) << name;
  EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
}
