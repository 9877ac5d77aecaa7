// The contest's road shows: what is told on the way, and that all ends where the server has settled.
#include "app/module/gamecontest/road_show.h"

#include "app/net/commands/pass.h"
#include "road/contest_stage.h"

using namespace stage;
using LogicMsg_pb::PassStartReq;

namespace {

class RoadShow : public ContestStageWalk {};

OPENED_WITH(doors::promotionStage.path, [](Player& me) { return Args{stageCall(me, 1011, 2)}; });

}  // namespace

TEST(RoadShowStory, EndsAtTheHeatThatIsSettled) {
  const struct { int heat, full, end; } cases[] = {{483, 500, 483}, {1000, 500, 600}, {500, 500, 500}, {13842, 13842, 13842}};
  for (const auto& [heat, full, end] : cases)
    for (unsigned seed = 0; seed < 50; ++seed) {
      chance().seed(seed);
      const auto story = roadShow(heat, full);
      int now = 0;
      for (const auto& event : story) {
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
    EXPECT_EQ(story[0].heat, story[0].effect == Happening::warms ? 3 : 0);
  }
}

TEST_F(RoadShow, EveryEventMovesLabelBarAndStarsTogether) {
  enter(doors::promotionStage, 1011, 2);
  picture("road_show");
  tap("btn_start");
  play(1);
  picture("road_show_1");
  play(4);
  picture("road_show_2");
  play(10);
  picture("road_show_3");
}
