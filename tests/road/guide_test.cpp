// The first games, as a new player lives them: he does only what the secretary asks for.
#include "app/global/guide.h"

#include <SDL2/SDL_keycode.h>

#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/module/npc/doors.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/guide.h"
#include "app/net/commands/login.h"
#include "app/net/commands/restaurant.h"
#include "app/net/commands/studio.h"
#include "app/net/commands/task.h"
#include "road/pupil.h"

namespace {

class Guide : public Pupil {
 protected:
  // What the server heard but the heartbeat.
  int64_t requests() {
    return std::ranges::count_if(server.heard, [](const auto& request) { return request.cmd != GET_SERVER_TIME; });
  }
  // Five taps beside it, which nobody may hear.
  void beforeTap() override {
    if (!fumbles_) return;
    const auto before = requests();
    const int asked = now();
    const stage::Size all = stage::view().size;
    for (int i = 0; i < 5; ++i) {
      const stage::Point at{float(stage::random(10., all.w - 10.)), float(stage::random(10., all.h - 10.))};
      if (isMeant(at)) continue;
      stage::touch(stage::Touch::began, 0, at);
      play(0.02);
      stage::touch(stage::Touch::ended, 0, at);
      play(0.02);
      if (now() != asked) return;  // it was a visitor's hat, which counts as he does
    }
    EXPECT_EQ(requests(), before) << "guide " << guide().now_guide << ", stage " << guide().now_stage;
    EXPECT_TRUE(ring()) << "guide " << guide().now_guide << ", stage " << guide().now_stage;
  }
  void look(const std::string& what) override {
    if (reads_)
      std::printf("%d:%02d  guide %d, stage %d\n", int(stage::now() - begun_) / 60, int(stage::now() - begun_) % 60, guide().now_guide, guide().now_stage);
    server.play(ponders_, 0.25);
    Pupil::look(what);
  }
  bool fumbles_ = true;
  double ponders_ = 0;  // seconds, before each thing that he does
  double begun_ = 0;

  // She points at what he has to do.
  void upTo(std::string_view done) {
    while (guide().now_guide && (step()->done != done || !shows("GuideLayer"))) step()->done != done ? obey() : tapAt({8, 8});
  }
  void upToTheTraveller() {
    fumbles_ = false;
    enterHub("newann");
    ASSERT_TRUE(follow(9));
    while (guide().now_guide < 10) obey();
    while (!shows("GuideLayer")) shows("DialogLayer") ? obey() : play(0.1);
  }
  static LogicMsg_pb::MissionInfo orderOfALady() {
    constexpr int lady = 3, game_of_pets = 9092;
    LogicMsg_pb::MissionInfo order;
    order.set_mission_id(777);
    order.set_mission_type(MissionManager::order);
    order.set_status(MissionManager::under_way);
    order.set_dialog_id(lady);
    order.set_expire_time(-1);
    auto& wanted = *order.mutable_complete_list()->add_list();
    wanted.set_type_id(game_of_pets);
    wanted.set_num(1);
    return order;
  }

  void comic() {
    for (int tap = 1; tap <= 7; ++tap) {
      EXPECT_TRUE(shows("img_cg")) << tap;
      play(reads_ ? 2 : 0);
      tapAt(stage::view().centre());
      play(0.3);
      if (tap <= 3 || tap == 6) picture("comic_" + std::to_string(tap));
    }
    play(0.6);
    EXPECT_FALSE(shows("img_cg"));
  }
};

}  // namespace

TEST_F(Guide, ANewCompanyHasNothingButANameOfItsOwnChoice) {
  enterHub("newann");
  EXPECT_TRUE(global->company.getCompanyList().empty());
  EXPECT_TRUE(global->employee.getEmployeeList().empty());
  EXPECT_EQ(global->player.name(), "");
  EXPECT_EQ(guide().now_guide, 1);
  ASSERT_TRUE(shows("DialogLayer"));
  picture("greeting");
  play(0.4);
  tapAt(stage::view().centre());
  EXPECT_TRUE(shows("DialogLayer")) << "one tap doesn't cut her short";
  while (guide().now_stage == 1) tapAt(stage::view().centre());
  obey();  // and the company has no name
  ASSERT_TRUE(shows("input_name"));
  play(1);
  picture("naming");
  type("input_name", "123456789012345");
  EXPECT_EQ(toastOf([this] { tap("btn_sure"); }), LANG("SET_NAME", {{"num", 14}}));
  type("input_name", server.robots()[0]->info().name());
  tap("btn_sure");
  play(0.5);
  EXPECT_TRUE(shows("input_name")) << "somebody else is called that";
  type("input_name", "七个汉字的名字");
  tap("btn_sure");
  play(0.5);
  EXPECT_EQ(global->player.name(), "七个汉字的名字");
  EXPECT_TRUE(guide().isGuideOver(1));
}

