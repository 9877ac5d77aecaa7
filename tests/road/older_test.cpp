// The older way to a game, which the gallery's corners open: a subject, where the work goes, a price and a name.
#include "app/module/studio/older.h"

#include "app/module/studio/making.h"
#include "proto/develop.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"

namespace {

// Opens the older windows for making a game by their doors, as the player ann, and checks what
// they hand on: a subject, a new order of leads, a named game. SetUp() enters the hub before every
// test, since the doors need a player who is logged in. drag() plays a press, a move and a release
// by hand. The OPENED_WITH lines supply sample arguments for windows by their path.
class Older : public Hub {
 protected:
  void SetUp() override { enterHub("ann"); }
  void drag(std::string_view from, std::string_view to) {
    stage::touch(stage::Touch::began, 0, node(from)->worldCentre());
    play(0.1);
    const stage::Point there = node(to)->worldCentre();
    stage::touch(stage::Touch::moved, 0, there);
    stage::touch(stage::Touch::ended, 0, there);
  }
};

OPENED_WITH(doors::studioLeads.path, [](Player& me) {
  const auto& staff = me.employees();
  // The 0 in the middle is a place that nobody has taken.
  return Args{std::vector<int64_t>{staff.list(0).id(), 0, staff.list(1).id()}, {}, 3};
});
OPENED_WITH(doors::studioSure.path, [](Player&) { return Args{FocusPlan{.subject = 2, .type = 11}, Quote{.seconds = 4800, .cost = 12'500}}; });
OPENED_WITH(doors::stuioWorkGameName.path, [](Player&) { return Args{std::string("Cake Guards")}; });

}  // namespace

TEST_F(Older, AnySubjectLeadsToTheSetUpAndBack) {
  ASSERT_TRUE(doors::studioSubject(1, doors::studioWork.back(1)));
  play(3);
  picture("all_subjects");
  tap("StudioSubjectItem_15");
  play(1.5);
  ASSERT_TRUE(shows("StudioType"));
  EXPECT_FALSE(shows("img_stuio"));
  tap("btn_close");
  play(1.5);
  EXPECT_TRUE(shows("img_stuio"));
}

TEST_F(Older, LeadsChangePlaces) {
  const auto& staff = server.player("ann").employees();
  const int64_t first = staff.list(0).id(), second = staff.list(1).id();
  std::vector<int64_t> heard;
  ASSERT_TRUE(doors::studioLeads(
      {first, second, 0, 0, 0, 0}, [&](const auto& order) { heard = order; }, 3));
  play(1);
  drag("head_img1", "head_img5");
  play(0.3);
  EXPECT_EQ(read("text_sx1"), "");
  tap("btn_close");
  play(1);
  // The order is told by the callback, which has been heard by the time the window is closed.
  // First and the empty fifth place have changed over. Second stays where it was, which an
  // insertion would not have left so.
  EXPECT_EQ(heard, (std::vector<int64_t>{0, second, 0, 0, first, 0}));
}

TEST_F(Older, NothingIsLeftOutOfTheWork) {
  // Shares of a hundred, but never less than 1 here: 1 of 301 would round down to 0 and stays 1,
  // 100 of 301 gives 33, and 1 + 3 * 33 is 100.
  EXPECT_EQ(shares({1, 100, 100, 100}), (Focus{1, 33, 33, 33}));
  // 100 of 202 is 49.5 and becomes 49, so that both small shares can keep their 1.
  EXPECT_EQ(shares({100, 100, 1, 1}), (Focus{49, 49, 1, 1}));
}

TEST_F(Older, APlannedGameIsNamedAndBegun) {
  ASSERT_TRUE(doors::studioSure({.subject = 1, .type = 7}, {.seconds = 60, .cost = 100}));
  play(1.5);
  // One sign more than the name on offer, so the checks can tell the typed name from the suggested
  // one.
  const std::string name = read("text_name") + "!";
  tap("change_name");
  play(0.7);
  const auto box = node<stage::Edit>("put_name");
  box->open();
  // Fifteen characters with the space. They are refused, and the box has to stay open.
  box->type("Fifteen letters");
  tap("bg/btn_sure");
  ASSERT_TRUE(shows("put_name")) << "too long";
  // Puts back the name without its last sign, so that the "!" arrives by typing.
  box->setText(name.substr(0, name.size() - 1));
  box->open();
  box->type("!");
  tap("bg/btn_sure");
  play(1);
  EXPECT_EQ(read("text_name"), name);
  tap("img_studio/btn_sure");
  play(2);
  EXPECT_FALSE(shows("img_studio"));
  const auto& games = server.player("ann").of<LogicMsg_pb::DevelopInfoList>();
  ASSERT_EQ(games.list_size(), 1);
  EXPECT_EQ(games.list(0).custom_name(), name);
}
