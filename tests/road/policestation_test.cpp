// The police station: bail, and the run for freedom, which skill alone decides.
#include "app/net/commands/policestation.h"

#include <random>

#include "app/global/employee.h"
#include "app/global/player.h"
#include "app/module/breakout/doors.h"
#include "app/module/breakout/escape.h"
#include "app/module/policestation/doors.h"
#include "app/scenes/zone_scene.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/list.h"

namespace {

using LogicMsg_pb::CriminalInfo, LogicMsg_pb::CriminalInfoList;

// Arrests somebody only if nobody is held yet, so the windows below can ask for this in any order.
// The result is a copy and doesn't follow later changes.
CriminalInfo arrested(Player& me) {
  if (!me.see<CriminalInfoList>().list_size()) Server::one().tell("arrest");
  return me.see<CriminalInfoList>().list(0);
}
OPENED_WITH(doors::suspect.path, [](Player& me) { return Args{arrested(me)}; });
OPENED_WITH(doors::breakOut.path, [](Player& me) { return Args{arrested(me), int64_t(750)}; });

// Looks a second ahead. If he would run into something, he thinks of one or two jumps that save him.
class Skilled {
 public:
  explicit Skilled(unsigned seed) : chance_(seed) {}
  // This is where the run gets its chance from. While he thinks, it gives the lowest number and
  // leaves chance_ alone, so trial runs don't use up the numbers of the real one. The function
  // holds this object's address, so the object must outlive the run and stay where it is.
  Escape::Draw draw() {
    return [this](int from, int to) { return thinks_ ? from : std::uniform_int_distribution<int>(from, to)(chance_); };
  }
  // To be called thirty times a second. The plan is kept while it still saves him and made anew
  // when it doesn't. Then both jumps are counted down, and one that reaches 0 happens now: a 1
  // means before the next step, just as survives() tries it.
  void play(Escape& run) {
    thinks_ = true;
    if (!survives(run, first_, second_)) plan(run);
    thinks_ = false;
    for (int* jump : {&first_, &second_})
      if (*jump > 0 && --*jump == 0) run.jump();
  }

 private:
  // -1 matches no frame, as they count from 1, and it is never counted down. 32 frames are a
  // little more than a second.
  static constexpr int never = -1, looks = 32;  // frames of a thirtieth
  // The run is taken by value, so each trial is made on a copy and the real one doesn't move.
  static bool survives(Escape run, int first, int second) {
    for (int frame = 1; frame <= looks && !run.over(); ++frame) {
      if (frame == first || frame == second) run.jump();
      run.advance(1 / 30.);
    }
    return !run.over();
  }
  void plan(const Escape& run) {
    // Tries the latest first jump before earlier ones, from frame 16 down to 1, and for each of
    // them a single jump before two. With the first at 16 the second is never, then 19, 21 and so
    // on to 31. The fields themselves are the counters, so returning leaves the plan that was
    // found in place.
    for (first_ = looks / 2; first_ > 0; --first_)
      for (second_ = never; second_ < looks; second_ = second_ == never ? first_ + 3 : second_ + 2)
        if (survives(run, first_, second_)) return;
    // Nothing saves him, so he runs on without a jump.
    first_ = second_ = never;
  }
  std::mt19937 chance_;
  bool thinks_ = false;
  int first_ = never, second_ = never;
};

// Runs for a minute at most. frames has to be a multiple of 30, because he decides at every
// (frames / 30)th step: at 120 that is each fourth, so he thinks equally often on both phones.
int distanceOf(unsigned seed, int frames, bool skilled) {
  Skilled player(seed);
  Escape run(player.draw());
  for (int i = 0; i < 60 * frames && !run.over(); ++i) {
    if (skilled && i % (frames / 30) == 0) player.play(run);
    run.advance(1. / frames);
  }
  return run.distance();
}

class PoliceStation : public Hub {
 protected:
  void toSuspect() {
    server.tell("arrest");
    play(0.5);
    // One piece of news may follow another, so they are closed until none is left. They would lie
    // over the station.
    while (shows("EventSure") || shows("btn_goto")) {
      tap("panel/btn_close");
      play(1);
    }
    doors::policeStation();
    play(1);
    tap("staff_1");
    play(1);
  }
  const CriminalInfoList& arrests() { return server.player("oldann").see<CriminalInfoList>(); }
};

}  // namespace