TEST_F(Guide, WhoTapsHerWordsAwayAgreesToNoName) {
  enterHub("newann");
  while (!shows("input_name")) obey();
  play(1);
  const stage::Point sure = node("btn_sure")->worldCentre();
  enterHub("newann");
  while (!shows("input_name")) {
    flick(sure);
    play(0.4);
  }
  for (int i = 0; i < 6; ++i) {  // and goes on like this
    flick(sure);
    play(0.4);
  }
  EXPECT_EQ(global->player.name(), "");
  play(1);
  flick(sure);
  play(0.5);
  EXPECT_FALSE(global->player.name().empty()) << "whoever has looked up is heard";
}

// Six pictures and a slam; meanwhile the secretary is silent.
TEST_F(Guide, AComicComesFirst) {
  global.newcomer = true;
  enterHub("newann");
  ASSERT_TRUE(shows("img_cg"));
  EXPECT_TRUE(guide().delay_play_music);
  EXPECT_EQ(node("img_cg/next")->opacity(), 0);
  play(5);
  EXPECT_EQ(node("img_cg/next")->opacity(), 255) << "nothing says that a tap goes on";
  comic();
  EXPECT_FALSE(guide().delay_play_music);
  EXPECT_TRUE(shows("DialogLayer"));
}

TEST_F(Guide, OnlyWhatIsMeantHearsAFinger) {
  enterHub("newann");
  ASSERT_TRUE(follow(1));
  while (!shows("GuideLayer")) obey();
  play(0.6);
  picture("plot");
  const auto heard = requests();
  for (const stage::Point at : {stage::Point{40, 40}, {900, 600}, {480, 40}, {80, 320}, {800, 60}}) tapAt(at);
  EXPECT_EQ(requests(), heard);
  EXPECT_TRUE(shows("GuideLayer"));
  EXPECT_EQ(guide().now_guide, 2);
}

// Wherever he taps while she speaks, he hires nobody by it, buys nothing, and opens nothing behind her.
TEST_F(Guide, ATapOnlyEndsHerLine) {
  fumbles_ = false;
  enterHub("newann");
  while (guide().now_guide < 12) {
    const auto meant = shows("DialogLayer") ? guide().targetOf(*step()) : stage::Ref<stage::Node>();
    const stage::Size all = stage::view().size;
    if (!meant || step()->done.empty() || !stage::Rect{0, 0, all.w, all.h}.holds(meant->worldCentre())) {
      obey();
      continue;
    }
    const auto before = requests();
    const int stage = guide().now_stage;
    const auto at = meant->worldCentre();
    play(4);  // until she can't be heard any more
    flick(at);
    EXPECT_FALSE(shows("DialogLayer")) << step()->done;
    for (int more = 0; more < 2; ++more) flick(at);
    EXPECT_EQ(requests(), before) << step()->done;
    EXPECT_EQ(guide().now_stage, stage) << step()->done;
    obey();
  }
}

// He ends her line with a tap on what she speaks of, and taps there again as soon as the ring stands around it.
TEST_F(Guide, WhatIsRingedHearsATapWhereHerLineWasTappedAway) {
  fumbles_ = false;
  enterHub("newann");
  for (const char* done : {"builders.hurried", "new_game.subject_chosen", "delivery.opened", "fair.opened"}) {
    while (!shows("DialogLayer") || step()->done != done) obey();
    const auto at = guide().targetOf(*step())->worldCentre();
    play(4);
    flick(at);
    play(0.6);
    ASSERT_TRUE(ring()) << done;
    const int asked = now();
    flick(at);
    play(1);
    EXPECT_NE(now(), asked) << done;
  }
}

// He taps what she speaks of, and what is ringed, as soon as he sees it and until something comes of it.
class Hasty : public Guide, public testing::WithParamInterface<double> {};

