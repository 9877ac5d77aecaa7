// People sneak out of a studio, and are fetched back with crayfish.
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/player.h"
#include "app/module/suddenevent/doors.h"
#include "app/net/commands/studio.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/bars.h"

namespace {

// Plays the game in which staff who have sneaked out of a studio are fed until they return. The
// fixture sends the third studio's people out, opens the game and throws at whoever is nearest the
// lower edge. A test then slows the answers, cuts the link, ends the game early or takes the
// crayfish away. It compares the requests the server heard and its record of who is out with the
// closing panel. The counts of requests hold from the last time server.heard was cleared.
OPENED_WITH(doors::feedGame.path, [](Player&) { return Args{1}; });

class Crayfish : public Hub {
 protected:
  // The third studio sits idle.
  void sneakOut() {
    enterHub("oldann");
    server.tell("hungry 3");
    play(0.5);
    // A window may open by itself at the news, and would catch the taps meant for the game.
    if (shows("btn_close")) tap("btn_close");
    play(1);
    ASSERT_TRUE(studio().is_employee_out());
  }
  LogicMsg_pb::CompanyInfo& studio() { return server.player("oldann").studio(3); }
  void openGame() {
    doors::feedGame(3);
    play(1);
    tap("btn_start");
    play(0.2);
  }
  int asked(int cmd) {
    return int(std::ranges::count(server.heard, cmd, [](const auto& request) { return request.cmd; }));
  }
  int out() {
    int count = 0;
    for (const auto& who : server.player("oldann").employees().list()) count += who.is_out();
    return count;
  }
  // At the feet of whoever stands lowest, where he will be when it lands.
  void throwAtSomebody() {
    const auto field = node("feed/field");
    stage::Ref<stage::Node> lowest;
    for (const auto& one : field->children())
      if (one->name().starts_with("Hero") && (!lowest || one->position().y < lowest->position().y)) lowest = one;
    if (!lowest) return;
    // He is watched for 0.05 seconds and his step is carried on for the 0.6 that the throw flies,
    // twelve times as far: 3 to the right in that time means aiming 36 further. A place beyond an
    // edge is folded back, so 680 becomes 640, as he turns at 660.
    constexpr float looks = 0.05f, flies = 0.6f, left = 50, right = 660;
    const auto before = lowest->position();
    play(looks);
    stage::Point at = lowest->position() + (lowest->position() - before) * (flies / looks) + stage::Point{0, 60};
    if (at.x < left) at.x = 2 * left - at.x;  // he turns there
    if (at.x > right) at.x = 2 * right - at.x;
    const stage::Point there = field->toWorld(at);
    stage::touch(stage::Touch::began, 0, there);
    stage::touch(stage::Touch::ended, 0, there);
    // Longer than the flight, so one throw has landed before the next one is aimed.
    play(0.75);
  }
};

}  // namespace

TEST_F(Crayfish, WhoeverHasHadEnoughGoesBackToWorkHoweverSlowTheAnswers) {
  sneakOut();
  const int away = out();
  ASSERT_GT(away, 1);
  server.tell("set feed_item_num: 500");
  openGame();
  // The answers slow down after the game has opened, and the requests are cleared after that, so
  // the counts below hold throws and feedings alone.
  server.tell("delay 800");
  server.heard.clear();
  const int crayfish = global->player.flag_feed_item_num();
  int throws = 0;
  picture("crayfish");
  for (; shows("feed") && throws < 250; ++throws) throwAtSomebody();
  play(1);
  picture("crayfish_fed");
  // One second for every throw, as the bills are sent one after the other and each answer takes
  // 0.8 seconds.
  play(throws);  // the last bills wait for their turn
  EXPECT_EQ(asked(COMPANY_FEED), away);
  EXPECT_EQ(asked(COMPANY_FEED_COST), throws);
  EXPECT_EQ(out(), 0);
  EXPECT_FALSE(studio().is_employee_out());
  const int left = std::max(0, crayfish - throws);
  EXPECT_EQ(global->player.flag_feed_item_num(), left);
  EXPECT_EQ(plain(read("feed_end/txt_time")), plain(LANG("INTEREST_GAME_BUYCRAY_SY", {{"num", left}})));
}

