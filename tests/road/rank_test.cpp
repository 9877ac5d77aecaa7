// The league, its market, and what a season brings.
#include "app/net/commands/rank.h"

#include <map>

#include "app/global/doors.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/helper/mystring.h"
#include "app/module/match/doors.h"
#include "app/module/rank/doors.h"
#include "app/module/rank/pie.h"
#include "proto/guide.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "server/ranking.h"

using namespace LogicMsg_pb;

namespace {

// Plays the league, the end of a season and the market on the client, while commands to the server
// make time, fans and seasons happen. A league is either the server's own or a list made by the
// test and pushed to the window. When a season ends, the server changes tier and money at once,
// but the player first sees a result, and his coins move when he has closed it. Many checks
// therefore come in pairs, one before and one after that tap.
class Rank : public Hub {
 protected:
  // The server's own record: a change made here counts at the next season.
  Player& me() { return server.player("oldann"); }
  // The client's window with a league that the test has made: so many companies of a tier.
  void showLeague(int tier, int companies) {
    RankMsg answer;
    answer.set_rank_id(tier);
    answer.set_count_time(int32_t(server.now() + 1000));
    for (int i = 1; i <= companies; ++i) {
      auto& one = *answer.add_list();
      one.set_index(i);
      one.set_id(i);
      // The mark inside the name must not reach the screen: C<|>20 is read as C20 further down.
      one.set_name("C<|>" + std::to_string(i));
      // Falls from 999 at the first place, so the order of the values agrees with the places.
      one.set_value(1000 - i);
    }
    server.tell("push RANK_GET_LIST " + answer.ShortDebugString());
    // Longer lists get more time: 20 companies have 1.3 seconds, so that the last row is there
    // before rows() reads.
    play(0.1 + 0.06 * companies);
  }
  // Its rows from above: places as numbers, "reward" and "zone".
  std::string rows() {
    std::string all;
    for (const auto& item : node<stage::List>("list_rank")->items()) {
      const auto& name = item->name();
      // place_12 becomes "12 ". A row of an unexpected name becomes "? " and spoils the comparison
      // instead of being passed over.
      all += name == "module_reward" ? "R " : name == "panel_module_show" ? "| " : name.starts_with("place_") ? name.substr(6) + " " : "? ";
    }
    return all;
  }
};

RankChangNotify result(int before, int after, int place = 3) {
  RankChangNotify news;
  news.set_pre_rank_id(before);
  news.set_rank_id(after);
  news.set_index(place);
  // The first pair settles the type of the list, so the second can be written with braces alone.
  for (const auto& [item, count] : {std::pair(1, 9000), {2, 20}}) {
    auto& reward = *news.mutable_rewards()->add_list();
    reward.set_type_id(item);
    reward.set_num(count);
  }
  return news;
}
OPENED_WITH(doors::leagueResult.path, [](Player&) { return Args{result(7, 8)}; });
OPENED_WITH(doors::marketResult.path, [](Player&) {
  RankCompanyNotify news;
  news.set_index(2);
  news.set_ratio(1234);
  for (const int item : {1, 2, 9, 10, 11, 22201, 22024}) {
    auto& reward = *news.mutable_rewards()->add_list();
    reward.set_type_id(item);
    reward.set_num(5);
  }
  return Args{news};
});

}  // namespace

TEST_F(Rank, EachZoneBeginsWithWhatItBrings) {
  enterHub("oldann");
  doors::rankings();
  play(2);
  picture("league");
  // Each text is the list from top to bottom. In tier 5 the places 1 to 14 are followed by "| R |
  // R 15 16": the zone in the middle has its reward but no company. Tier 24 has no dividing row
  // between place 5 and the next reward, though tier 18 has one.
  const struct {
    int tier, companies;
    const char* rows;
  } cases[] = {
      {3, 15, "R 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 "},
      {5, 16, "R 1 2 3 4 5 6 7 8 9 10 11 12 13 14 | R | R 15 16 "},
      {18, 20, "R 1 2 3 4 5 | R 6 7 8 9 10 11 12 13 14 15 16 | R 17 18 19 20 "},
      {24, 20, "R 1 2 3 4 5 R 6 7 8 9 10 11 12 13 14 15 16 | R 17 18 19 20 "},
  };
  for (const auto& one : cases) {
    // The window stays open, so each push must replace all the rows of the league before.
    showLeague(one.tier, one.companies);
    EXPECT_EQ(rows(), one.rows) << one.tier;
  }
  EXPECT_EQ(node<stage::Label>("place_20/module/company_name")->text(), "C20");  // nobody is taller than the others
  // A company alone in its tier sees panel_not.
  showLeague(7, 1);
  EXPECT_TRUE(shows("panel_not"));
  picture("alone");
}