TEST_P(Hasty, IsHeardAtEachStep) {
  const double lag = GetParam();  // seconds that every word of the server takes
  enterHub("newann", !lag);
  server.line().delay = lag;
  double begun = 0, ringed = 0;  // since then
  for (int at = -1; !guide().isGuideOver(12); play(0.25)) {
    if (std::exchange(at, now()) != now()) begun = ringed = stage::now();
    if (!shows("guangquan")) ringed = stage::now();
    ASSERT_LT(stage::now() - begun, 8 + 4 * lag) << "nothing leads on at " << at;
    ASSERT_LT(stage::now() - ringed, 2 + 4 * lag) << "what is ringed hears nothing at " << at;
    if (!guide().now_guide) continue;  // his scene is on the way
    const std::string path(step()->node_name);
    auto meant = guide().targetOf(*step());
    if (!meant && !shows("DialogLayer")) meant = searchNodeGuide(path.substr(path.rfind('/') + 1));
    const auto place = shows("guangquan") ? *ring() : meant ? meant->worldCentre() : stage::view().centre();
    const stage::Size all = stage::view().size;
    flick(stage::Rect{0, 0, all.w, all.h}.holds(place) ? place : stage::view().centre());
  }
  for (const int once : {COMPANY_CREATE, DEVELOP_START, MISSION_NPC_COMPLETE, SALON_HIRE})
    EXPECT_EQ(std::ranges::count(server.heard, once, &Server::Request::cmd), 1) << once;
}
INSTANTIATE_TEST_SUITE_P(Guide, Hasty, testing::Values(0, 2));

TEST_F(Guide, OnlyTheThirdOfSomeQuickTapsCutsHerShort) {
  enterHub("newann");
  play(0.5);
  for (int tap = 1; tap <= 2; ++tap) flick({8, 8});
  EXPECT_TRUE(shows("DialogLayer"));
  flick({8, 8});
  EXPECT_EQ(guide().now_stage, 2);
}

// In the middle of each guide the game is closed.
TEST_F(Guide, WhoeverLeavesBeginsThatGuideAnewAndNoGiftComesTwice) {
  enterHub("newann");
  for (int last = 1; last <= 12; ++last) {
    while (guide().now_guide == last && guide().now_stage < 2) obey();
    const int reached = guide().now_guide;
    if (reached != last) continue;  // it has one stage only
    enterHub("newann");
    EXPECT_GE(guide().now_guide, reached);
    EXPECT_LE(guide().now_stage, 2);  // the first may be a silent one
    ASSERT_TRUE(follow(last));
  }
  ASSERT_TRUE(follow(12));
  EXPECT_EQ(global->employee.getEmployeeList().size(), 2u);
  EXPECT_EQ(global->company.getCompanyList().size(), 1u);
  EXPECT_LT(global->player.money(), 60000);
}

TEST_F(Guide, ARefusalDoesNotLockThePlayerOut) {
  server.tell("refuse GUIDE_LIST");
  enterHub("newann");
  ASSERT_TRUE(follow(1));
  server.tell("refuse COMPANY_CREATE");
  ASSERT_TRUE(follow(3));
}

TEST_F(Guide, ASlowAnswerIsWaitedFor) {
  fumbles_ = false;
  enterHub("newann");
  ASSERT_TRUE(follow(1));
  while (guide().now_stage < 2 || !shows("GuideLayer")) obey();
  server.tell("delay 8000");
  const int asked = now();
  obey();
  play(7);
  EXPECT_EQ(now(), asked) << "she begins anew";
  server.tell("delay 0");
  ASSERT_TRUE(follow(3));
}

// The server does what each step asks for, and the link breaks before it can say so.
TEST_F(Guide, LostAnswersHoldNobodyUp) {
  fumbles_ = false;
  enterHub("newann");
  std::set<int> lost;
  std::string name;
  for (int steps = 0; !guide().isGuideOver(12); ++steps) {
    ASSERT_LT(steps, 400) << "stuck in guide " << guide().now_guide << ", stage " << guide().now_stage;
    EXPECT_FALSE(shows("bug_animate")) << "it takes the taps that are meant for the studio";
    if (name.empty()) name = server.player("newann").info().name();
    if (shows("DialogLayer") || !lost.insert(now()).second) {
      obey();
      continue;
    }
    server.line().delay = 5;
    obey();
    server.line().drop();
    server.line().delay = 0;
    play(6);
  }
  EXPECT_EQ(global->player.name(), name);
  EXPECT_EQ(global->employee.getEmployeeList().size(), 2u);
  EXPECT_EQ(global->company.getCompanyList().size(), 1u);
}

