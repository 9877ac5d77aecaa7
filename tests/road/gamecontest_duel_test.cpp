// The contest's duels, move by move.
#include "app/global/pass.h"
#include "app/net/commands/gamecontest.h"
#include "proto/logic.pb.h"
#include "road/gamecontest_stage.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::PassDoReq;

namespace {

// Plays duels against a scripted rival and compares what the stage shows with the moves the server
// heard. A duel is set up in a fixed order: enter the stage, tell the server how the rival plays,
// pick a team, start; a start without a team is turned down. A turn that runs out sends a move as
// well, so the tests count time in turns of six seconds.
class GameContestDuel : public ContestStageWalk {
 protected:
  // A duel against a team that does the same in every turn.
  void fight(int pass, const std::string& rival) {
    enter(doors::duelStage, pass);
    server.tell("rival " + rival);
    tap("my_head");
    play(0.3);
    tap(shows("team_NAP") ? "team_NAP" : "team_BUN");
    play(0.3);
    tap("btn_start");
  }
  std::vector<int> moves() {
    std::vector<int> all;
    // server.heard is emptied by enter(), so these are the moves made since the stage opened, in
    // the order they were sent.
    for (const auto& request : sent<PassDoReq>(PASS_DO)) all.push_back(request.value());
    return all;
  }
  std::string health() { return read("img_x_bg_2/txt"); }
};

OPENED_WITH(doors::duelStage.path, [](Player& me) { return Args{stageCall(me, 1023)}; });

}  // namespace

TEST_F(GameContestDuel, IsPlayedFromTheBadgeToTheStars) {
  enter(doors::duelStage, 1023);
  EXPECT_EQ(plain(toastOf([this] { tap("btn_start"); })), LANG("PASS_CHOSE_TEAM"));
  tap("my_head");
  play(0.3);
  picture("duel_teams");
  const auto teams = node<List>("click_panel_1/bg/list");
  ASSERT_EQ(teams->items().size(), 5u);
  for (const auto& team : teams->items()) EXPECT_FALSE(read("name_enemy/name").starts_with(team->child<Label>("name")->text()));
  tapAt({700, 120});  // anywhere else
  play(0.2);
  EXPECT_FALSE(shows("click_panel_1"));
  tap("my_head");
  play(0.2);
  tap(shows("team_NAP") ? "team_NAP" : "team_BUN");
  server.tell("rival 0");
  tap("btn_start");
  play(5);
  EXPECT_EQ(read("time"), "0");
  EXPECT_TRUE(moves().empty());
  play(1);  // nobody moves: there is nothing to see, and the next turn begins
  for (const char* slot : {"2", "4", "3", "1"}) {
    tap("my_skill_" + std::string(slot));
    play(0.6);
    picture("duel_slot_" + std::string(slot));
    play(1.8);
  }
  EXPECT_FALSE(node("enemy_skill_1")->touchable()) << "it only shows what the rival can do";
  // The leading 0 is the turn that ran out unplayed. The others are not simply the numbers of the
  // slots: my_skill_3 sends 1 and my_skill_1 sends 3, while 2 and 4 send their own number.
  EXPECT_EQ(moves(), (std::vector<int>{0, 2, 4, 1, 3}));
  play(1);
  picture("duel_won");
  ASSERT_TRUE(shows("result"));
  EXPECT_TRUE(node("result")->seek("star3")->visible());
  tap("result");
  play(1);
  EXPECT_FALSE(shows("btn_start"));
  EXPECT_EQ(global->pass.getPassNodeInfoById(1, 2, 3)->star(), 3);
}

TEST_F(GameContestDuel, WhoeverHasSignedUpKeepsHisTeam) {
  server.tell("refuse PASS_START 7 later");
  fight(1023, "0");
  play(0.5);
  EXPECT_FALSE(node("my_head")->touchable());
  tap("btn_start");
  play(0.5);
  EXPECT_FALSE(shows("btn_start"));
}

TEST_F(GameContestDuel, WhoeverLeavesInItsMiddleHasUsedATry) {
  const auto tries = [] { return global->pass.getPassNodeInfoById(1, 2, 3)->pass_times(); };
  fight(1023, "1");
  play(0.2);
  const int before = tries();
  tap("my_skill_1");
  play(3);
  // Both starts are sent past the window. The first finds a duel with a move in it and costs a
  // try; the second must leave the count at before + 1 and not bring it to before + 2.
  for (int i = 0; i < 2; ++i) {  // the second time nothing has been done since
    app.net.send<PASS_START>([](auto& request) { request.set_pass_id(1023); });
    play(0.5);
    EXPECT_EQ(tries(), before + 1);
  }
}

TEST_F(GameContestDuel, ACureComesBeforeTheBlow) {
  fight(1023, "1");
  play(0.2);
  // At 10/10 there is nothing to cure, so the label stays as it is until the rival's blow takes
  // two.
  tap("my_skill_4");  // 0.65 s
  EXPECT_EQ(health(), "10/10");
  play(2.2);
  EXPECT_EQ(health(), "10/10");
  play(0.4);
  EXPECT_EQ(health(), "8/10");
  EXPECT_TRUE(node<List>("log/list")->items().size() == 1);
  play(0.8);
  EXPECT_EQ(node<List>("log/list")->items().size(), 4u);
  EXPECT_EQ(read("time"), "5");
}

TEST_F(GameContestDuel, ARefusedMoveStopsNothing) {
  fight(1023, "0");
  server.tell("refuse PASS_DO 1 the lights went out");
  play(6.2);  // the time is up, and even that is refused
  // The move of the expired turn went out once and was not repeated after the refusal, and the
  // clock stands at 5 again for the next turn.
  EXPECT_EQ(moves().size(), 1u);
  EXPECT_EQ(read("time"), "5");
  tap("my_skill_3");
  play(2);
  EXPECT_EQ(read("img_x_bg_1/txt"), "1/3");
}

TEST_F(GameContestDuel, AMoveOutlivesABrokenLink) {
  fight(1023, "0");
  server.tell("silence 12");
  tap("my_skill_3");
  server.play(20, 1 / 20.);
  EXPECT_EQ(read("img_x_bg_1/txt"), "1/3");
}

TEST_F(GameContestDuel, TheLogForgetsItsOldestLines) {
  fight(1023, "0");
  // Seventeen turns of six seconds are 102, and one more second lets the last of them be written
  // down.
  server.play(17 * 6 + 1, 1 / 4.);  // nobody does anything, for seventeen turns
  EXPECT_EQ(node<List>("log/list")->items().size(), 42u);
}

TEST_F(GameContestDuel, WhoLeavesIsAskedFirst) {
  fight(1023, "0");
  play(0.5);
  tapAt({5, 5});
  play(0.5);
  tap("btn2");  // stay
  play(0.5);
  EXPECT_TRUE(shows("my_skill_1"));
  tapAt({5, 5});
  play(0.5);
  tap("btn1");
  play(1);
  EXPECT_FALSE(shows("my_skill_1"));
  // Parsing into Empty is enough here, since the number of requests counts and not what they
  // carry.
  EXPECT_EQ(sent<google::protobuf::Empty>(PASS_FINISH).size(), 1u);
}
