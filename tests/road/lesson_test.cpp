// What the secretary shows in the district's houses: a first present, and a first journey.
#include "app/component/hub_doors.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_function.h"
#include "app/global/guide.h"
#include "app/global/mission.h"
#include "app/global/pass.h"
#include "app/module/bar/doors.h"
#include "app/module/npc/doors.h"
#include "app/module/outline/doors.h"
#include "app/module/restaurant/doors.h"
#include "app/module/studio/making.h"
#include "app/net/commands/task.h"
#include "app/system/top_window.h"
#include "proto/guide.pb.h"
#include "proto/task.pb.h"
#include "road/pupil.h"

namespace {

// Plays the guide's lessons through the real screens against the test server. Each test first
// prepares a company's records on the server, then enters the hub, opens a house or window, and
// taps on until the lesson is over or cut short. Lesson does this by hand for houses of the
// district and for the arrows that announce a lesson. Lessons does it from a table of Course rows,
// each in both languages: begin() sets up the company, enter() takes the way to the lesson, and
// follow() or obey() carries it on. The server's records have to be ready before enterHub().
class Lesson : public Hub {
 protected:
  // A company that has passed the first country of the contest, and hasn't heard this lesson yet.
  void begin(int lesson) {
    auto& me = server.player("pat");
    me.create(1);
    auto& guides = *me.of<LogicMsg_pb::GuideStatusList>().mutable_list();
    // The lesson loses its entry altogether, whereas Lessons::begin() keeps an entry with status
    // 0. If the list has no such entry, nothing is erased.
    guides.erase(std::remove_if(guides.begin(), guides.end(), [=](const auto& guide) { return guide.guide_id() == lesson; }), guides.end());
    me.info().set_level(8);
    enterHub("pat");
    for (const int city : {1, 2, 3}) server.tell("win 1 " + std::to_string(city));
    helper::links::toLoading({.company = false}, true);
    play(3);
  }
  // He listens, and taps what is ringed.
  void follow(int rounds) {
    // The rounds are only an upper limit: the loop ends as soon as now_guide is 0, and a lesson
    // that hangs fails the test instead of holding it. follow(8) plays at most 8 * 1.5 = 12
    // seconds.
    for (int i = 0; i < rounds && global->guide.now_guide; ++i) {
      // Looked up anew in each round, as a tap may move the ring or take it away. Without a ring
      // the tap goes to the centre, which carries a dialogue on.
      const auto ring = stage::running()->find("GuideLayer/guangquan");
      tapAt(ring ? ring->worldCentre() : stage::view().centre());
      play(1.5);
    }
  }
};

}  // namespace

TEST_F(Lesson, PresentsMakeFriends) {
  begin(FunGuideType::Bar);
  doors::bar();
  play(2);
  ASSERT_EQ(global->guide.now_guide, FunGuideType::Bar);
  follow(8);
  EXPECT_EQ(global->guide.now_guide, 0);
  EXPECT_TRUE(shows("btn_ten"));
}

TEST_F(Lesson, AnInvitationIsReadFirstInTheDistrictToo) {
  begin(FunGuideType::GameConTest);
  // The letter needs its map before the door is opened, since this test comes to the invitation
  // without the hub's own way to it.
  global->pass.letter.map = 1;
  doors::invitation();
  play(3);
  EXPECT_EQ(global->guide.now_guide, FunGuideType::GameConTest);
  EXPECT_EQ(global->guide.now_stage, 1);
  follow(2);
  EXPECT_FALSE(shows("zhengmian"));
}

// As when a visitor leaves in the middle of it.
TEST_F(Lesson, CutShortLeavesNothingOnTheScreen) {
  // The lesson must be on the screen before it is stopped, or the last check would pass with
  // nothing to clear away. The tenth of a second lets the layers go.
  begin(FunGuideType::Bar);
  doors::bar();
  play(2);
  ASSERT_TRUE(shows("DialogLayer") || shows("GuideLayer"));
  global->guide.slg_stopGuide();
  play(0.1);
  EXPECT_FALSE(shows("DialogLayer") || shows("GuideLayer"));
}