// The builders are done before he has read how to hurry them, and his only colleague would like a lollipop.
TEST_F(Guide, WhoReadsSlowlyIsLedOn) {
  enterHub("newann");
  ASSERT_TRUE(follow(2));
  play(30);
  ASSERT_TRUE(follow(5));
  server.tell("errand");
  play(5);
  ASSERT_TRUE(follow(8));
}

// Three quarters of an hour, in which other companies have three visitors.
TEST_F(Guide, WhoPondersEachStepSellsHisFirstGame) {
  fumbles_ = false;
  ponders_ = 60;
  looks_ = "ponders";
  enterHub("newann");
  ASSERT_TRUE(follow(9));
  const auto coins = global->player.money();
  ASSERT_TRUE(follow(10));
  EXPECT_EQ(global->player.money(), coins + 2000);
  EXPECT_TRUE(global->mission.getUnCompleteMission(MissionManager::order).empty());
  ASSERT_TRUE(follow(12));
}

TEST_F(Guide, WhetherToLeaveCanBePondered) {
  fumbles_ = false;
  enterHub("newann");
  ASSERT_TRUE(follow(4));
  while (!shows("caed_panel111")) obey();
  play(2);
  stage::keys(SDLK_AC_BACK);
  play(30);
  ASSERT_TRUE(shows("_exit_query_box_"));
  tap("btn_cancel");
  play(2);
  EXPECT_TRUE(shows("caed_panel111"));
  ASSERT_TRUE(follow(5));
}

// His button lies over the one that she points at.
TEST_F(Guide, WhoStaysIsStillAskedForTheSame) {
  fumbles_ = false;
  enterHub("newann", false);
  ASSERT_TRUE(follow(1));
  upTo("studio.begun");
  play(2);
  const auto meant = guide().asked()->worldBox();
  stage::keys(SDLK_AC_BACK);
  play(1);
  const auto both = node("btn_cancel")->worldBox().common(meant);
  ASSERT_FALSE(both.empty());
  tapAt(both.middle());
  EXPECT_FALSE(shows("_exit_query_box_"));
  ASSERT_TRUE(shows("GuideLayer"));
  tapAt(meant.middle());
  play(0.5);
  EXPECT_TRUE(global->company.getCompany(1)) << "the studio is begun";
}

TEST_F(Guide, TheFirstStudioIsAPresentAndSaysSo) {
  enterHub("newann");
  ASSERT_TRUE(follow(1));
  upTo("studio.begun");
  EXPECT_EQ(read("txt3"), "<bb>" + LANG("STUDIO_WORK_PRICE2", {{"price", "<*1>0"}}));
}

// It may hang over something else.
TEST_F(Guide, WhatHangsOverItDoesWhatItDoes) {
  fumbles_ = false;
  enterHub("newann");
  for (const auto& [done, sign] : {std::pair("building_site.opened", "circleProgressBar"),
                                   {"work.opened", "img_progress"},
                                   {"order.opened", "misson_bg"},
                                   {"company.entered", "over_panel_company/shown/title_name"}}) {
    upTo(done);
    play(1);
    for (int i = 0; i < 20 && !shows(sign); ++i) play(1);  // the traveller sits down first
    picture(std::string("sign_") + done);
    tapAt(node(sign)->worldCentre());
    play(2);
    EXPECT_FALSE(guide().now_guide && step()->done == done) << sign;
  }
}

TEST_F(Guide, TheCardOfTheSecondColleagueWaitsForATap) {
  fumbles_ = false;
  enterHub("newann");
  ASSERT_TRUE(follow(10));
  while (guide().now_guide == 11 && !shows("card_panel_special")) obey();
  play(12);
  EXPECT_TRUE(shows("card_panel_special"));
  for (int steps = 0; steps < 9 && app.getCurSceneName() != "MainScene"; ++steps) obey();
  EXPECT_EQ(app.getCurSceneName(), "MainScene") << "she leads him home, however long he has looked at it";
}

TEST_F(Guide, TheFinishedGameHearsATapItself) {
  fumbles_ = false;
  enterHub("newann");
  ASSERT_TRUE(follow(8));
  while (!ring()) play(0.1);
  play(1);
  tapAt(node("img_item/img_icon")->worldCentre());
  play(1.5);
  EXPECT_TRUE(shows("game_mark_close"));
}

