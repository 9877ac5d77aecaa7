// The contest: the map of the world, a country, and a stage from its price to its stars.
#include "app/net/commands/gamecontest.h"

#include "app/csv/tables/map.h"
#include "app/csv/tables/pass.h"
#include "app/csv/tables/pass_detail_1.h"
#include "app/module/gamecontest/heat.h"
#include "road/gamecontest_stage.h"
#include "stage/bars.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Walks through the contest from the world map to a country, a stage and its rewards, and breaks
// the connection at the awkward moments. The tests change the server's player directly, give the
// client a moment to hear of it, and then compare the windows with the server's figures. The stand
// gets most of the attention: openStand() walks up to it, clap() taps on it, and finishes() and
// starts() tell what was sent. Delays, refusals and cuts are told before the tap they are meant
// for, since they act on what follows.
constexpr int clock_hall = 1012;  // in the first city: a stand with the stars at 33, 66 and 100

OPENED_WITH(doors::country.path, [](Player&) { return Args{Point{480, 320}, 4}; });
OPENED_WITH(doors::tappingStage.path, [](Player& me) { return Args{stageCall(me, clock_hall)}; });
OPENED_WITH(doors::stageRewards.path, [](Player&) {
  PassResult result;
  for (const auto& [item, count] : {std::pair(1, 12500), std::pair(22303, 5), std::pair(21011, 1)}) {
    auto& gain = *result.mutable_rewards()->add_list();
    gain.set_type_id(item);
    gain.set_num(count);
  }
  return Args{result};
});

class GameContest : public ContestStageWalk {
 protected:
  Player& me() { return server.player("oldann"); }
  int stars() { return me().of<PassMapInfoList>().list(0).citys(0).nodes(1).star(); }  // of the stand
  // The money is set before the contest opens, so that the stand's price of 2400 can be paid, and
  // the way leads through map, country and city. Unlike enter(), this doesn't empty server.heard.
  void openStand() {
    enterHub("oldann");
    me().info().set_money(1000000);
    play(0.2);
    doors::contest(0);
    play(1);
    tap("flag_bg1");
    play(0.5);
    tap("node_1");
    tap("stage_1");
    play(1);
  }
  // With two fingers in turn, so many times a second; one comes down before the other is lifted.
  void clap(int taps, double a_second) {
    // The spot is worked out once, before the first touch, so all taps hit the same point even if
    // the hall moves.
    const Point at = node("img_bg/hall/bg")->toWorld({346, 250});
    for (int i = 0; i < taps; ++i) {
      touch(Touch::began, i % 2, at);
      play(0.5 / a_second);
      // Lifts the finger of the tap before. In the first round that is finger 1, which isn't down
      // yet; in the second, finger 1 comes down and then finger 0 goes up.
      touch(Touch::ended, (i + 1) % 2, at);
      play(0.5 / a_second);
    }
    // The last finger is still down after the loop. After one tap it is finger 0, (1 + 1) % 2;
    // after two it is finger 1, (2 + 1) % 2.
    touch(Touch::ended, (taps + 1) % 2, at);
  }
  std::vector<PassFinishReq> finishes() { return sent<PassFinishReq>(PASS_FINISH); }
  size_t starts() { return sent<PassStartReq>(PASS_START).size(); }
};

}  // namespace