// The lesson ends before btn_start is tapped, so the journey itself is begun by the player and not
// by the lesson.
TEST_F(Lesson, SomebodyIsSentTravelling) {
  begin(FunGuideType::OutLine);
  doors::outline();
  play(2);
  ASSERT_EQ(global->guide.now_guide, FunGuideType::OutLine);
  // One round at a time, because the button may come after fewer than four. Further rounds would
  // tap on past it.
  for (int i = 0; i < 4 && !shows("btn_gz"); ++i) follow(1);
  play(1);
  while (shows("DialogLayer")) tapAt(stage::view().centre());
  // The point (50, 50) is inside the first item, in its own coordinates, and toWorld() turns it
  // into a place on the screen.
  tapAt(node<stage::List>("list_all")->items()[0]->toWorld({50, 50}));
  tap("btn_gz");
  play(2);
  follow(6);
  EXPECT_EQ(global->guide.now_guide, 0);
  tap("btn_start");
  play(2);
  EXPECT_TRUE(shows("btn_all"));
  EXPECT_TRUE(global->guide.isGuideOver(FunGuideType::OutLine));
}

TEST_F(Lesson, AnArrowAtAVisitorLeavesWithHim) {
  enterHub("oldann");
  const auto orders = global->mission.getUnCompleteMission(MissionManager::order);
  ASSERT_FALSE(orders.empty());
  const auto row = std::ranges::find(csv::guide_function, FunGuideType::NpcBuy, &csv::GuideFunction::guide_id);
  ASSERT_TRUE(guide_look.announce(*row));
  // The order is completed by the client's own request, so the visitor goes as he does in play.
  // The second that follows gives the answer time to come.
  app.net.send<MISSION_COMPLETE>([&](auto& request) {
    request.set_id(orders[0]->mission_id());
    request.set_value(1);
  });
  play(1);
  EXPECT_FALSE(shows("fun_guide_node"));
}

TEST_F(Lesson, AnArrowStaysWithItsVisitor) {
  enterHub("oldann");
  const auto row = std::ranges::find(csv::guide_function, FunGuideType::NpcBuy, &csv::GuideFunction::guide_id);
  // Taken before the arrow is announced, to be compared a second later: an arrow to a visitor that
  // can be seen mustn't scroll the map.
  const auto there = middle();
  ASSERT_TRUE(guide_look.announce(*row));
  play(1);
  EXPECT_EQ(middle(), there) << "the map moves for him";
  const auto guest = waitingVisitor();
  const auto arrow = node("fun_guide_node"), words = arrow->seek("img_bg");
  const stage::Rect screen{0, 0, stage::view().size.w, stage::view().size.h};
  // The map is scrolled further and further from the visitor, from 0 to 2000, so that he goes from
  // the centre towards the edge and beyond. The arrow has to be visible exactly when its position
  // is on the screen.
  for (const float aside : {0.f, 400.f, 900.f, 1400.f, 2000.f}) {
    map().scrollToCenter(guest->position() + stage::Point{aside, 0}, 0);
    play(0.1);
    picture(fmt::format("visitor_{}", aside));
    EXPECT_EQ(arrow->visible(), screen.holds(arrow->position())) << aside;
    // The words may be pushed aside near an edge, but must still be over the visitor: with words
    // 200 wide their centre is less than 200 / 2 + 20 = 120 from his.
    if (arrow->visible()) EXPECT_LT(std::abs(words->worldCentre().x - guest->worldCentre().x), words->size().w / 2 + 20) << aside;
  }
}