// Whoever reads slowly isn't alone with the traveller any more: a lady sits beside him, a little nearer to us.
TEST_F(Guide, TheTravellerHearsHisTapWhoeverSitsBesideHim) {
  upToTheTraveller();
  play(15);  // until he sits
  const auto him = waitingVisitor();
  const auto lady = walkOn<Customer>(*hub().main_city->scroll_child, orderOfALady(), 1);
  lady->come(true);
  lady->stay(him->position() + stage::Point{30, -15});
  lady->setZ(him->z() + 1);
  map().scaleByPoint(map().centre(), 0.9f);  // away from what calls for the next game
  map().scrollToCenter(him->position(), 0);
  play(0.1);
  picture("traveller");
  ASSERT_LT(stage::distance(lady->worldCentre(), him->worldCentre()), 36) << "one finger touches both";
  tapAt(him->worldCentre());
  play(0.5);
  EXPECT_EQ(step()->done, "delivery.opened");
  ASSERT_TRUE(follow(10));
  EXPECT_TRUE(global->mission.getUnCompleteMission(MissionManager::order).empty()) << "he has got his game";
}

TEST_F(Guide, NobodyIsHeldToHandOverWhatIsNotThere) {
  upToTheTraveller();
  doors::visitorsOrder("grandmother_half", orderOfALady());
  play(1);
  EXPECT_FALSE(shows("npc_bg"));
  ASSERT_TRUE(follow(12));
}

// He has left, or has got his game just before the phone went out.
TEST_F(Guide, NobodyWaitsForATravellerWhoHasGone) {
  upToTheTraveller();
  auto& orders = *server.player("newann").of<LogicMsg_pb::MissionInfoList>().mutable_list();
  *std::ranges::find(orders, int(MissionManager::order), &LogicMsg_pb::MissionInfo::mission_type) = orderOfALady();
  enterHub("newann");
  ASSERT_TRUE(follow(12));
}

// Our own server gives no level there, another may.
TEST_F(Guide, ALevelOutOfTurnIsCelebratedBeforeSheGoesOn) {
  fumbles_ = false;
  enterHub("newann");
  ASSERT_TRUE(follow(10));
  play(1);
  server.tell("give 6 30");
  play(1);
  EXPECT_FALSE(shows("DialogLayer") || shows("GuideLayer"));
  tap("panel_lv_close");
  ASSERT_TRUE(follow(11));
}

TEST_F(Guide, WhoIsInTheDistrictIsNotAskedToGoThere) {
  fumbles_ = false;
  enterHub("newann");
  ASSERT_TRUE(follow(10));
  while (app.getCurSceneName() != "ZoneScene") obey();
  play(2);
  guide().slg_resetState();
  guide().slg_startGuide();
  ASSERT_TRUE(follow(12));
}

// The first mission takes a chair, and the arrow shows where it stands.
TEST_F(Guide, AfterPayDayTheSecondColleagueIsSeated) {
  fumbles_ = false;
  enterHub("newann");
  ASSERT_TRUE(follow(12));
  play(1);
  tap("img_mission");
  play(1);
  ASSERT_TRUE(follow(FunGuideType::MISSION));
  play(2);
  tap("pay_salary_bg/close");
  play(1);
  tap("btn_close");
  play(1);
  EXPECT_TRUE(shows("fun_guide_node"));
  EXPECT_EQ(guide().next_guide, int(FunGuideType::EmployeeIn));
  tapAt(stage::view().centre());
  const auto plot = searchNodeGuide("img_floor", "studio_1");
  tapAt(plot->worldCentre());
  play(1);
  for (int i = 0; i < 9 && !shows("btn_gz"); ++i) obey();
  play(1);
  ASSERT_TRUE(shows("btn_gz")) << "she has led him to the list";
  EXPECT_TRUE(shows("DialogLayer"));
  tapAt({8, 8});
  play(0.6);
  tapAt(node("caed_panel161")->worldCentre());
  EXPECT_TRUE(guide().isGuideOver(FunGuideType::EmployeeIn));
  tap("btn_gz");
  play(1);
  tap("img_mission");
  play(1);
  tap("btn");  // his reward; the next mission speaks of somebody on the sofa
  play(1);
  for (const char* tab : {"daily_tab", "main_tab"}) {
    tap(tab);
    play(1);
    const auto list = node("daily_tab")->parent()->child("list")->worldBox(), frame = node("daily_tab")->parent()->worldBox();
    EXPECT_TRUE(list.y > frame.y && list.top() < frame.top()) << "the tasks leave their window";
  }
  const auto& missions = server.player("newann").see<LogicMsg_pb::MissionInfoList>().list();
  EXPECT_EQ(std::ranges::count(missions, int(MissionManager::order), &LogicMsg_pb::MissionInfo::mission_type), 1);
}