// Ten taps a second, and each second takes what the star below costs.
TEST(Heat, NeverFallsBelowAStarAndCountsEveryTap) {
  const csv::PassDetail1& row = *csv::pass_detail_1(csv::pass(clock_hall)->detail_id);
  Heat heat(row);
  for (int i = 0; i < 32; ++i) EXPECT_EQ(heat.tap(), 0);
  heat.leak();
  // A second without a star takes one: 32 taps less 1 are 31. Two more taps make 33, and the
  // second of them returns 1 for the first star.
  EXPECT_EQ(heat.percent, 31);
  EXPECT_EQ(heat.tap(), 0);
  EXPECT_EQ(heat.tap(), 1);
  for (int i = 0; i < 9; ++i) heat.leak();
  // Nine more seconds would go far below 33, but a star once reached is the floor.
  EXPECT_EQ(heat.percent, row.star1);
  while (heat.tap() < 2) {
  }
  // A tap is counted by the stars it returns, with none and one sharing the first number. Up to
  // here there were 34 taps to the first star and 33 more to the second; the last of these 67
  // returned 2 and so opens the second number.
  EXPECT_EQ(heat.touch_num_list, (std::array{66, 1, 0}));
  heat.tap();
  heat.leak();
  EXPECT_EQ(heat.percent, row.star2);
  while (heat.tap() < 3) {
  }
  // From 66 it takes 34 taps to 100, and the last of them returns 3. With the one that reached 66
  // and the extra one before the leak, the second number is 1 + 1 + 33 = 35, and 66 + 35 + 1 are
  // the 102 taps in all.
  EXPECT_EQ(heat.touch_num_list, (std::array{66, 35, 1}));
  EXPECT_EQ(heat.touch_num, 102);
}

TEST_F(GameContest, AFastHandWinsTheStandAndComesBackToTheCountry) {
  openStand();
  const auto money = me().info().money();
  picture("stand");
  tap("begin");
  play(0.5);
  EXPECT_EQ(me().info().money(), money - 2400);
  clap(60, 12);
  picture("stand_full");
  int taps = 60;
  // One tap at a time, so that not a single one is made after the finish was sent and the count
  // can be compared exactly.
  for (; finishes().empty(); ++taps) clap(1, 12);
  const auto told = finishes();
  ASSERT_EQ(told.size(), 1u);
  EXPECT_EQ(told[0].tap_3(), 1);
  // The heat that is told is the number of taps and not the percentage, so it doesn't shrink by
  // what leaked away.
  EXPECT_EQ(told[0].heat(), taps);
  EXPECT_EQ(told[0].tap_1() + told[0].tap_2() + 1, taps);
  EXPECT_EQ(stars(), 3);
  play(1.2);
  picture("stand_won");
  ASSERT_TRUE(shows("star_doc"));
  tapAt({20, 20});
  EXPECT_TRUE(shows("result"));  // too early
  play(1);
  tapAt({20, 20});
  play(1);
  EXPECT_TRUE(shows("panel_city"));
  EXPECT_FALSE(shows("result"));
  // Leaving the result must not send a second finish.
  EXPECT_EQ(finishes().size(), 1u);
}

TEST_F(GameContest, WhoeverGoesBeforeTheStandIsJudgedIsAsked) {
  openStand();
  tap("begin");
  play(0.5);
  clap(90, 12);
  // Holds back the answer to the finish that the taps below bring about, which leaves time to
  // press the close button in between.
  server.tell("delay 3000");
  // The hall stops taking taps once the stand is full; 40 is a limit in case it never does.
  for (int taps = 0; taps < 40 && node("img_bg/hall/bg")->touchable(); ++taps) clap(1, 12);
  tap("btn_close");
  EXPECT_TRUE(shows("CheckPointExit"));
  server.tell("delay 0");
  play(4);
  // The verdict takes the question away, as there is nothing left to leave.
  EXPECT_FALSE(shows("CheckPointExit"));
  EXPECT_TRUE(shows("star_doc"));
}

TEST_F(GameContest, WhoeverDoesNothingLosesAfterAMinuteAndMayTryAgain) {
  openStand();
  tap("begin");
  clap(5, 5);
  play(62);
  ASSERT_EQ(finishes().size(), 1u);
  // Five taps leak away long before the minute is over, and a lost stand is told with a heat of 0.
  EXPECT_EQ(finishes()[0].heat(), 0);
  picture("stand_lost");
  EXPECT_EQ(read("bg/txt2"), plain(LANG("PASS_GAME_FAILED2")));
  play(2);
  tapAt({20, 20});
  play(1);
  EXPECT_TRUE(shows("panel_city"));
}

