// The contest's games in seven seconds: who makes them, how the time runs, and what the judges say.

#include "app/component/leads.h"
#include "app/global/pass.h"
#include "app/global/player.h"
#include "app/module/gamecontest/stage_team.h"
#include "app/net/commands/gamecontest.h"
#include "road/gamecontest_stage.h"
#include "stage/bars.h"

using namespace stage;
using LogicMsg_pb::PassStartReq;

namespace {

// Runs the seven-second games with a scripted server and checks who is sent, how long the bar
// takes and when the result appears. Who takes part and where the points go is settled in the
// team's window by taps, drags and sliders, and PASS_START carries it as two lists of six places.
// The server's pushes, losses and refusals are told just before the step they are to disturb.
// Timing is read from the bar itself, because the game begins with the server's answer and not
// with the tap.
class GameContestJam : public ContestStageWalk {
 protected:
  int64_t lead(size_t number) { return server.player(who).employees().list(int(number)).id(); }
  void drag(std::string_view from, std::string_view to) {
    const auto at = [this](std::string_view name) { return node(name)->worldCentre(); };
    touch(Touch::began, 0, at(from));
    play(0.1);
    // With the finger down and not yet moved, none of the six places may show a face.
    for (int part = 1; part <= 6; ++part) EXPECT_FALSE(shows("head_img" + std::to_string(part) + "/img")) << part;
    touch(Touch::moved, 0, at(to));
    play(0.1);
    picture("game_jam_drag");
    touch(Touch::ended, 0, at(to));
    play(0.3);
  }
  void slide(int part, float percent) {
    const auto slider = node<Slider>("slider" + std::to_string(part));
    // The tap lands at this share of the slider's width, halfway up: 55 percent of a slider 200
    // wide is 110 from its left end.
    tapAt(slider->toWorld({slider->size().w * percent / 100, slider->size().h / 2}));
  }
  std::string points(int part) { return read("num_change" + std::to_string(part)); }
};

OPENED_WITH(doors::makingStage.path, [](Player& me) { return Args{stageCall(me, 1013, 3)}; });
OPENED_WITH(doors::stageTeam.path, [](Player& me) {
  // The window wants something to call when a team is chosen or begun; opened by itself it has no
  // stage to tell, so both do nothing.
  const auto nothing = [](const std::vector<int64_t>&, const std::vector<int>&) {};
  return Args{StageTeam{.call = stageCall(me, 1013, 3), .points = {}, .chosen = nothing, .begin = nothing}};
});

}  // namespace

TEST(Leads, CountWhatTheyBring) {
  // The figure is two fifths of the ability, rounded, with a half going to the even number, and at
  // least 1: 6.25 gives 2.5 and so 2, 8.75 gives 3.5 and so 4, and 1 gives 0.4, which is lifted to
  // 1.
  const std::pair<float, int> cases[] = {{50, 20}, {123, 49}, {6.25f, 2}, {8.75f, 4}, {4, 2}, {1, 1}, {0, 1}};
  for (const auto& [ability, figure] : cases) {
    LogicMsg_pb::EmployeeInfo lead;
    // Attributes are counted from zero here, so 2 stands for attr3.
    lead.mutable_final_attrs()->set_attr3(ability);
    EXPECT_EQ(Leads::figure(lead, 2), figure) << ability;
  }
}

TEST_F(GameContestJam, WhatAnUnseenPlayHasWonIsToldAtTheEnd) {
  enter(doors::makingStage, 1013, 2);
  // The result comes although btn2 was never tapped in this stage; its reward has to wait until
  // the tap in the corner leads out.
  server.tell("push PASS_RESULT_NOTIFY result: 1 star: 1 rewards { list { type_id: 1 num: 2500 } }");
  play(0.2);
  tapAt({5, 5});
  play(2);
  EXPECT_TRUE(shows("_duplicatesover_"));
}

TEST_F(GameContestJam, AResultThatOvertakesTheStartIsShownAtTheEnd) {
  enter(doors::makingStage, 1013, 2);
  // The real answer is dropped so that the two pushes below can arrive in the wrong order, result
  // first and start second.
  server.tell("lose PASS_START");
  tap("btn2");
  play(0.2);
  server.tell("push PASS_RESULT_NOTIFY result: 1 star: 2");
  server.tell("push PASS_START score: 80 item_id: 1001");
  // Seven seconds for the bar and 1.5 until the result make 8.5, which leaves half a second to
  // spare.
  play(9);
  EXPECT_TRUE(shows("result"));
}