TEST_F(Lesson, AnArrowGoesWithTheNextTouch) {
  enterHub("oldann");
  const auto row = std::ranges::find(csv::guide_function, FunGuideType::MISSION, &csv::GuideFunction::guide_id);
  // The finger goes down before the arrow comes and up after it. Only a touch that begins later,
  // as the flick does, may take the arrow away.
  stage::touch(stage::Touch::began, 0, {8, 8});
  ASSERT_TRUE(guide_look.announce(*row));
  stage::touch(stage::Touch::ended, 0, {8, 8});
  EXPECT_TRUE(shows("fun_guide_node")) << "that finger was there before it";
  flick({8, 8});
  EXPECT_FALSE(shows("fun_guide_node"));
}

// Both arrows are announced in one hub without a pause: the first needs the drawer open, and the
// second has to close it again. The drawer is asked at once, so announce() itself must have moved
// it.
TEST_F(Lesson, TheDrawerMakesWayForAnArrowBesideIt) {
  enterHub("oldann");
  const auto arrowOf = [](int lesson) { return *std::ranges::find(csv::guide_function, lesson, &csv::GuideFunction::guide_id); };
  ASSERT_TRUE(guide_look.announce(arrowOf(FunGuideType::Box)));
  EXPECT_TRUE(hub().main_layout.drawerOpen());
  ASSERT_TRUE(guide_look.announce(arrowOf(FunGuideType::Sale)));
  EXPECT_FALSE(hub().main_layout.drawerOpen());
}

// They come to the map a moment after it.
TEST_F(Lesson, AnArrowFindsPeopleOnTheWayBackFromTheDistrict) {
  // Told before the hub is entered, so that the arrow's lesson is already due at the login.
  server.tell("lesson " + std::to_string(FunGuideType::Scop));
  enterHub("oldann");
  helper::links::toLoading({.company = false}, true);
  play(2);
  helper::links::toLoading({});
  // Longer than the other waits, as the people that the arrow looks for arrive after the scene.
  // The scene's name is checked first, so that a failed way back isn't taken for a missing arrow.
  play(6);
  ASSERT_EQ(app.getCurSceneName(), "MainScene");
  EXPECT_TRUE(shows("fun_guide_node"));
}

TEST_F(Lesson, AnArrowLeadsNobodyAwayFromTheHouseHeIsSentTo) {
  server.tell("lesson " + std::to_string(FunGuideType::Bar));
  // Entered with the screen upright, where less of the district fits in the width and a scroll to
  // the arrow's target could push the police house out.
  enterHub("oldann", false);
  helper::links::toLoading({.company = false, .parent = "panel_studio", .child = "panel_police"}, true);
  play(2);
  ASSERT_TRUE(stage::running()->find("fun_guide_node"));
  // The arrow exists by now, and the house named in toLoading() must still have its centre between
  // the left and right edges.
  const float there = node("panel_studio/panel_police")->worldCentre().x;
  EXPECT_TRUE(there > 0 && there < stage::view().size.w) << there;
}

// ---- Every lesson, from the arrow that announces it to its last word ----

namespace {

// Declared ahead because Course holds a function that takes a Lessons, while Lessons has Course as
// its parameter.
class Lessons;
// One row of the table in Lessons::all(). The defaults let a row name only what is special about
// it. If open is set, enter() calls it and looks at neither door nor more; had is told to the
// server by begin() in either case.
struct Course {
  const char* name;
  int lesson;
  std::string_view door = {};               // what is tapped in the hub; none: what the arrow points at stands on the map
  std::function<void(Lessons&)> open = {};  // ... or what the player does instead
  const char* had = nullptr;                // an order to the server: what the company has by then
  bool more = false;                        // while the phone stands, the hub's window "More" has its button
};
constexpr int friends_gift = 22016;

// Lying in Chinese, and standing in English.
class Lessons : public Pupil, public testing::WithParamInterface<std::tuple<Course, bool>> {
 public:
  // Static and public, because the suites below ask for rows at namespace scope, before any
  // fixture exists.
  static std::vector<Course> all();
  static Course of(int lesson) {
    // The table is kept in a variable, since the iterator that find() returns points into it. The
    // row is returned as a copy. The lesson must have a row in all().
    const auto courses = all();
    return *std::ranges::find(courses, lesson, &Course::lesson);
  }