TEST_F(GameContest, WhoeverWatchesARoadShowSeesItsEnd) {
  enter(doors::promotionStage, 4011, 1);
  tap("btn_start");
  EXPECT_FALSE(node("btn_close")->touchable());  // they can't be called back
  const auto earn = [this] {
    server.tell("give 1 500");
    play(0.1);
  };
  EXPECT_NE(toastOf(earn), "") << "coins that come meanwhile are told at once";
  // At most 200 seconds.
  for (int i = 0; i < 400 && !shows("result"); ++i) play(0.5);  // as long as the story may be
  EXPECT_TRUE(node("btn_close")->touchable());
  play(0.6);
  picture("road_show_lost");
  fit(640, 960);
  play(0.3);
  picture("road_show_lost_tall");
  tapAt({20, 20});
  play(1);
  EXPECT_TRUE(shows("panel_city"));
}

TEST_F(GameContest, ACitysLastStageBringsItsRewardsBackToTheCountry) {
  enter(doors::makingStage, 1013, 4);
  // Taken from the server's player after the stage was opened, so the star has to come from this
  // play.
  me().of<PassMapInfoList>().mutable_list(0)->mutable_citys(0)->mutable_nodes(2)->set_star(0);  // later it brings one of them
  const auto money = me().info().money();
  tap("btn2");
  for (int i = 0; i < 40 && !shows("result"); ++i) play(0.5);
  play(1);
  ASSERT_TRUE(shows("star_doc"));
  tapAt({20, 20});
  play(3);
  picture("board_over_country");
  // Both are there at once: the country is open again and the board with the rewards lies over it.
  EXPECT_TRUE(shows("panel_city"));
  EXPECT_TRUE(shows("bg1"));
  EXPECT_GT(me().info().money(), money);
  EXPECT_EQ(me().of<PassMapInfoList>().list(0).citys(0).nodes(2).pass_times(), 1);
}

TEST_F(GameContest, NoAnswerHangsAStageAndNoPaidPlayIsLost) {
  openStand();
  const auto money = me().info().money();
  server.tell("refuse PASS_START 7 later");
  tap("begin");
  // A refused start costs nothing, and the button can be used again.
  EXPECT_EQ(me().info().money(), money);
  server.tell("delay 12000");
  tap("begin");
  tap("btn_close");  // it is paid, and the answer is on its way
  server.tell("delay 0");
  // One second more than the delayed answer needs. The close button was ignored meanwhile, so the
  // stand is running by now.
  play(13);
  ASSERT_TRUE(shows("time_bg"));
  // Paid once, although begin was tapped twice.
  EXPECT_EQ(me().info().money(), money - 2400);
  clap(40, 12);

  server.tell("refuse PASS_FINISH 7 later");
  tap("btn_close");
  tap("btn1");
  // The refused finish leaves the question open, so that one can try to leave again.
  EXPECT_TRUE(shows("CheckPointExit"));
  server.tell("cut");
  tap("btn1");
  play(20);
  EXPECT_TRUE(shows("result"));
  // Forty taps at twelve a second take a little over three seconds, so the leak leaves the heat
  // above 33 when the first star is reached.
  EXPECT_GE(stars(), 1);
}

TEST_F(GameContest, TheStandWaitsForWhoeverCanNotTap) {
  openStand();
  tap("begin");
  clap(40, 12);
  server.tell("close 12");
  play(2);
  const auto time = read("time_bg/time");
  const float heat = node<stage::Bar>("progress")->percent();
  // With the two seconds before, this is 11 of the 12 the line stays closed; the ten after it go
  // past the end.
  play(9);
  EXPECT_EQ(read("time_bg/time"), time);
  EXPECT_EQ(node<stage::Bar>("progress")->percent(), heat);
  play(10);
  EXPECT_NE(read("time_bg/time"), time);
}

TEST_F(GameContest, APlayWhoseStartWasLostEndsInItsCountry) {
  // Either the line breaks with the start on its way, or it holds and just the answer is missing.
  // Both have to end in the country instead of a stage that waits for good.
  for (const char* fault : {"cut 5", "lose PASS_START"}) {
    enter(doors::promotionStage, 4011, 1);
    server.tell(fault);
    tap("btn_start");
    play(18);
    EXPECT_TRUE(shows("panel_city")) << fault;
  }
}

