// Research: the steps of a platform, what they cost, and the day it opens.
#include "app/global/scope.h"

#include "app/global/player.h"
#include "app/module/studio/making.h"
#include "app/net/commands/scope.h"
#include "proto/scope.pb.h"
#include "road/hub.h"
#include "stage/list.h"

namespace {

// Both helpers assert, and a failed ASSERT leaves just the helper, so the test itself goes on;
// read the first failure when several follow.
class Research : public Hub {
 protected:
  void open(int platform) {
    doors::scope(platform, false);
    play(1.5);
    ASSERT_TRUE(shows("Scope"));
  }
  void look(const std::string& step) {
    tap(step);
    play(0.4);
    ASSERT_TRUE(shows("panel_item"));
  }
};

}  // namespace

TEST_F(Research, OpensAPlatformWithItsLastStep) {
  enterHub("oldann");
  auto& handheld = *server.player("oldann").of<LogicMsg_pb::ScopeInfoList>().mutable_list(4);
  // The flag holds one bit for each step: 63 is 111111 in binary, so the first six are done and
  // the seventh, btn7 below, is left to be paid.
  handheld.set_nodes_flag(63);  // all but the last
  server.tell("give 9 50");
  server.tell("give 10 50");
  server.tell("give 11 50");
  play(0.2);
  open(5);
  picture("research");
  look("home1/bg/btn7");
  picture("research_step");
  const int64_t money = global->player.money();
  tap("cost/btn");
  play(1);
  EXPECT_LT(global->player.money(), money);
  // True is the value expected once the last step is paid, whatever the name suggests.
  EXPECT_TRUE(global->scope.getScopeIs_lock(5));
  ASSERT_TRUE(shows("layout_tx"));
  picture("research_opens");
  tapAt(stage::view().centre());
  play(1);
  EXPECT_FALSE(shows("layout_tx"));
}

TEST_F(Research, TheLastStepOfATabLeadsToTheNextOne) {
  enterHub("oldann");
  auto& platforms = *server.player("oldann").of<LogicMsg_pb::ScopeInfoList>().mutable_list();
  // Counting starts at index 2, which is platform 3; the two before it keep what they have. Index
  // 2 gets 127, seven bits, so btn8 is its open step, and those after it get no steps.
  for (int at = 2; at < platforms.size(); ++at) {
    platforms[at].set_expire_time(1);
    platforms[at].set_nodes_flag(at == 2 ? 127 : 0);  // all but the last
  }
  for (const char* points : {"give 9 50", "give 10 50", "give 11 50"}) server.tell(points);
  play(0.2);
  open(3);
  look("vr/bg/btn8");
  tap("cost/btn");
  play(1);
  // The 4 is the platform after the one opened with open(3), so the toast has to name the next
  // one.
  EXPECT_EQ(toastOf([this] { tapAt(stage::view().centre()); }), LANG("SCOPE_ZHUJI_JIESUO", 4));
  EXPECT_EQ(stage::overlay().find("msg_container")->children().size(), 1U) << "nothing has to come before it";
  EXPECT_TRUE(shows("cartridge"));
}

TEST_F(Research, SaysWhatComesFirstAndWhatIsMissing) {
  enterHub("oldann");
  open(5);
  auto& pages = dynamic_cast<stage::Pages&>(*node("pageview"));
  pages.turnTo(2, 0);
  look("home2/bg/btn3");
  EXPECT_EQ(plain(read("panel_item/why")), plain(LANG("SCOPE_TEXT_BEFORE_SCOPE")));
  stage::fit(640, 960);
  // The link is cut just after the view is turned; page 2 has to outlast both.
  server.tell("cut");
  play(3);
  picture("research_turned");
  EXPECT_EQ(pages.page(), 2U);
  stage::fit(960, 640);
  play(0.4);
  pages.turnTo(1, 0);
  look("home1/bg/btn3");
  EXPECT_EQ(plain(read("panel_item/why")), plain(LANG("SCOPE_TEXT_BEFORE_NODE")));
  EXPECT_FALSE(shows("cost/btn"));
  look("home1/bg/btn1");
  // Emptied right before the tap, so that the loop at the end judges what this tap sent and
  // nothing earlier.
  server.heard.clear();
  tap("cost/btn");
  play(1);
  EXPECT_TRUE(shows("Shop_Enter"));
  for (const auto& request : server.heard) EXPECT_NE(request.cmd, SCOPE_ACTIVE_NODE);
}