 protected:
  // A company that knows everything else, and is as small as it must be.
  void begin(const Course& course) {
    const bool english = std::get<bool>(GetParam());
    if (english) speak("en");
    auto& me = server.player("oldann");
    me.create(2);
    auto& guides = me.of<LogicMsg_pb::GuideStatusList>();
    guides.clear_list();
    // Every lesson of the table gets an entry: 0 for the one to be learnt and 2 for the rest, so
    // that no other lesson steps in.
    for (const auto& guide : csv::guide) {
      auto& status = *guides.add_list();
      status.set_guide_id(int(guide.id));
      status.set_guide_status(guide.id == course.lesson ? 0 : 2);
    }
    const auto row = csv::guide(course.lesson);
    // The highest level below the lesson's end: with end_lv 10 the company gets level 9. For a row
    // of type 9 the next line overrides this with the level in args, so the two must stay in this
    // order.
    if (row->end_lv > 0) me.info().set_level(int(row->end_lv) - 1);
    if (row->type == 9) me.info().set_level(int(row->args));
    for (auto& order : *me.of<LogicMsg_pb::MissionInfoList>().mutable_list())  // friends can help each visitor
      if (order.mission_type() == MissionManager::order) order.mutable_complete_list()->mutable_list(0)->set_type_id(friends_gift);
    // Comes before the order in had, so that it is this company that gets it.
    server.tell("as oldann");
    if (course.had) server.tell(course.had);
    // The bar lesson gives lesson_bar or lesson_bar_en, so the runs in the two languages don't
    // share a name.
    looks_ = std::string("lesson_") + course.name + (english ? "_en" : "");
    enterHub("oldann", !english);
    play(1);
  }

  // Brings the target to the middle of the screen, then taps it. Its centre is read again after
  // the scroll, because the map has moved under it. If the target is missing, the assertion leaves
  // only this helper, and the test goes on with a failure noted.
  void tapOnMap(const stage::Ref<stage::Node>& target) {
    ASSERT_TRUE(target);
    map().scrollToCenter(map().map().toLocal(target->worldCentre()), 0);
    play(0.1);
    tapAt(target->worldCentre());
  }
  void enter(const Course& course) {
    // A course with its own way in skips the check for the arrow below. The bar's row makes that
    // check itself, once it is in the district.
    if (course.open) return course.open(*this);
    EXPECT_TRUE(shows("fun_guide_node")) << "no arrow shows the way";
    EXPECT_EQ(global->guide.next_guide, course.lesson);
    look("arrow");
    const auto row = csv::guide(course.lesson);
    // Only an upright screen, as in the English runs, needs the window opened first. When the
    // screen lies, the button can be tapped directly.
    if (course.more && !stage::view().lying()) {
      tap("img_left");
      play(0.5);
    }
    if (!course.door.empty()) return tap(course.door);
    if (course.lesson == FunGuideType::PapaMission) return tapOnMap(searchNodeGuide("papa_npc"));
    if (course.lesson == FunGuideType::WorldMission) return tapOnMap(searchNodeGuide("globe_sign"));
    // With no door left to tap, the kind of row decides: type 6 goes to the first open order of a
    // visitor, and anything else to the floor of the studio.
    if (row->type != 6) return tapOnMap(searchNodeGuide("img_floor", "studio_1"));
    const auto orders = global->mission.getUnCompleteMission(MissionManager::order);
    ASSERT_FALSE(orders.empty());
    doors::visitorsOrder("tourist_half", *orders[0]);
  }

  void toDistrict() {
    tap("img_zone");
    play(3);
  }

