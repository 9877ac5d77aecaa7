// The titles of the game match.
#include "app/net/commands/match.h"

#include "app/module/match/doors.h"
#include "proto/logic.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"

using namespace LogicMsg_pb;

namespace {

using Match = Hub;

// Fills everything a title's window shows with fixed values, so that the type alone decides what
// is read there.
GameMatchInfo title(int type) {
  GameMatchInfo info;
  info.set_type(type);
  info.set_account_id(7);
  info.set_name("MAMMOTH WOMBAT");
  info.set_item_id(1003);
  info.set_game_name("WOMBAT MAMMOTH");
  info.set_score(101);
  info.set_amount(12500);
  info.set_expect(960);
  auto& reward = *info.mutable_rewards()->add_list();
  reward.set_type_id(22201);
  reward.set_num(3);
  return info;
}
OPENED_WITH(doors::matchGame.path, [](Player&) { return Args{title(GAME_MATCH_SALE_BEST), int64_t(0)}; });

}  // namespace

TEST_F(Match, ShowsWhoHoldsTheTitles) {
  enterHub("oldann");
  tap("img_match");
  play(2);
  picture("match");
  // The first title has a holder and the fourth has none, which gives both kinds of window to look
  // at.
  EXPECT_NE(read("title_1/name"), LANG("MATCH_NOT_MAN"));
  EXPECT_EQ(read("title_4/name"), LANG("MATCH_NOT_MAN"));  // no sale is over yet
  tap("title_1");
  play(1);
  picture("title");
  // A tap in the corner, outside the window, closes it and uncovers the next title.
  tapAt({4, 4});
  play(1);
  tap("title_4");
  play(1);
  picture("title_free");
  EXPECT_TRUE(shows("txt_no"));
}

TEST_F(Match, TheScoreOrTheSaleCounts) {
  enterHub("oldann");
  // Types that go by the score read as MATCH_MAX for the 101 given above; types that go by sales
  // show the amount, 12500, with a comma as 12,500.
  const struct {
    int type;
    std::string shown;
  } cases[] = {{GAME_MATCH_SCORE_BEST, LANG("MATCH_MAX")},
               {GAME_MATCH_SCORE_WORST, LANG("MATCH_MAX")},
               {GAME_MATCH_SALE_BEST, LANG("MATCH_MONEY", {{"num", "12,500"}})},
               {GAME_MATCH_SALE_WORST, LANG("MATCH_MONEY", {{"num", "12,500"}})}};
  for (const auto& one : cases) {
    doors::matchGame(title(one.type), server.now() + 100);
    play(1);
    EXPECT_EQ(read("score_bg/score"), one.shown);
    EXPECT_EQ(read("held/txt3"), LANG("MATCH_GAME_TIME", {{"time", "<o>08:00:00"}}));
    // Closed before the next case, or its texts could be read from the window of this one.
    tapAt({4, 4});
    play(1);
  }
}
