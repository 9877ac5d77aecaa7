// What the secretary shows in the district's houses: a first present, and a first journey.
#include "app/global/guide.h"
#include "app/global/mission.h"
#include "app/module/bar/doors.h"
#include "app/module/npc/doors.h"
#include "app/module/outline/doors.h"
#include "app/module/restaurant/doors.h"
#include "app/module/studio/making.h"
#include "app/module/worldmission/doors.h"
#include "proto/guide.pb.h"
#include "proto/task.pb.h"
#include "road/hub.h"
#include "stage/list.h"

namespace {

class Lesson : public Hub {
 protected:
  // A company that has passed the first country of the contest, and hasn't heard this lesson yet.
  void begin(int lesson) {
    auto& me = server.player("pat");
    me.create(1);
    auto& guides = *me.of<LogicMsg_pb::GuideStatusList>().mutable_list();
    guides.erase(me.row<LogicMsg_pb::GuideStatusList>(&LogicMsg_pb::GuideStatus::guide_id, lesson, "no such lesson"));
    me.info().set_level(8);
    enterHub("pat");
    for (const int city : {1, 2, 3}) server.tell("win 1 " + std::to_string(city));
    helper::links::toLoading({.company = false}, true);
    play(3);
  }
  // He listens, and taps what is ringed.
  void follow(int rounds) {
    for (int i = 0; i < rounds && global->guide.now_guide; ++i) {
      const auto ring = stage::running()->find("GuideLayer/guangquan");
      tapAt(ring ? ring->toWorld(ring->centre()) : stage::view().centre());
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

TEST_F(Lesson, SomebodyIsSentTravelling) {
  begin(FunGuideType::OutLine);
  doors::outline();
  play(2);
  ASSERT_EQ(global->guide.now_guide, FunGuideType::OutLine);
  for (int i = 0; i < 4 && !shows("btn_gz"); ++i) follow(1);
  play(1);
  while (shows("DialogLayer")) tapAt(stage::view().centre());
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

// ---- Every lesson, from the arrow that announces it to its last word ----

namespace {

struct Course {
  const char* name;
  int lesson;
  std::string_view door = {};       // what is tapped in the hub; none: what the arrow points at stands on the map
  std::function<void()> open = {};  // ... or what the player does instead
  const char* had = nullptr;        // an order to the server: what the company has by then
};
constexpr int friends_gift = 22016;
void PrintTo(const Course& course, std::ostream* out) { *out << course.name; }

class Lessons : public Hub, public testing::WithParamInterface<Course> {
 protected:
  const csv::GuideStage* step() {
    const auto row = csv::guide(global->guide.now_guide);
    const csv::Number stages[] = {row->stage1, row->stage2, row->stage3, row->stage4, row->stage5, row->stage6};
    return &*csv::guide_stage(stages[global->guide.now_stage - 1]);
  }

  // A company that knows everything else, and is as small as it must be.
  void begin(const Course& course) {
    auto& me = server.player("oldann");
    me.create(2);
    auto& guides = me.of<LogicMsg_pb::GuideStatusList>();
    guides.clear_list();
    for (const auto& guide : csv::guide) {
      auto& status = *guides.add_list();
      status.set_guide_id(int(guide.id));
      status.set_guide_status(guide.id == course.lesson ? 0 : 2);
    }
    const auto row = csv::guide(course.lesson);
    if (row->end_lv > 0) me.info().set_level(int(row->end_lv) - 1);
    if (row->type == 9) me.info().set_level(int(row->args));
    for (auto& order : *me.of<LogicMsg_pb::MissionInfoList>().mutable_list())  // friends can help each visitor
      if (order.mission_type() == MissionManager::order) order.mutable_complete_list()->mutable_list(0)->set_type_id(friends_gift);
    server.tell("as oldann");
    if (course.had) server.tell(course.had);
    enterHub("oldann");
    play(1);
  }

  void tapOnMap(const stage::Ref<stage::Node>& target) {
    ASSERT_TRUE(target);
    map().scrollToCenter(map().map().toLocal(target->toWorld(target->centre())), 0);
    play(0.1);
    tapAt(target->toWorld(target->centre()));
  }
  void enter(const Course& course) {
    if (course.open) return course.open();
    EXPECT_TRUE(shows("fun_guide_node")) << "no arrow shows the way";
    EXPECT_EQ(global->guide.next_guide, course.lesson);
    picture(std::string("lesson_") + course.name + "_arrow");
    const auto row = csv::guide(course.lesson);
    if (!course.door.empty()) return tap(course.door);
    if (row->type != 6) return tapOnMap(searchNodeGuide("img_floor", "studio_1"));
    const auto orders = global->mission.getUnCompleteMission(MissionManager::order);
    ASSERT_FALSE(orders.empty());
    doors::visitorsOrder("tourist_half", *orders[0]);
  }

  void obey() {
    if (shows("DialogLayer")) {
      play(0.4);
      while (shows("DialogLayer")) tapAt(stage::view().centre());
      return;
    }
    play(0.8);  // what is shown hears nothing before
    if (!global->guide.now_guide) return;
    const auto ring = stage::running()->find("GuideLayer/guangquan");
    const std::string name(step()->node_name);
    if (name == "btn_gz" && shows("list_all")) tapAt(node<stage::List>("list_all")->items()[0]->toWorld({50, 50}));  // somebody has to go
    if (ring)
      tapAt(ring->toWorld(ring->centre()));
    else if (step()->special_close && shows(name))
      tap(name == "panel" ? "template_1" : name);  // any console
  }
};

}  // namespace

TEST_P(Lessons, LeadsToItsEnd) {
  const Course& course = GetParam();
  begin(course);
  enter(course);
  play(1.5);
  ASSERT_EQ(global->guide.now_guide, course.lesson) << "it doesn't begin";
  for (int at = -1, tries = 0; global->guide.now_guide == course.lesson; ++tries) {
    const int now = global->guide.now_stage * 10 + global->guide.now_dialog;
    if (std::exchange(at, now) != now) {
      tries = 0;
      play(0.6);
      picture(std::string("lesson_") + course.name + "_" + std::to_string(now));
    }
    ASSERT_LT(tries, 6) << "stuck at stage " << global->guide.now_stage << ", which points at " << step()->node_name;
    obey();
  }
  EXPECT_TRUE(global->guide.isGuideOver(course.lesson));
  EXPECT_FALSE(shows("GuideLayer") || shows("DialogLayer"));
}

INSTANTIATE_TEST_SUITE_P(All, Lessons,
                         testing::Values(Course{"mission", FunGuideType::MISSION, "img_mission"},                              //
                                         Course{"desks", FunGuideType::EmployeeIn},                                            //
                                         Course{"visitor", FunGuideType::NpcBuy},                                              //
                                         Course{"invitation", FunGuideType::GameConTest, "img_email_open"},                    //
                                         Course{"rankings", FunGuideType::Rank, "img_rank"},                                   //
                                         Course{"studio", FunGuideType::BuildLevel},                                           //
                                         Course{"market", FunGuideType::Market, "img_market"},                                 //
                                         Course{"friends", FunGuideType::FriendHelp},                                          //
                                         Course{"boxes", FunGuideType::Box, "img_box", {}, "box 1"},                           //
                                         Course{"kitchen", FunGuideType::Restaurant, "", [] { doors::foodMakeLayer(3); }},     //
                                         Course{"platforms", FunGuideType::Scop, "", [] { doors::scope(1, false); }},          //
                                         Course{"training", FunGuideType::EmployeeDe, "img_staff"},                            //
                                         Course{"everybody", FunGuideType::WorldMission, "", [] { doors::worldMission(); }},   //
                                         Course{"match", FunGuideType::Match, "img_match"},                                    //
                                         Course{"study", FunGuideType::EmployeeIp, "img_staff"},                               //
                                         Course{"laboratory", FunGuideType::Experiment, "", [] { doors::foodMakeLayer(3); }},  //
                                         Course{"consoles", FunGuideType::Master, "img_zhuji"},                                //
                                         Course{"sale", FunGuideType::Sale, "img_sale", {}, "game 100 3"},                     //
                                         Course{"report", FunGuideType::SaleDetail, "img_sale"},                               //
                                         Course{"investors", FunGuideType::Investor, "img_investors"}),                        //
                         [](const auto& course) { return std::string(course.param.name); });
