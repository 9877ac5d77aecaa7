/*
 * Plays the city map of a client against a test server. A test enters the hub, changes the
 * server's state by a text command or a pushed record, lets some time pass and then looks at what
 * the map shows: the state of a plot, the label over it, a toast or an open window. Fingers go
 * through tapMap, which clears pop-ups and brings the place into view before it taps. Entering the
 * hub has to come first, since the helpers read the map from it.
 */
#include "app/global/announce.h"
#include "app/global/company.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"
#include "app/module/city/doors.h"
#include "app/module/city/main_city.h"
#include "road/hub.h"
#include "road/window_arguments.h"

using stage::Point;

namespace {

struct City : Hub {
  City() {}
  MainCityNew& city() { return *hub().main_city; }
  Plots::State state(int no) { return city().plots->state(no); }
  // Takes the record as text and plays a moment, so that the client has handled it before the
  // caller looks.
  void studio(const std::string& record) {
    server.tell("push COMPANY_CHANGE_NOTIFY " + record);
    play(0.2);
  }
  std::string over(int no, std::string_view name) {  // what hangs over a plot; "": nothing of that name
    const auto found = city().scroll_child->plot(no).seek(name);
    // The cast gives null both for a missing node and for one that is not a label, so "" can mean
    // either.
    const auto* label = dynamic_cast<stage::Label*>(found.get());
    return label ? richOf(*label) : "";
  }
  // A finger on a place of the map, which comes to the middle of the view first.
  std::string tapMap(Point on_map) {
    helper::logic::removeChildPop();  // a new level is celebrated
    play(1);
    map().scrollToCenter(on_map, 0);
    play(0.1);
    // The place is converted after the scrolling, when the map has moved. The result is the toast
    // that the tap brought up, or "" if there was none.
    return toastOf([&] { tapAt(map().map().toWorld(on_map)); });
  }
  std::string tapPlot(int no, Point from_middle = {}) { return tapMap(city().scroll_child->plot(no).position() + Point{0, -228} + from_middle); }
};

// Both times are counted from one reading of the clock, so the span is exactly to - from.
std::string lasting(Server& server, int from, int to) {
  const int64_t now = server.now();
  return " lv_up_start: " + std::to_string(now + from) + " lv_up_finish: " + std::to_string(now + to);
}

}  // namespace

TEST_F(City, APlotIsBuiltOnAndOpens) {
  enterHub("ann");
  const int no = 4;
  EXPECT_EQ(state(no), Plots::State::free);
  EXPECT_EQ(over(no, "text"), LANG("COMPANY_BUILD_IN3"));
  // From -5050 to 4950 is a span of 10000 with 5050 of it gone, 50.5 percent. The spare half
  // percent keeps the label at 50% while the test plays.
  for (int i = 0; i < 2; ++i) studio("no: 4 decorate: 31 lv: 0 is_lv_up: 1" + lasting(server, -5050, 4950));  // told twice: one clock
  EXPECT_EQ(state(no), Plots::State::site);
  EXPECT_EQ(over(no, "percent"), "50%");
  picture("site");
  studio("no: 4 decorate: 31 lv: 1");
  EXPECT_EQ(state(no), Plots::State::works);
  EXPECT_EQ(over(no, "percent"), "");
  EXPECT_TRUE(city().scroll_child->seat(no, 1));
  // The record leaves out the level, yet the plot must go on working: what a message doesn't
  // mention is kept.
  studio("no: 4 status: 1");  // only that one works there now
  EXPECT_EQ(state(no), Plots::State::works);
  EXPECT_EQ(global->company.getCompany(no)->status(), 1);
}

TEST_F(City, TellsWhyNobodyCanBuildYet) {
  enterHub("ann");
  // Level and fame are both too low, and the level is named first. After that, 1199 and 1200 try
  // both sides of the fame limit.
  server.tell("set level: 12 fame: 0");
  play(0.2);
  EXPECT_EQ(tapPlot(3), plain(LANG("STUDIO_WORK_LEVEL", {{"num", 13}})));
  server.tell("set level: 13 fame: 1199");
  play(0.2);
  EXPECT_EQ(tapPlot(3), plain(LANG("STUDIO_WORK_FAME", {{"num", 1200}})));
  EXPECT_EQ(over(3, "text"), LANG("COMPANY_BUILD_IN3"));
  server.tell("set fame: 1200");
  play(0.2);
  EXPECT_EQ(over(3, "text"), LANG("COMPANY_BUILD_IN2"));
  EXPECT_EQ(tapPlot(3, {300, -190}), "");  // beside the plot, though within the box around it
}