TEST(Escape, SkillDecidesOnSlowAndFastPhones) {
  constexpr int goal = 300, games = 8;
  for (unsigned seed = 1; seed <= games; ++seed) {
    const int distance = distanceOf(seed, 30, true);
    EXPECT_GE(distance, goal) << seed;
    // The same seed must give the same distance at both rates, so the length of a frame may change
    // nothing in the game.
    EXPECT_EQ(distanceOf(seed, 120, true), distance) << seed;
    EXPECT_LT(distanceOf(seed, 30, false), goal) << "nobody wins who never jumps";
  }
}

TEST(Escape, JumpsAreAsHighAsTheyAreAtAnyFrame) {
  for (const int frames : {30, 120}) {
    Escape run([](int from, int) { return from; });  // nothing stands in the way
    run.jump();
    float top = 0;
    // The first 0.3 seconds, 9 steps at 30 frames and 36 at 120, hold the top of the jump.
    for (int i = 0; i < frames * 3 / 10; ++i) {
      run.advance(1. / frames);
      top = std::max(top, run.height());
    }
    EXPECT_NEAR(top, Escape::ground + 114, 0.01);
    // He is at the top of the first jump, so this is the second in the air: it adds another 114
    // and gives 228. The third changes nothing.
    run.jump();
    run.jump();  // in vain
    run.advance(0.3);
    EXPECT_NEAR(run.height(), Escape::ground + 228, 0.01);
    run.advance(0.3);
    EXPECT_EQ(run.height(), Escape::ground);
    EXPECT_TRUE(run.canJump());
    // Three times 0.3 seconds have passed by now.
    EXPECT_EQ(run.distance(), 9);
    run.advance(98.2);
    // 99.1 seconds have passed. The speed begins at 300 and grows by 30 every ten seconds, so nine
    // steps make 570. A second later the tenth makes it 600.
    EXPECT_EQ(run.speed(), 570);
    run.advance(1);
    EXPECT_EQ(run.speed(), 600);
  }
}

TEST_F(PoliceStation, TheNewsOfAnArrestLeadThere) {
  enterHub("oldann");
  const auto follow = [this] {
    server.tell("arrest");
    play(1);
    tap("btn_goto");
    play(5);
  };
  follow();
  picture("news_lead_there");
  ASSERT_EQ(app.getCurSceneName(), "ZoneScene");
  const auto& district = *dynamic_cast<ZoneScene&>(*stage::running()).main_zone;
  // Half the size moves the police station away from where the first visit had put it, so the
  // second has to bring it back to the middle.
  district.scroll_parent->scaleByPoint({}, 0.5f);
  follow();  // from where he is
  EXPECT_LT(stage::distance(district.scroll_child->house("panel_police")->worldCentre(), stage::view().centre()), 160);
}

TEST_F(PoliceStation, BailDependsOnTheTimeThatIsLeft) {
  enterHub("oldann");
  toSuspect();
  ASSERT_GE(arrests().list_size(), 1);
  // Copied, since the list that arrests() refers to loses this entry when the bail is paid.
  const CriminalInfo arrest = arrests().list(0);
  const int64_t left = arrest.release_time() - server.now(), money = global->player.money();
  EXPECT_TRUE(global->employee.getEmployee(arrest.id())->is_arrested());
  picture("suspect");
  const int count = arrests().list_size();
  tap("img_bg/btn");
  play(1.5);
  // Bail is 50 for each minute left: 600 seconds would cost 500. The 3 to spare cover the seconds
  // that pass while the windows open.
  EXPECT_NEAR(double(money - global->player.money()), double(left) * 50 / 60, 3);
  EXPECT_EQ(arrests().list_size(), count - 1);
  EXPECT_TRUE(shows("rank_bg")) << "the station opens again";
  picture("station");
}