TEST_F(GameContest, ACountryShowsWhatWasWonAsTheLinkBroke) {
  enter(doors::makingStage, 1013, 4);
  // A reference into the server's own data, so country.star() further down is what the server has
  // counted by then.
  auto& country = *me().of<PassMapInfoList>().mutable_list(0);
  country.set_star(0);
  // The client has to fetch the list again to know of the 0; otherwise it couldn't be told from
  // the later number.
  app.net.send(PASS_MAP_INFO_LIST);
  play(0.5);
  server.tell("cut 5");
  tap("btn2");
  server.tell("close 15");  // the stage doesn't wait so long
  play(14);
  // The country is open while the line is still closed, so it can't know of the win yet.
  EXPECT_TRUE(read("map_progress/num").starts_with("0/"));
  play(10);
  EXPECT_TRUE(read("map_progress/num").starts_with(std::to_string(country.star()) + "/"));
  EXPECT_GT(country.star(), 0);
}

TEST_F(GameContest, APlayThatBrokeOffGoesOnForNothing) {
  openStand();
  tap("begin");
  // Read after the first start was paid, so the second start must take nothing more.
  const auto money = me().info().money();
  stage::enter(make<Scene>());  // as after a crash: the server never hears how it ended
  play(0.5);
  doors::tappingStage(stageCall(me(), clock_hall));
  play(0.5);
  tap("begin");
  EXPECT_TRUE(shows("time_bg"));
  EXPECT_EQ(me().info().money(), money);
}

TEST_F(GameContest, MissingCoinsAreBoughtForTheSamePlay) {
  openStand();
  me().info().set_money(100);
  // The points pay for the missing coins: 100 are there and the stand costs 2400.
  me().info().set_point(100000);
  play(0.2);
  tap("begin");
  EXPECT_EQ(starts(), 0u);
  picture("stand_short");
  tap("btn_all");
  play(0.5);
  tap("img_bg/btn2");
  play(1);
  // The purchase goes on to the start by itself, without another tap on begin.
  EXPECT_EQ(starts(), 1u);
  EXPECT_TRUE(shows("time_bg"));
}

TEST_F(GameContest, APlaneFliesOnWhenACountryIsWon) {
  enterHub("oldann");
  doors::contest(0);
  play(1);
  const auto flag = [this](int map) { return node("flag_bg" + std::to_string(map)); };
  EXPECT_TRUE(flag(4)->seek("anim"));
  EXPECT_FALSE(flag(5)->touchable());
  tapAt(flag(5)->worldCentre());
  // A country that isn't open yet ignores the tap, and the map stays.
  EXPECT_TRUE(shows("flag_bg5"));
  server.tell("win 4 4 2");
  play(0.5);
  doors::country({480, 320}, 4);
  play(0.5);
  tap("btn_close");
  picture("plane");
  // The plane has left the old flag and not reached the new one. The change of map below must not
  // send off a second one.
  EXPECT_FALSE(flag(4)->seek("anim"));
  EXPECT_FALSE(flag(5)->seek("anim"));
  changeContestMap();  // meanwhile nothing else takes off
  play(4);
  EXPECT_TRUE(flag(5)->seek("anim"));
  EXPECT_TRUE(flag(5)->touchable());
}

TEST_F(GameContest, AWonCountryThatClosesWithALostLinkOpensTheNextOne) {
  enterHub("oldann");
  doors::contest(0);
  play(1);
  server.tell("win 4 4 2");
  auto& countries = me().of<PassMapInfoList>();
  // The list counts from zero, so index 3 is country 4.
  countries.mutable_list(3)->set_star(60);
  me().push<PASS_MAP_CHANGE_NOTIFY>(countries);
  play(0.5);
  doors::country({480, 320}, 4);
  play(1);
  tap("star1");
  // The request for the chest is still waiting when the line drops, so its answer is lost. The
  // delay is taken back afterwards so that the new connection isn't slowed as well.
  server.line().delay = 5;
  tap("btn_get");
  server.line().drop();
  server.line().delay = 0;
  play(12);
  EXPECT_FALSE(shows("panel_city"));
  EXPECT_TRUE(node("flag_bg5")->touchable());
}