TEST_F(City, TheSecondZoneOpensWithoutANewMap) {
  enterHub("ann");
  EXPECT_FALSE(city().scroll_child->plot(7).visible());
  const Point lot{4330, 2700}, tower = city().scroll_child->find("tower")->box().middle();
  EXPECT_EQ(tapMap(tower), "");
  server.tell("set level: 20 money: 80000");
  play(0.2);
  // Even with the level and the money there, the lot itself opens no window; the tower does.
  tapMap(lot);
  EXPECT_FALSE(shows("txt_des_1"));
  tapMap(tower);
  // The refusal holds for one request: the second try below succeeds with the same button.
  server.tell("refuse COMPANY_ZONE_OPEN 1 not yet");
  EXPECT_EQ(toastOf([this] { tap("btn_ok"); }), "not yet");
  play(1);
  EXPECT_FALSE(shows("txt_des_1"));
  tapMap(tower);
  // Where the map's origin lies on the screen. Scrolling or rebuilding at another place would move
  // it, and the distance below would not be 0.
  const Point seen = city().scroll_child->toWorld({});
  tap("btn_ok");
  play(0.2);
  EXPECT_TRUE(city().scroll_child->plot(7).visible());
  EXPECT_EQ(distance(city().scroll_child->toWorld({}), seen), 0) << "the map stays where it is";
  picture("second_zone");
}

TEST_F(City, TheFountainAnswersEveryWish) {
  enterHub("ann");
  const auto fountain = city().scroll_child->find("fountain")->box();
  tapMap({fountain.x + fountain.w / 2, fountain.y + fountain.h / 2});
  play(0.5);
  EXPECT_TRUE(shows("dec_bg"));
  picture("fountain");
}

TEST_F(City, TheBoardShowsTheNotices) {
  enterHub("ann");
  const auto board = city().scroll_child->find("board")->box();
  tapMap({board.x + board.w / 2, board.y + board.h / 2});
  play(0.5);
  const auto& notices = global->announce.getNoticeList();
  ASSERT_FALSE(notices.empty());
  EXPECT_EQ(read("window/title"), "<gb>" + notices[0]->title());
  picture("board");
}

TEST_F(City, ReadNoticesCallNobodyAtTheNextLogin) {
  enterHub("ann");
  // A function rather than a stored node, because the board has to be found again after the second
  // login.
  const auto board = [this] { return city().scroll_child->find("board"); };
  const auto box = board()->box();
  tapMap({box.x + box.w / 2, box.y + box.h / 2});
  // Counted after the board has been opened. The same number after bob's login means that no mark
  // has been added.
  const auto read = board()->children().size();  // without the mark
  global->toggleAccount();
  enterHub("bob");
  ASSERT_FALSE(global->announce.getNoticeList().empty());
  EXPECT_EQ(board()->children().size(), read);
}

TEST_F(City, ABoothsMoneyFliesToItsCounter) {
  enterHub("ann");
  server.tell("stall 100");
  play(1);
  helper::logic::removeChildPop();  // who sets out says so
  play(1);
  // Told twice, but one tap must clear it: a second animation left on the booth would still be
  // found at the end.
  server.tell("push STALL_CHANGE_NOTIFY pos: 1 money: 70");
  server.tell("push STALL_CHANGE_NOTIFY pos: 1 money: 70");
  play(0.2);
  EXPECT_TRUE(shows("booth_anim"));
  map().scrollToCenter(city().scroll_child->booth(1), 0);
  play(0.1);
  tap("booth_anim/img_pao");
  play(0.5);
  EXPECT_FALSE(shows("booth_anim"));
}

OPENED_WITH(doors::getLuckyCoin.path, [](Player&) { return Args{4, 30001}; });
