// What the secretary shows in the district's houses: a first present, and a first journey.
#include "app/global/guide.h"
#include "app/module/bar/doors.h"
#include "app/module/outline/doors.h"
#include "proto/guide.pb.h"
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