TEST_F(PoliceStation, ADoubleTapOpensTheRunButDoesntBeginIt) {
  enterHub("oldann");
  toSuspect();
  // Taken before the first tap, because the run then covers the button and the second tap must
  // fall on the same spot.
  const stage::Point button = node("btn_game")->worldCentre();
  for (int i = 0; i < 2; ++i) flick(button);
  play(1);
  EXPECT_TRUE(shows("img_ready"));
  tapAt(button);
  EXPECT_FALSE(shows("img_ready"));
}

// Somebody with good eyes: he is in the middle of his leap when what stands in the way is under him. After half a minute he has run far enough.
TEST_F(PoliceStation, WhoGetsOverEverythingIsFree) {
  enterHub("oldann");
  toSuspect();
  // A copy from before the run, to be compared with the live list afterwards.
  const CriminalInfoList before = arrests();
  const int64_t money = global->player.money();
  tap("btn_game");
  play(1.5);
  // Fixes what will stand in the way. It has to come before the tap that starts the run.
  stage::chance().seed(4);
  tapAt({480, 300});
  const auto man = node("pane_man");
  float last = 0;
  int speed = 300;
  for (int frame = 0; frame < 40 * 60 && !shows("img_result"); ++frame) {
    // Nothing found yet: from is far to the right and to far to the left, so the first thing sets
    // both.
    float from = 1e9f, to = -1e9f;  // of the next group
    for (const auto& thing : node("things")->children()) {
      const auto box = thing->box();
      // Leaves out what hangs above the ground and what already lies behind him.
      if (thing->position().y > Escape::ground || box.right() < Escape::runner_x - 10) continue;
      // Things at most 5 apart are one obstacle. After one that ends at 540, another at 543
      // belongs to it and one at 560 doesn't.
      if (from < 1e8f && box.x - to > 5) continue;
      from = std::min(from, box.x);
      to = box.right();
    }
    const float height = man->position().y - Escape::ground, middle = (from + to) / 2 - Escape::runner_x;
    // The top of a jump comes after about 0.3 seconds, so he leaps when the middle is 0.29 seconds
    // away: at a speed of 300 that is 87.
    const bool leaps = height <= 0 && middle <= float(speed) * 0.29f;
    // The second jump, in the air: he is falling, is lower than 60, and the next thing is near and
    // not yet behind him.
    const bool saves = height > 0 && height < last && height < 60 && from - Escape::runner_x - 12 < float(speed) * 0.16f && to > Escape::runner_x - 12;
    // After half a minute he has run far enough and stops jumping, so that the run comes to its
    // end.
    if ((leaps || saves) && frame < 30 * 60)
      for (const auto phase : {stage::Touch::began, stage::Touch::ended}) stage::touch(phase, 0, {480, 300});
    last = height;
    // The division is whole: up to frame 599 the speed is 300, from 600 on 330, as in the run
    // itself.
    speed = 300 + frame / 600 * 30;
    play(1 / 60.);
  }
  picture("free");
  EXPECT_EQ(read("txt5"), LANG("RANK_MARKET_DES17"));
  EXPECT_EQ(arrests().list_size(), before.list_size() - 1);
  for (const auto& one : before.list())
    EXPECT_EQ(global->employee.getEmployee(one.id())->is_arrested(), std::ranges::count(arrests().list(), one.id(), &CriminalInfo::id)) << one.id();
  EXPECT_GE(global->player.money(), money);
  EXPECT_FALSE(shows("btn2"));
  tap("img_back");
  play(1.5);
  EXPECT_TRUE(shows("rank_bg"));
}