  // Up to the price of a new game.
  void planGame() {
    // Each tap needs the page that the one before it opens, hence the pauses between them.
    tapOnMap(searchNodeGuide("img_floor", "studio_1"));
    play(0.7);
    tap("btn_develop");
    play(1.5);
    tap("StudioSubjectItem_1");
    play(1.5);
    tap("StudioTypeItem_2");
    play(2);
  }
  // One of a kind that was made often enough to know what it needs.
  void planKnownGame() {
    planGame();
    // The matches are raised on the server after the first choice of subject and type. The same
    // type is then chosen a second time, so that the plan is made with the raised ones.
    for (auto& known : *server.player("oldann").of<LogicMsg_pb::DevelopMatchInfoList>().mutable_list()) known.set_piece(6);
    tapAt({8, 8});  // back to the types
    play(1);
    tap("StudioTypeItem_2");
    play(2);
    tap("StudioGoFenPeiBtn");
    play(0.5);
  }
};

// The names become parts of test names, so they must be unique and made of letters, digits and
// underscores. The 25 rows in two languages give 50 runs of LeadsToItsEnd. Rows with a function
// pass an empty door only to reach the next field.
std::vector<Course> Lessons::all() {
  return {{"mission", FunGuideType::MISSION, "img_mission"},
          {"desks", FunGuideType::EmployeeIn},
          {"visitor", FunGuideType::NpcBuy},
          {"invitation", FunGuideType::GameConTest, "img_email_open"},
          {"rankings", FunGuideType::Rank, "img_rank", {}, {}, true},
          {"studio", FunGuideType::BuildLevel},
          {"friends", FunGuideType::FriendHelp},
          {"boxes", FunGuideType::Box, "img_box", {}, "box 1"},
          {"kitchen", FunGuideType::Restaurant, "", [](Lessons&) { doors::foodMakeLayer(3); }},
          {"platforms", FunGuideType::Scop, "", [](Lessons&) { doors::scope(1, false); }},
          {"training", FunGuideType::EmployeeDe, "img_staff"},
          {"everybody", FunGuideType::WorldMission},
          {"match", FunGuideType::Match, "img_match", {}, {}, true},
          {"study", FunGuideType::EmployeeIp, "img_staff"},
          {"laboratory", FunGuideType::Experiment, "", [](Lessons&) { doors::foodMakeLayer(3); }},
          {"consoles", FunGuideType::Master, "img_zhuji"},
          {"sale", FunGuideType::Sale, "img_sale", {}, "game 100 3"},
          {"report", FunGuideType::SaleDetail, "img_sale"},
          {"investors", FunGuideType::Investor, "img_investors", {}, {}, true},
          {"messenger", FunGuideType::PapaMission},  // to have found him is all there is to learn
          {"own_console", FunGuideType::DiyMaster, "", [](Lessons& him) { him.planGame(); }, "console"},
          {"travel", FunGuideType::OutLine, "",
           [](Lessons& him) {
             // The wins are told while the hub is already open, and before the way to the
             // district, where the travel house needs them.
             for (const int city : {1, 2, 3}) him.server.tell("win 1 " + std::to_string(city));
             him.toDistrict();
             doors::outline();
           }},
          {"bar", FunGuideType::Bar, "",
           [](Lessons& him) {
             him.toDistrict();
             EXPECT_TRUE(him.shows("fun_guide_node")) << "no arrow shows the way";
             doors::bar();
           }},
          {"way_home", FunGuideType::BackMain, "",
           [](Lessons& him) {
             // This lesson begins on leaving a house, so the bar is opened and closed again first.
             him.toDistrict();
             doors::bar();
             him.play(2);
             him.tap("btn_close");
           }},
          {"talent", FunGuideType::DevelopTip, "", [](Lessons& him) { him.planKnownGame(); }}};
}

}  // namespace