// The season ends while the window is open: who has won enough moves up, and his coins are counted when the result has closed.
TEST_F(Rank, ASeasonEnds) {
  enterHub("oldann");
  tap("img_rank");
  play(3);
  const int tier = me().info().rank_id();
  EXPECT_EQ(tier, 13);
  // Set on the server before the season ends; it is enough to go from tier 13 to 14.
  me().info().set_fans(2990);
  const auto before = coins();
  server.tell("season");
  play(3);
  picture("result");
  EXPECT_EQ(me().info().rank_id(), tier + 1);
  // The server has already moved him up, but the coins on the screen still stand where they were.
  EXPECT_EQ(coins(), before);
  // A tap beside the result doesn't close it, only its button does.
  tapAt({8, 8});
  EXPECT_TRUE(shows("RankLayer_texiao"));
  tap("diban_2/diban_3");
  play(1);
  picture("flight");
  play(4);
  EXPECT_FALSE(shows("RankLayer_texiao"));
  EXPECT_NE(coins(), before);
  server.tell("push RANK_ZONE_NOTIFY id: 1");
  play(1);
  picture("zone_up");
  // An empty answer means that nothing lies over the button, so it can be tapped while the notice
  // shows.
  EXPECT_EQ(hindrance(*node("btn_fang"), node("btn_fang")->worldCentre()), "") << "whoever is busy goes on";
  play(2);
  server.tell("push RANK_ZONE_NOTIFY id: 2");
  play(1);
  picture("zone_down");
}

TEST_F(Rank, ACompanyThatStaysInItsTierKeepsItsFans) {
  enterHub("oldann");
  const int tier = me().info().rank_id();
  std::map<std::string, int> before;
  // Names and fans are noted before the season, because the group is made up anew by it.
  for (const auto& company : ranking::group(tier)) before[company.name()] = company.value();
  server.tell("season");
  size_t stayed = 0;
  for (const auto& company : ranking::group(tier))
    if (const auto known = before.find(company.name()); known != before.end()) {
      ++stayed;
      EXPECT_GE(company.value(), known->second) << company.name();
    }
  // If nobody stayed, the loop would have compared nothing; if all stayed, nobody would have
  // changed tiers.
  EXPECT_GT(stayed, 3);
  EXPECT_LT(stayed, before.size()) << "some went up or down";
}

// The first time, the secretary explains the places, and a tap anywhere leads on.
TEST_F(Rank, TheSecretaryExplainsThem) {
  const struct {
    const char *account, *window;
    int level, lesson;
  } cases[] = {{"ann", doors::rankings.path, 9, FunGuideType::Rank}, {"bob", doors::gameMatch.path, 12, FunGuideType::Match}};
  for (const auto& one : cases) {
    auto& player = server.player(one.account);
    player.create(1);
    player.info().set_level(one.level);
    auto& over = *player.of<GuideStatusList>().mutable_list();
    // Taken out of the finished guides, the lesson counts as not yet given. It has to be in the
    // list, since erase needs an element that exists.
    over.erase(std::ranges::find(over, one.lesson, &GuideStatus::guide_id));
    enterHub(one.account);
    openModule(one.window);
    play(3);
    EXPECT_EQ(global->guide.now_guide, one.lesson) << one.window;
    // The limit of 20 taps turns a lesson that stands still into a failure below instead of an
    // endless loop.
    for (int taps = 0; taps < 20 && global->guide.now_guide == one.lesson; ++taps) {
      picture(std::string("lesson_") + one.account + std::to_string(taps));
      tapAt({480, 300});
      play(1);
    }
    EXPECT_TRUE(global->guide.isGuideOver(one.lesson)) << one.window;
  }
}

// Whoever does what his tier asks for needn't wait for the season's end.
TEST_F(Rank, TheFastTrack) {
  server.player("ann").create(1);
  server.player("ann").info().set_level(5);
  enterHub("ann");
  doors::rankings();
  play(3);
  picture("first_look");
  auto& ann = server.player("ann");
  EXPECT_EQ(ann.info().rank_id(), 1);
  // Still too few: no result may come. After the next command it comes at once, without any
  // season, and the tier goes from 1 to 2.
  server.tell("fans 19");
  play(1);
  EXPECT_FALSE(shows("RankLayer_texiao"));
  server.tell("fans 25");
  play(3);
  picture("fast_track");
  EXPECT_EQ(ann.info().rank_id(), 2);
  EXPECT_EQ(read("txt_des2"), LANG("RANK_UP_DES_1_NEXT"));
}