TEST_F(GameContestJam, SevenSecondsAreSevenSecondsOnASlowPhoneToo) {
  enter(doors::makingStage, 1013, 2);
  tap("btn2");
  ASSERT_EQ(sent<PassStartReq>(PASS_START).size(), 1u);
  // Six places, filled from the front with the two leads that were picked; an empty place is sent
  // as 0.
  EXPECT_EQ(sent<PassStartReq>(PASS_START)[0].str_employees(), std::to_string(lead(0)) + "," + std::to_string(lead(1)) + ",0,0,0,0");
  EXPECT_EQ(sent<PassStartReq>(PASS_START)[0].str_dev_points(), "0,0,0,0,0,0");
  const auto bar = node<Bar>("progress_bg/progress");
  // One percent of the bar is 0.07 seconds, so a bar at 30 percent began 2.1 seconds ago.
  const double began = now() - double(bar->percent()) * 0.07;
  while (bar->percent() < 90) server.play(0.31, 0.31);  // three pictures a second
  // Steps of a hundredth of a second, since a coarser step would by itself use up the tolerances
  // of the checks below.
  const auto until = [this](const std::function<bool()>& done) {
    while (!done()) server.play(0.01, 0.01);
    return now();
  };
  const double full = until([&] { return bar->percent() == 100; });
  EXPECT_NEAR(full - began, 7, 0.08);
  EXPECT_EQ(read("percent"), "100%");
  EXPECT_NEAR(until([&] { return shows("result"); }) - full, 1.5, 0.02);
  play(2.2);
  picture("game_jam_result");

  server.tell("refuse PASS_FINISH 1 not yet");  // the stage stays, and a tap beside it leads back
  tap("result");
  play(0.5);
  ASSERT_TRUE(shows("game_item_new"));
  picture("game_jam_review");
  tapAt({5, 5});
  play(1);
  EXPECT_FALSE(shows("game_item_new"));
}

TEST_F(GameContestJam, TwoTapsChangePlaces) {
  enter(doors::makingStage, 1013, 2);
  tap("btn1");
  play(0.5);
  const auto face = [this](const char* head) { return node<Sprite>(std::string(head) + "/img")->picture(); };
  const std::string first = face("head_img1");
  tap("head_img6");  // nobody is there, and nobody was chosen
  ASSERT_EQ(face("head_img6"), "");
  tap("head_img1");
  // Changing places with an empty place moves the lead there and leaves the first place empty.
  tap("head_img6");
  EXPECT_EQ(face("head_img6"), first);
  EXPECT_EQ(face("head_img1"), "");
  tap("head_img6");
  tapAt(node("right_bg1")->worldCentre());  // the figures that light up are as good as the head beside them
  EXPECT_EQ(face("head_img1"), first);
  tap("head_img1");
  tapAt(node("tifundian")->worldCentre());  // beside them all: nobody is chosen any more
  // Had head_img1 still been chosen, this tap would have carried its face over to the sixth place.
  tap("head_img6");
  EXPECT_EQ(face("head_img6"), "");
}

TEST_F(GameContestJam, TheTeamsWindowStartsWithWhatWasChosenThere) {
  server.tell("as oldann");
  enter(doors::makingStage, 1013, 2);
  // Twelve points in all: the first slider takes 10, so the second gets 2 although it is pushed
  // past the middle, and nothing is left for the label.
  server.tell("set dev_point: 12");
  play(0.2);
  tap("btn1");
  play(0.5);
  picture("game_jam_team");
  slide(1, 99);
  EXPECT_EQ(points(1), "10");
  slide(2, 55);
  EXPECT_EQ(points(2), "2");  // all that is left
  EXPECT_EQ(read("tifundian"), LANG("STUDIO_WORK_TIANFU", {{"num", 0}}));
  drag("head_img1", "head_img5");
  tapAt({5, 5});
  play(1);
  tap("btn1");  // once more: the points are there, and the leads as they were picked
  play(0.5);
  EXPECT_EQ(points(1), "10");
  // The earlier drag to the fifth place was dropped when the window closed, so the two leads are
  // in places one and two again and this swaps them: lead 1 goes first, lead 0 second.
  drag("head_img1", "head_img2");
  tap("StudioBeginYanFa");
  play(1);
  const auto starts = sent<PassStartReq>(PASS_START);
  ASSERT_EQ(starts.size(), 1u);
  EXPECT_EQ(starts[0].str_employees(), std::to_string(lead(1)) + "," + std::to_string(lead(0)) + ",0,0,0,0");
  EXPECT_EQ(starts[0].str_dev_points(), "10,2,0,0,0,0");
  EXPECT_FALSE(shows("StudioBeginYanFa"));
  EXPECT_TRUE(node("progress_bg")->visible());
}

TEST_F(GameContestJam, TheTeamsWindowGoesWithItsStage) {
  enter(doors::makingStage, 1013, 4);
  tap("btn1");
  play(0.5);
  server.tell("lose PASS_START");
  tap("StudioBeginYanFa");
  play(12);  // no answer comes, and the stage leads back to its country
  EXPECT_TRUE(shows("panel_city"));
  EXPECT_FALSE(shows("StudioBeginYanFa"));
}
