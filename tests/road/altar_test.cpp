// The altar takes diamonds, and gives back more.
#include "app/global/player.h"
#include "app/module/altar/doors.h"
#include "app/net/commands/zone.h"
#include "road/hub.h"
#include "road/window_arguments.h"

namespace {

OPENED_WITH(doors::altarConfirm.path, [](Player&) { return Args{int64_t(100), std::function<void()>([] {})}; });

class Altar : public Hub {
 protected:
  // Changes the player on the server and sends the changes to the client. The window reads the
  // client's copy, so the short play is needed before anything is tapped.
  void atLevel(int level, int blessings) {
    auto& me = server.player("oldann");
    me.info().set_level(level);
    me.flags().set_consecrate_heaven_times(blessings);
    me.tellChanges();
    me.settle(nullptr);
    play(0.3);
  }
  int asked() {
    return int(std::ranges::count(server.heard, int(CONSECRATE_HEAVEN), [](const auto& request) { return request.cmd; }));
  }
};

}  // namespace

TEST_F(Altar, MoreDiamondsComeDownThanWentUp) {
  enterHub("oldann");
  atLevel(20, 0);
  doors::altar();
  play(1);
  const int points = global->player.point();
  tap("btn_bless");
  play(1);
  tap("btn_yes");
  play(1.5);
  picture("altar_blessed");
  // The long wait lets the celebration end. Only then are the coins no longer held back, and the
  // client's balance can be compared. The gain counts after the price has been paid.
  play(5);
  EXPECT_GT(global->player.point(), points);
  EXPECT_LE(global->player.point(), points + 50);
  EXPECT_FALSE(global->pop.holds(&Held::coins));
  EXPECT_EQ(read("btn_bless/price"), "<*2>200");
}

// At level 10 a fourth blessing is still offered after three, but after four a toast names level
// 13 as the next one that allows more.
TEST_F(Altar, EachLevelHasItsNumberOfBlessings) {
  enterHub("oldann");
  doors::altar();
  play(1);
  struct Case {
    int level, done, next;  // 0: there may be another one
  };
  for (const Case& c : {Case{20, 18, 0}, {19, 10, 20}, {15, 6, 16}, {10, 4, 13}, {10, 3, 0}, {9, 2, 10}, {9, 1, 0}}) {  // none rises: that is celebrated
    atLevel(c.level, c.done);
    const std::string told = toastOf([this] { tap("btn_bless"); });
    EXPECT_EQ(told, c.next ? plain(LANG("ALTAR_LEVEL_XZ", {{"num", c.next}})) : "") << c.level;
    // No toast means that the confirm window has opened. It is refused each time, which uncovers
    // the button for the next case and sends no request.
    if (!c.next) {
      play(0.5);
      tap("btn_no");
      play(1);
    }
  }
  EXPECT_EQ(asked(), 0);
}

// With only 30 points, saying yes leads to the shop instead of sending the request. Closing the
// shop has to bring the question back.
TEST_F(Altar, WhoeverLacksDiamondsIsAskedAgainAfterwards) {
  enterHub("oldann");
  atLevel(20, 0);
  server.tell("push POINT_CHANGE_NOTIFY point: 30");
  doors::altar();
  play(1);
  tap("btn_bless");
  play(1);
  tap("btn_yes");
  play(1.5);
  EXPECT_TRUE(shows("Shop_Enter"));
  tap("btn_close");
  play(1.5);
  EXPECT_TRUE(shows("btn_yes"));
  EXPECT_EQ(asked(), 0);
}