TEST_F(Rank, AResultWaitsForTheLevelUp) {
  enterHub("oldann");
  doors::rankings();
  play(1);
  tapAt({4, 4});
  play(1);
  // As much of item 6 as the next level asks for, so that the level-up window stands when the
  // season ends.
  server.tell("give 6 " + std::to_string(me().info().next_exp()));
  play(2);
  ASSERT_TRUE(shows("special_lv_up"));
  server.tell("season");
  play(1);
  // The result is held back until the level-up has been tapped away.
  EXPECT_FALSE(shows("RankLayer_texiao"));
  tapAt({4, 4});
  play(3);  // until what the level has brought has landed
  EXPECT_TRUE(shows("RankLayer_texiao"));
  play(3);
  // A newer one takes its place, and what waited for the first is shown all the same.
  server.tell("season");
  play(4);
  EXPECT_TRUE(shows("RankLayer_texiao"));
  tap("diban_2/diban_3");
  play(5);
  EXPECT_FALSE(shows("RankLayer_texiao") || global->pop.getGetGameState());
  // Two seasons and a level have paid by now. The shown coins agree with the server only if
  // nothing was lost with the result that was replaced.
  EXPECT_EQ(coins(), helper::mystring::grouped(me().info().money()));
}

TEST_F(Rank, WhoeverSleptThroughTheSeasonsEndHearsOfItInTheMorning) {
  enterHub("oldann");
  // He has to be offline before the seasons end, so that the news can reach him only when he
  // enters again.
  app.net.is_running = false;
  app.net.disconnect();
  app.net.reset();
  play(0.2);
  for (int nights = 0; nights < 2; ++nights) server.tell("season");
  enterHub("oldann");
  play(1);
  ASSERT_TRUE(shows("RankLayer_texiao"));
  play(3);
  tap("diban_2/diban_3");
  play(5);
  EXPECT_FALSE(shows("RankLayer_texiao"));  // one result, the last
}

TEST(Pie, SlicesFillTheCircle) {
  // Shares are parts of 10,000: 5000 gives 180 degrees.
  EXPECT_EQ(pie::angles({5000, 3000, 2000}), (std::vector{180, 108, 72}));
  // 9990 would be 359.64 degrees and 10 would be 0.36. The small slice still gets one whole
  // degree, zero stays zero, and the sum is 360.
  EXPECT_EQ(pie::angles({9990, 10, 0}), (std::vector{359, 1, 0}));
  // A slice is drawn from pieces of less than 180 degrees. They begin at 20, end at 20 + angle and
  // leave no gap, though they may overlap. A full circle needs at least three, as two of 179 reach
  // only 358.
  for (const int angle : {1, 90, 179, 180, 200, 349, 350, 355, 360}) {
    const auto pieces = pie::pieces(20, angle);
    EXPECT_EQ(pieces.front().from, 20);
    EXPECT_EQ(pieces.back().from + pieces.back().degrees, 20 + angle);
    for (size_t i = 0; i < pieces.size(); ++i) {
      EXPECT_LT(pieces[i].degrees, 180);
      if (i) {
        EXPECT_LE(pieces[i].from, pieces[i - 1].from + pieces[i - 1].degrees);
      }
    }
  }
}

TEST_F(Rank, TheMarketIsAPie) {
  enterHub("oldann");
  doors::rankings();  // takes part from now on
  play(1);
  tapAt({4, 4});
  play(1);
  tap("img_market");
  play(2);
  picture("market");
  tap("panel_click");
  play(1);
  picture("pie");
  tap("arrow_2");
  play(0.5);
  picture("pie_2");
  tap("btn_change_2");
  play(0.5);
  picture("games");
  const auto list = node<stage::List>("panel_2/list");
  const auto first = list->items()[0]->name();
  tap(first);
  play(1);
  picture("games_open");
  EXPECT_TRUE(shows("list_game"));
  // The same row closes what it has opened.
  tap(first);
  EXPECT_FALSE(shows("list_game"));
  tapAt({4, 4});
  play(1);

  server.tell("season");
  play(4);
  tap("diban_2/diban_3");
  play(3);
  tap("img_market");
  play(1.5);
  picture("settled");
  EXPECT_TRUE(shows("reward1"));
  tapAt({4, 4});
  play(2);
  // Once the settled rewards are tapped away, the market itself is shown again.
  EXPECT_TRUE(shows("panel_m1"));
}