TEST_F(Crayfish, GivingUpTellsWhoIsStillOut) {
  sneakOut();
  const int away = out();
  openGame();
  // Ends as soon as one person is back, so exactly one is reported as fetched and the rest as
  // still out.
  for (int throws = 0; out() == away && throws < 90; ++throws) throwAtSomebody();
  play(1);
  tap("btn_give_up");
  play(0.3);
  server.tell("delay 900");
  server.heard.clear();
  tap("btn2");
  const auto street = node("feed/field")->toWorld({350, 380});  // until the answer comes, one can still throw
  stage::touch(stage::Touch::began, 0, street);
  stage::touch(stage::Touch::ended, 0, street);
  play(2);
  picture("crayfish_given_up");
  EXPECT_FALSE(shows("feed"));
  EXPECT_EQ(plain(read("feed_end/txt_1")), plain(LANG("INTEREST_GAME_CRAYFISH_GET", {{"num1", 1}})));
  EXPECT_EQ(read("feed_end/txt_2"), LANG("INTEREST_GAME_CRAYFISH_NOGET", {{"num1", away - 1}}));
  EXPECT_EQ(asked(COMPANY_FEED_COST), 1);  // the one in the air
  EXPECT_TRUE(studio().is_employee_out());
}

TEST_F(Crayfish, NobodyThrowsAtThoseWhoCameBackAsTheLinkWasLost) {
  sneakOut();
  openGame();
  server.tell("cut 5");  // nobody hears that they are
  // The server's timer for the return is stopped and started again with no delay. The people come
  // back while the link is down, and the client must find out when it is up again and end the
  // game.
  server.player("oldann").stop("staff_back", 3);
  server.player("oldann").start("staff_back", 0, 3);
  play(5);
  EXPECT_FALSE(studio().is_employee_out());
  EXPECT_FALSE(shows("feed"));
  EXPECT_EQ(plain(read("feed_end/txt_1")), plain(LANG("INTEREST_GAME_CRAYFISH_ALL")));
}

TEST_F(Crayfish, WithoutCrayfishAndCoinsThereIsABucketToBuy) {
  sneakOut();
  // The server's record and the client's copy are both set to no crayfish. The client is also told
  // of a single coin, so a throw can be paid with neither and the bucket is offered.
  server.player("oldann").flags().set_feed_item_num(0);
  server.tell("push PLAYER_FLAG_CHANGE_NOTIFY feed_item_num: 0");
  server.tell("push MONEY_CHANGE_NOTIFY money: 1");
  openGame();
  throwAtSomebody();
  play(1);
  picture("crayfish_bucket");
  const int points = global->player.point();
  tap("btn_buy");
  play(1.5);
  EXPECT_EQ(global->player.point(), points - 10);
  EXPECT_EQ(global->player.flag_feed_item_num(), 500);
}

TEST_F(Crayfish, AFingerOnTheStreetOverTheStudioOpensTheGame) {
  sneakOut();
  hub().main_city->scrollToCenter(3);
  play(0.5);
  play(1);
  picture("crayfish_map");
  tap("rect_bg");
  play(1);
  EXPECT_TRUE(shows("btn_start"));
  // The same early return as with the cut link, but now the client hears of it. The window that
  // waits to start the game must withdraw its button.
  server.player("oldann").stop("staff_back", 3);
  server.player("oldann").start("staff_back", 0, 3);
  play(2);
  EXPECT_FALSE(studio().is_employee_out());
  EXPECT_FALSE(shows("btn_start")) << "nobody is out any more";
  picture("crayfish_too_late");
  tap("btn_close");
  play(1);
  EXPECT_FALSE(shows("interest_panel"));
}
