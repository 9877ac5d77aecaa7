// Players at the door, and four ways to settle it.
#include "app/global/player.h"
#include "app/helper/mystring.h"
#include "app/module/main/protest_doors.h"
#include "app/net/commands/event.h"
#include "road/hub.h"
#include "road/window_arguments.h"

namespace {

// Brings a crowd to the door, settles it in each of four ways and checks when the payout becomes
// visible. The server's money rises as soon as the result is there, while the coins on the screen
// wait until the result is closed. A test therefore begins with the crowd's window, then settles,
// then closes, and compares both amounts between these steps. The result window can also be opened
// alone, with a made outcome.
OPENED_WITH(doors::eventResult.path, [](Player&) {
  LogicMsg_pb::ProtestSolveResp outcome;
  outcome.set_id(4);
  return Args{outcome};
});

class Protests : public Hub {
 protected:
  // The street is scrolled until the crowd is in view, because the tap goes to a point on the
  // screen.
  void begin() {
    enterHub("oldann");
    server.tell("protest");
    play(0.3);
    ASSERT_TRUE(shows("panel_wjns"));
    hub().main_city->scroll_parent->scrollToCenter({883, 640}, 0);
    play(0.2);
    picture("protest_street");
    const auto crowd = node("panel_wjns");
    tapAt(crowd->worldCentre());
    play(0.5);
    ASSERT_TRUE(shows("panel_crowd"));
  }
  // Until the result is there; how long that took.
  double settle(int way) {
    const auto list = node<stage::List>("img_bg/list");
    // Ways count from one and items from zero, so way 4 is items()[3].
    tapAt(list->items()[size_t(way) - 1]->worldCentre());
    // The count starts at 0.6, and a result that never comes ends the loop at about 40, which
    // breaks the limit of 30 in the test.
    double waited = 0.6;
    for (; waited < 40 && !shows("panel_content"); waited += 0.1) {
      play(0.1);
      if (int(waited * 10) % 30 == 0) picture("protest_way_" + std::to_string(way) + "_" + std::to_string(int(waited)));
    }
    return waited;
  }
  // Four seconds let the coins be counted up before anybody compares them.
  void close() {
    play(0.5);
    tap("img_bg/btn");
    play(4);
  }
};

}  // namespace

TEST_F(Protests, EachWayEndsInOneResultAndOnePayout) {
  begin();
  picture("protest");
  for (const int way : {4, 1, 3, 2}) {
    SCOPED_TRACE(way);
    // The first way settles the crowd that begin() brought; a later one finds the flag cleared and
    // needs a new protest, opened by its door and not by a tap on the street.
    if (!server.player("oldann").flags().protest_status()) {
      server.tell("protest");
      play(0.3);
      doors::playerTrouble();
      play(1);
    }
    const auto shown = coins();
    const auto money = server.player("oldann").info().money();
    // This way puts something else before the result, and a tap beside it leads on. So settle()
    // with its waiting doesn't fit here.
    if (way == 2) {
      const auto list = node<stage::List>("img_bg/list");
      tapAt(list->items()[1]->worldCentre());
      play(1);
      picture("protest_sorry");
      EXPECT_FALSE(shows("panel_content"));
      tapAt({20, 20});
      play(1.5);
    } else {
      const double waited = settle(way);
      picture("protest_result_" + std::to_string(way));
      // Way 4 is over in less than 3 seconds, the others take between 5 and 30.
      EXPECT_GT(waited, way == 4 ? 0 : 5);
      EXPECT_LT(waited, way == 4 ? 3 : 30);
    }
    ASSERT_TRUE(shows("panel_content"));
    EXPECT_FALSE(shows("panel_wjns"));
    EXPECT_EQ(coins(), shown);  // the money comes when the story has been read
    EXPECT_GT(server.player("oldann").info().money(), money);
    close();
    EXPECT_EQ(coins(), helper::mystring::grouped(server.player("oldann").info().money()));
    EXPECT_FALSE(shows("panel_content"));
  }
}

TEST_F(Protests, ARefusalLeavesTheCrowdAndFreesTheScreen) {
  begin();
  server.tell("refuse PROTEST_SOLVE 7 later");
  const auto list = node<stage::List>("img_bg/list");
  tapAt(list->items()[0]->worldCentre());
  play(1);
  EXPECT_TRUE(shows("panel_wjns"));
  // The same list is used again: the refusal held for one request and left the window open to
  // taps.
  settle(4);
  EXPECT_TRUE(shows("panel_content"));
}