TEST_F(PoliceStation, WhoIsCaughtMayTryAgainForAFee) {
  enterHub("oldann");
  toSuspect();
  tap("btn_game");
  play(1.5);
  EXPECT_TRUE(shows("img_ready")) << "and the station doesn't open over it";
  picture("ready");
  tapAt({480, 300});
  const float wall = node("panel_wall")->position().x;
  // A whole second arrives at once. The wall must move by less than 40, or he would run into
  // things that nobody has seen.
  server.play(1, 1);  // the phone has slept
  EXPECT_GT(node("panel_wall")->position().x, wall - 40);
  play(1);
  EXPECT_FALSE(shows("img_ready"));
  picture("run");
  // Nobody jumps, so he is soon caught. The limit keeps a run that never ends from holding up the
  // test.
  for (int i = 0; i < 30 && !shows("img_result"); ++i) play(1);
  play(1);
  picture("caught");
  EXPECT_EQ(read("btn2/need"), "<*1>100");
  const int64_t money = global->player.money();
  tap("btn2");
  play(0.5);
  // The fee is the 100 that stands on the button.
  EXPECT_EQ(global->player.money(), money - 100);
  EXPECT_FALSE(shows("img_result"));
  tap("img_back");
  play(1.5);
  EXPECT_TRUE(shows("btn_game")) << "back to the cell";
}

// What he may try again with, and what buys him free, lie where he has just jumped.
TEST_F(PoliceStation, WhoStillJumpsAsHeIsCaughtPaysForNothing) {
  enterHub("oldann");
  toSuspect();
  tap("btn_game");
  play(1.5);
  tapAt({480, 300});
  // In each round the place of one of the two buttons is where he jumps during the next run.
  for (const char* button : {"btn1", "btn2"}) {
    for (int i = 0; i < 30 && !shows("btn2"); ++i) play(1);
    play(1);
    const stage::Point at = node(button)->worldCentre();
    tap("btn2");
    // Read after the tap that pays for this run, so that fee isn't part of the comparison.
    const int64_t money = global->player.money();
    const auto jump = [&] {
      flick(at);
      play(0.2);
    };
    for (int i = 0; i < 200 && !shows("img_result"); ++i) jump();
    // Two more jumps after he is caught, just where the buttons lie. They must neither pay nor
    // begin another run.
    for (int i = 0; i < 2; ++i) jump();
    EXPECT_TRUE(shows("img_result")) << button;
    EXPECT_EQ(global->player.money(), money) << button;
  }
}

TEST_F(PoliceStation, ALostLinkEndsNoRunAndOneThatEndedAsItBrokeIsToldLater) {
  enterHub("oldann");
  toSuspect();
  tap("btn_game");
  play(1.5);
  tapAt({480, 300});
  server.tell("close 12");
  server.tell("delay 2000");  // the spinner covers him a little longer than the lost link
  // Tells whether a tap would reach the run now: the topmost node at that point has to be the one
  // that takes his jumps.
  const auto hears = [] {
    const auto* under = stage::touchedAt({480, 300});
    return under && under->name() == "panel_click";
  };
  for (int i = 0; i < 200; ++i) {
    const bool heard = hears();
    const float wall = node("panel_wall")->position().x;
    play(0.1);
    // Compared only if he was covered both before and after the step. In a step during which the
    // cover came or went, the wall may have moved.
    if (!heard && !hears()) EXPECT_EQ(node("panel_wall")->position().x, wall) << "nobody could make him jump";
  }
  server.tell("delay 0");
  // Must be ordered before the run ends, since it makes the message about the end get lost. The
  // result has to appear all the same.
  server.tell("lose CRIMINAL_BREAKOUT_FINISH");
  for (int i = 0; i < 20 && !shows("img_result"); ++i) play(1);
  EXPECT_TRUE(shows("img_result"));
  // Breaks the link, so that the app comes back and the end of the run can be settled. Only then
  // is btn2 waited for.
  server.line().drop();
  for (int i = 0; i < 20 && !shows("btn2"); ++i) play(1);
  EXPECT_EQ(read("btn2/need"), "<*1>100") << "the police know that he is back, and let him try again";
}