TEST_P(Lessons, LeadsToItsEnd) {
  const Course& course = std::get<Course>(GetParam());
  begin(course);
  enter(course);
  play(1.5);
  // A lesson without a first stage has nothing to follow; it has to be over by the time enter()
  // and the pause are done.
  if (csv::guide(course.lesson)->stage1) {
    ASSERT_EQ(guide().now_guide, course.lesson) << "it doesn't begin";
    ASSERT_TRUE(follow(course.lesson));
  }
  EXPECT_TRUE(guide().isGuideOver(course.lesson));
  EXPECT_FALSE(shows("GuideLayer") || shows("DialogLayer"));
}

// Named by course and language, as in All/Lessons.LeadsToItsEnd/bar_en, so that one lesson can be
// run by itself.
INSTANTIATE_TEST_SUITE_P(All, Lessons, testing::Combine(testing::ValuesIn(Lessons::all()), testing::Bool()),
                         [](const auto& course) { return std::string(std::get<Course>(course.param).name) + (std::get<bool>(course.param) ? "_en" : ""); });

// Where he may touch anything, he may also go.
class LeftLessons : public Lessons {};

TEST_P(LeftLessons, EndWithTheirWindow) {
  const Course& course = std::get<Course>(GetParam());
  begin(course);
  enter(course);
  play(1.5);
  // now_guide is asked first, because step() has a step to give only while a lesson runs. Free
  // means that the step lets him touch anything and that nobody is speaking.
  const auto free = [this] { return guide().now_guide && step()->is_free && !shows("DialogLayer"); };
  // Obeys until the first free step, nine times at most. The assertion after it tells a lesson
  // that never becomes free from one that doesn't end with its window.
  for (int i = 0; i < 9 && !free(); ++i) obey();
  ASSERT_TRUE(free());
  play(1);
  tap("btn_close");
  play(1);
  EXPECT_EQ(guide().now_guide, 0);
  EXPECT_FALSE(shows("GuideLayer") || shows("DialogLayer"));
  EXPECT_FALSE(shows("template_1") || shows("list_all")) << "its window holds him";
}

INSTANTIATE_TEST_SUITE_P(Consoles, LeftLessons, testing::Combine(testing::Values(Lessons::of(FunGuideType::Master)), testing::Bool()));
INSTANTIATE_TEST_SUITE_P(Staff, LeftLessons, testing::Combine(testing::Values(Lessons::of(FunGuideType::Investor)), testing::Bool()));

class FreeLessons : public Lessons {};

TEST_P(FreeLessons, EndWithATapElsewhere) {
  const Course& course = std::get<Course>(GetParam());
  begin(course);
  enter(course);
  play(1.5);
  ASSERT_TRUE(shows("DialogLayer"));
  // The first flick ends the talk and leaves the guide's layer, and the second, a tenth of a
  // second later, ends the lesson. Nothing is played between that second flick and the checks, so
  // it must work at once.
  flick({480, 20});
  play(0.1);
  ASSERT_TRUE(shows("GuideLayer"));
  flick({480, 20});  // however soon
  EXPECT_TRUE(guide().isGuideOver(course.lesson));
  EXPECT_FALSE(shows("GuideLayer"));
}

INSTANTIATE_TEST_SUITE_P(Sale, FreeLessons, testing::Combine(testing::Values(Lessons::of(FunGuideType::Sale)), testing::Bool()));

// Without them a company stands still.
class NeededLessons : public Lessons {};

TEST_P(NeededLessons, ComeAgainAfterATapElsewhere) {
  const Course& course = std::get<Course>(GetParam());
  begin(course);
  enter(course);
  play(1.5);
  ASSERT_TRUE(shows("DialogLayer"));
  // Two taps on the button, a second apart: the first is met by the talk, the second falls beside
  // what the lesson asks for.
  for (int taps = 0; taps < 2; ++taps) {
    flick(node("btn_develop")->worldCentre());
    play(1);
  }
  play(1);
  picture("needed_" + std::to_string(course.lesson));
  EXPECT_FALSE(shows("GuideLayer/guangquan"));
  // After these seconds the lesson has to have let go, though it isn't done: now_guide is 0 while
  // isGuideOver() stays false.
  play(7);
  EXPECT_EQ(guide().now_guide, 0) << "it keeps others from beginning";
  // Every window must close at a tap in the corner, as the loop has no other end. The map has to
  // be free before the studio can be tapped again.
  while (topWindow()) {
    tapAt({8, 8});
    play(1);
  }
  ASSERT_FALSE(guide().isGuideOver(course.lesson));
  tapOnMap(searchNodeGuide("img_floor", "studio_1"));
  play(1.5);
  EXPECT_TRUE(follow(course.lesson));
}