TEST_F(GameContest, AJourneyOpensItsCountryIfTheCompanyMayGoThere) {
  enterHub("oldann");
  EXPECT_EQ(toastOf([] { doors::contest(9); }), plain(LANG("PASS_UN_LOCK")));
  play(1);
  EXPECT_FALSE(shows("panel_city"));
  tap("img_back");
  play(0.5);
  EXPECT_FALSE(shows("flag_bg1"));
  // Each refusal has its own reason: country 9 isn't unlocked, and country 2 asks for level 7,
  // which 3 doesn't reach and 20 does.
  me().info().set_level(3);
  play(0.2);
  EXPECT_EQ(toastOf([] { doors::contest(2); }), plain(LANG("PASS_LEVEL", {{"num", 7}})));
  play(0.5);
  tap("img_back");
  me().info().set_level(20);
  play(0.5);
  doors::contest(2);
  play(1);
  EXPECT_EQ(read("map_name"), csv::map(2)->name);
}

TEST_F(GameContest, ALetterNamesTheCountryAndLeadsToTheShow) {
  enterHub("oldann");
  tap("img_email_open");
  play(1);
  EXPECT_EQ(read("xinfeng/yaoqiuhan/dakaixinzhi/from"), LANG("EMAIL_OPEN_FROM", {{"text", std::string(csv::map(4)->name)}}));
  EXPECT_FALSE(shows("img_email_open"));
  tap("btn2");
  play(6);
  EXPECT_EQ(app.getCurSceneName(), "ZoneScene");
  picture("district");
  const auto show = node("panel_game/panel_0/img_floor");
  ASSERT_TRUE(show);
  tapAt(show->worldCentre());
  play(1);
  EXPECT_TRUE(shows("flag_bg1"));
}

TEST_F(GameContest, TheBoardShowsTheWinningsAndGoesWithATap) {
  enterHub("oldann");
  // Uses the arguments registered for this window at the top, so the rewards are the three listed
  // there.
  openModule(doors::stageRewards.path, windowArguments().at(doors::stageRewards.path)(me()));
  play(0.8);
  tapAt({20, 20});
  play(2);
  picture("board");
  // The rewards are counted from zero: reward2 is the third, of which there is one.
  EXPECT_EQ(read("bg1/panel/reward2/reward_item/num1"), "x1");
  EXPECT_FALSE(node("bg1/panel/reward2")->seek("num2")->visible());
  tapAt({20, 20});
  EXPECT_FALSE(shows("bg1"));
}

TEST_F(GameContest, AChestOpensForItsStars) {
  enterHub("oldann");
  doors::country({480, 320}, 1);
  play(1);
  tap("star3");
  picture("chest_closed");
  EXPECT_FALSE(node<Button>("btn_get")->enabled());
  tap("star1");
  play(0.3);
  tap("btn_get");
  play(0.5);
  // One bit for each chest, the lowest for the first. Below, 0b11 says that the second is taken
  // too, and its button has to be off although the window is older than the news.
  EXPECT_EQ(me().of<PassMapInfoList>().list(0).reward_status(), 1);
  EXPECT_FALSE(shows("reward_panel"));
  EXPECT_FALSE(node("star1")->touchable());
  picture("chest_taken");
  fit(640, 960);
  play(0.5);
  picture("country_turned");
  tap("node_1");
  EXPECT_TRUE(shows("stage_1"));
  tapAt(node("panel_city")->toWorld({12, 12}));
  EXPECT_FALSE(shows("stage_1")) << "a tap on the land closes them";

  auto& countries = me().of<PassMapInfoList>();  // the chest is taken, and the news comes after the window was drawn
  countries.mutable_list(0)->set_reward_status(0b11);
  me().push<PASS_MAP_CHANGE_NOTIFY>(countries);
  play(0.5);
  tap("star2");
  EXPECT_FALSE(node<Button>("btn_get")->enabled());
}
