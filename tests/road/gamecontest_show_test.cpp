// The contest's road shows: what is told on the way, and that all ends where the server has settled.
#include <algorithm>

#include "app/csv/tables/pass_detail_2.h"
#include "app/global/player.h"
#include "app/helper/math.h"
#include "app/module/gamecontest/road_show.h"
#include "app/net/commands/gamecontest.h"
#include "road/gamecontest_stage.h"
#include "stage/bars.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::PassStartReq;

namespace {

// Checks the road show twice over: first the story by itself, then the stage that tells it. The
// story is a list of events whose changes have to add up to the heat the server has settled. In
// the stage the label is read back after every event, and the bar and the stars must agree with
// it. The rest is about leaving, choosing who goes, and being short of coins.
class GameContestShow : public ContestStageWalk {};

OPENED_WITH(doors::promotionStage.path, [](Player& me) { return Args{stageCall(me, 1011, 2)}; });

}  // namespace

TEST(GameContestShowStory, EndsAtTheHeatThatIsSettled) {
  // Heat up to the full value is told as it is, while 1000 of 500 stops at 600, a fifth above
  // full.
  const struct { int heat, full, end; } cases[] = {{483, 500, 483}, {1000, 500, 600}, {500, 500, 500}, {13842, 13842, 13842}};
  for (const auto& [heat, full, end] : cases)
    for (unsigned seed = 0; seed < 50; ++seed) {
      // A fixed seed makes a failing story repeatable, and the message below names it.
      chance().seed(seed);
      const auto story = roadShow(heat, full);
      int now = 0;
      for (const auto& event : story) {
        // The changes are summed here on their own, so an event whose heat doesn't match its
        // change is caught where it happens and not just at the end.
        now += event.change;
        EXPECT_EQ(now, event.heat);
        EXPECT_GE(now, 0);
        EXPECT_FALSE(event.line.empty());
      }
      EXPECT_EQ(now, end) << heat << " of " << full << ", seed " << seed;
    }
  for (unsigned seed = 0; seed < 50; ++seed) {  // too little to share out: one event tells all
    chance().seed(seed);
    const auto story = roadShow(3, 500);
    ASSERT_EQ(story.size(), 1u);
    // A single event either warms and brings the whole 3, or has another effect and leaves the
    // heat at 0.
    EXPECT_EQ(story[0].heat, story[0].effect == Happening::warms ? 3 : 0);
  }
}

TEST_F(GameContestShow, EveryEventMovesLabelBarAndStarsTogether) {
  enter(doors::promotionStage, 1011, 2);
  picture("road_show");
  tap("btn_start");
  const auto starts = sent<PassStartReq>(PASS_START);
  ASSERT_EQ(starts.size(), 1u);
  EXPECT_EQ(std::ranges::count(starts[0].str_employees(), ','), 1);
  const auto row = csv::pass_detail_2(100101);
  const auto bar = node<Bar>("img_progress_bg/progress");
  const auto label = node<Label>("img_progress_bg/txt_des1");
  int shown = 0, events = 0, heat = 0;
  // The 200 seconds are a limit for a show that never reaches its result; the story's length isn't
  // fixed.
  for (double end = now() + 200; !shows("result") && now() < end; server.play(0.1, 0.1)) {
    while (heat < 100000 && label->text() != LANG("PASS_HOT_NUM", {{"num", heat}})) ++heat;
    // The inner loop finds the number by writing out one label after another until the text is the
    // same. An unchanged number is no event, and the search has to begin at 0 again next time.
    if (heat == shown) {
      heat = 0;
      continue;
    }
    shown = std::exchange(heat, 0);
    ++events;
    // Bar and stars need a moment to follow the label, so they are compared after 0.9 seconds.
    server.play(0.9, 0.1);
    EXPECT_NEAR(bar->percent(), std::min(100., helper::math::getPercent(double(row->heat1), double(row->heat2), double(row->heat3), shown)), 0.1);
    const std::pair<const char*, int64_t> stars[] = {{"star_1", row->heat1}, {"star_2", row->heat2}, {"star_3", row->heat3}};
    for (const auto& [name, mark] : stars)
      EXPECT_EQ(node<Sprite>("img_progress_bg/" + std::string(name))->picture(), shown >= mark ? "#GameContest/img_star_light" : "#GameContest/img_star_darck")
          << shown;
    if (events == 3) picture("road_show_on");
  }
  ASSERT_TRUE(shows("result"));
  EXPECT_GE(events, 4);
  const auto& play = server.player(who).of<LogicMsg_pb::PassDetailInfo>();
  // The show may stop once the third star's mark is reached, so the last number shown can be lower
  // than the settled heat, but not lower than that mark.
  EXPECT_GE(shown, std::min(int64_t(play.heat()), row->heat3));  // nobody waits for more than three stars
  picture("road_show_result");
}

TEST_F(GameContestShow, NobodyLeavesBetweenThePriceAndTheStart) {
  enter(doors::promotionStage, 1011, 1);
  // The answer takes two seconds, so the tap in the corner and the check one second later both
  // fall before it.
  server.tell("delay 2000");
  tap("btn_start");
  tapAt({5, 5});
  play(1);
  EXPECT_TRUE(shows("staff_1"));
  server.tell("delay 0");
  play(3);
  EXPECT_TRUE(node("time")->visible());
  tapAt({5, 5});  // nor while they are on their way
  tap("staff_1");
  play(1);
  EXPECT_TRUE(shows("staff_1"));
}

TEST_F(GameContestShow, WhoGoesIsChosenAndComesBackWithTheStage) {
  enter(doors::promotionStage, 1011);
  EXPECT_EQ(plain(toastOf([this] { tap("btn_start"); })), LANG("PASS_STAFF_ONE"));
  tap("staff_2");
  play(2);
  const auto first = node<List>("list_all")->items().at(0);
  tapAt(first->worldCentre());
  tap("btn_gz");
  play(1.5);
  ASSERT_TRUE(shows("btn_start"));
  // Although staff_2 was tapped, whoever is chosen first takes the first place.
  EXPECT_FALSE(node("staff_1/add")->visible());
  EXPECT_TRUE(node("staff_2/add")->visible());
  // All but 400 is taken; with 600 missing, the play costs 1000. The shop has to open before any
  // PASS_START is sent.
  server.tell("take 1 " + std::to_string(global->player.money() - 400));  // 600 too little
  play(0.2);
  tap("btn_start");
  play(1);
  EXPECT_TRUE(shows("Shop_Enter"));
  EXPECT_TRUE(sent<PassStartReq>(PASS_START).empty());
  picture("road_show_short");
}