// The test comes back through the floor of the studio, so a lesson added here has to begin there
// too.
INSTANTIATE_TEST_SUITE_P(Studio, NeededLessons,
                         testing::Combine(testing::Values(Lessons::of(FunGuideType::EmployeeIn), Lessons::of(FunGuideType::BuildLevel)), testing::Bool()));

class InterruptedLessons : public Lessons {};

TEST_P(InterruptedLessons, GoOnAfterACelebration) {
  const Course& course = std::get<Course>(GetParam());
  begin(course);
  enter(course);
  play(1.5);
  ASSERT_TRUE(shows("DialogLayer"));
  // The gift brings up the celebration in the middle of her talk. The talk must hide while that
  // stands, and the lesson must go on from there to its end once a tap has closed it.
  server.tell("give 6 100000000");
  play(4);
  ASSERT_TRUE(shows("special_lv_up"));
  EXPECT_FALSE(shows("DialogLayer")) << "she speaks of what lies below it";
  tapAt({8, 8});
  play(1);
  EXPECT_TRUE(follow(course.lesson));
}

INSTANTIATE_TEST_SUITE_P(Bar, InterruptedLessons, testing::Combine(testing::Values(Lessons::of(FunGuideType::Bar)), testing::Bool()));

class FullLessons : public Lessons {};

TEST_P(FullLessons, LeaveTheirWindowAsItWas) {
  const Course& course = std::get<Course>(GetParam());
  begin(course);
  enter(course);
  play(2);
  ASSERT_TRUE(shows("DialogLayer"));
  // Kept from here on, because the same panel is measured while she speaks, after the screen has
  // turned, and when the lesson is over.
  const auto panel = topWindow()->main_node;
  EXPECT_LT(panel->scale().y, 1) << "it makes room for her";
  // Walks the panel's tree and fails for a visible text whose centre lies under her words. Hidden
  // branches are skipped whole. A std::function is used because the walk calls itself, and her box
  // is read at each node because it changes when the screen turns.
  const std::function<void(const stage::Node&)> free = [&](const stage::Node& one) {
    if (!one.visible()) return;
    const stage::Rect words = node("dialog_guide")->worldBox();
    if (const auto* text = dynamic_cast<const stage::Label*>(&one); text && !text->text().empty()) EXPECT_FALSE(words.holds(one.worldCentre())) << text->text();
    for (const auto& child : one.children()) free(*child);
  };
  free(*panel);
  const stage::Size view = stage::view().size;
  // Turned and then turned back: a view of 960 by 640 becomes 640 by 960, then 960 by 640 again.
  // The original size must come last, so that the rest runs on the screen it began with.
  for (const auto& turned : {stage::Size{view.h, view.w}, view}) {
    stage::fit(int(turned.w), int(turned.h));
    play(1);
    free(*panel);
  }
  EXPECT_TRUE(follow(course.lesson));
  play(1);
  // Exactly 1, not nearly: the room made for her has to be given back in full, and the panel has
  // to be in the centre again.
  EXPECT_EQ(panel->scale().y, 1);
  EXPECT_EQ(panel->position(), stage::view().centre());
}

INSTANTIATE_TEST_SUITE_P(Platforms, FullLessons,
                         testing::Combine(testing::Values(Lessons::of(FunGuideType::Scop), Lessons::of(FunGuideType::Master)), testing::Bool()));