// The old companies, and all that tests begin with, are behind it.
TEST_F(Guide, ACompanyWithAPastIsLeftAlone) {
  enterHub("oldann");
  EXPECT_TRUE(guide().isForceOver());
  EXPECT_TRUE(guide().isGuideOver(12));
  EXPECT_FALSE(shows("DialogLayer") || shows("GuideLayer") || shows("fun_guide_node"));
}

class StandingOrLying : public Guide, public testing::WithParamInterface<bool> {};

TEST_P(StandingOrLying, LeadsFromAnEmptyPlotToTheSecondEmployee) {
  const bool lying = GetParam();
  if (!lying) speak("en");
  looks_ = lying ? "guide" : "guide_tall_en";
  enterHub("newann", lying);
  ASSERT_TRUE(follow(12));
  EXPECT_TRUE(guide().isForceOver());
  EXPECT_EQ(global->employee.getEmployeeList().size(), 2u);
  EXPECT_TRUE(global->employee.getEmployeeBy32ID(161)) << "the first mission speaks of him";
  EXPECT_EQ(global->company.getCompanyList().size(), 1u);
  EXPECT_EQ(global->player.level(), 2);
  play(1);
  EXPECT_TRUE(shows("fun_guide_node")) << "an arrow points at the first mission";
  look("arrow");
  tap("img_mission");
  play(1);
  EXPECT_EQ(guide().now_guide, int(FunGuideType::MISSION));
  look("lesson");
}
INSTANTIATE_TEST_SUITE_P(Guide, StandingOrLying, testing::Bool());

// He taps whatever he sees, faster than she speaks, now and then with two fingers.
class Impatient : public Guide, public testing::WithParamInterface<int> {
 protected:
  void hammer(double seconds) {
    const stage::Size all = stage::view().size;
    for (const double until = stage::now() + seconds; stage::now() < until && !guide().isGuideOver(12);) {
      const int fingers = stage::random(0., 1.) < 0.1 ? 2 : 1;
      stage::Point at[2];
      for (int i = 0; i < fingers; ++i) stage::touch(stage::Touch::began, i, at[i] = {float(stage::random(0., all.w)), float(stage::random(0., all.h))});
      play(stage::random(0., 1.) < 0.9 ? 0.02 : 0.2);
      for (int i = 0; i < fingers; ++i) stage::touch(stage::Touch::ended, i, at[i]);
      play(stage::random(0.01, 0.15));
    }
  }
};

TEST_P(Impatient, IsNeverLockedOut) {
  fumbles_ = false;
  enterHub("newann", GetParam() % 2);
  stage::chance().seed(uint64_t(GetParam()));
  for (int at = -1, tries = 0; !guide().isGuideOver(12); ++tries) {
    if (std::exchange(at, now()) != now()) tries = 0;
    if (tries > 20) {
      picture("stuck_" + std::to_string(GetParam()));
      FAIL() << "stuck in guide " << guide().now_guide << ", stage " << guide().now_stage;
    }
    hammer(stage::random(0., 4.));
    if (!guide().isGuideOver(12)) obey();
  }
  EXPECT_EQ(global->employee.getEmployeeList().size(), 2u);
}
INSTANTIATE_TEST_SUITE_P(Guide, Impatient, testing::Range(0, 4));

// By the clock, with the time that it takes to read and to find what to tap. docs/first_minutes.md tells it.
TEST_F(Guide, TheFirstGameIsSoldWithinTenMinutes) {
  speak("en");
  reads_ = true;
  fumbles_ = false;
  looks_ = "clock";
  global.newcomer = true;
  enterHub("newann");
  begun_ = stage::now();
  comic();
  ASSERT_TRUE(follow(10));
  EXPECT_LT(stage::now() - begun_, 600);
  ASSERT_TRUE(follow(12));
}
