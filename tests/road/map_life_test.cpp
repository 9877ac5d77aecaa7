// People on the company's map: an hour of their life, their errands, and what a tap on them does.
#include <fmt/format.h>

#include <map>
#include <set>
#include <tuple>

#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/csv/tables/npc_mission_dialog.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/guide.h"
#include "app/global/mission.h"
#include "app/global/papa.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"
#include "app/module/city/overhead.h"
#include "app/net/commands/studio.h"
#include "road/hub.h"
#include "stage/census.h"
#include "stage/files.h"

using namespace stage;

namespace {

// Plays the map of the main city as the people on it live it. Server commands and pushes give them
// errands, orders and booths, simulated time lets them walk, and taps or speech make them answer.
// The tests then look at the walkers themselves, at what hangs above them, and at the boxes these
// take on the screen. Figures come from the city's walkers by employee id, or from the children of
// the town when any kind of person will do.
struct MapLife : Hub {
  Town& town() { return *hub().main_city->scroll_child; }
  Walkers& people() { return *hub().main_city->walkers; }

  // The first who sits in a studio, or in that one.
  int64_t somebody(int studio = 0) {
    // Companies are tried in the order of their list and seats in the order of the array. Ids that
    // aren't above 0 stand for nobody and are passed over; a result of 0 means that no one was
    // found.
    for (const auto& [no, company] : global->company.getCompanyList())
      for (const int64_t id : company->id_employees().array())
        if (id > 0 && (!studio || no == studio)) return id;
    return 0;
  }
  // The event goes the way of a real push, so the short play is needed before the client has acted
  // on it. An event_id of 0 calls somebody back from his errand, and from_now puts the start that
  // many seconds ahead of the server's clock.
  void send(int64_t id, int event, int from_now = 0) {
    server.tell(fmt::format("push EMPLOYEE_EVENT_NOTIFY list {{ id: {} event_id: {} event_time: {} }}", id, event, server.now() + from_now));
    play(0.1);
  }
  void wander(double seconds) { server.play(seconds, 0.25); }
  // These are plain pointers that keep nobody alive, so ask again after time has passed, or hold a
  // Ref to the one who is still needed. Whoever isn't a direct child of the town is left out.
  std::vector<Walker*> walkers() {
    std::vector<Walker*> all;
    for (const auto& node : town().children())
      if (auto* one = dynamic_cast<Walker*>(node.get())) all.push_back(one);
    return all;
  }
};

}  // namespace

TEST_F(MapLife, TwoWhoSitSideBySideLeaveEachOthersWordsInSight) {
  enterHub("oldann");
  // Both speak with no time between them, so the second must find room while the first one's words
  // already hang there.
  for (const int seat : {0, 1}) people().say(global->company.getCompany(1)->id_employees().array(seat), StaffWalker::idle);
  std::vector<Rect> said;
  for (const auto& one : town().children())
    if (const auto words = one->seek("img_touch")) {
      said.push_back(words->worldBox());
      const auto tail = words->child("tail");
      // A bubble may move aside for its neighbour, but its tail has to stay within 1 of the
      // speaker's own x.
      EXPECT_NEAR(tail->worldCentre().x, one->toWorld({}).x, 1) << "it points at whoever speaks";
    }
  play(0.5);
  picture("words");
  // With fewer than two bubbles the loop below would compare nothing and pass.
  EXPECT_GT(said.size(), 1u);
  // Each pair is compared once: bubble 2 with 0 and 1, bubble 1 with 0, and bubble 0 with none.
  for (size_t i = 0; i < said.size(); ++i)
    for (size_t other = 0; other < i; ++other) EXPECT_TRUE(said[i].common(said[other]).empty()) << i << " and " << other;
}

TEST_F(MapLife, WordsLeaveInSightHowFarAGameIs) {
  enterHub("oldann");
  map().scrollToCenter(town().plot(2).position(), 0);
  const auto& studio = global->company.getCompany(2);
  int heard = 0;
  for (const int64_t id : studio->id_employees().array()) {
    const auto who = people().figure(id);
    // Somebody with a seat in the studio may have no figure on the map just now.
    if (!who) continue;
    people().say(id, StaffWalker::idle);
    play(0.1);
    picture(fmt::format("beside_{}", id));
    // The bubble is sought among everybody in the town and not just on the speaker, so words that
    // others say at the same moment must keep off the board too.
    for (const auto& one : town().children())
      if (const auto words = one->visible() ? one->seek("img_touch") : Ref<Node>()) {
        ++heard;
        EXPECT_FALSE(words->worldBox().meets(node("progress/img_progress")->worldBox()));
      }
    // He is silenced before the next one speaks, or his words would take up room and push the next
    // bubble elsewhere.
    overhead::hush(*who);
  }
  // Without this the test would also pass if nobody had said a word.
  EXPECT_GT(heard, 1);
}

// Where buttons are above somebody, what he wants hangs below him.
TEST_F(MapLife, WishesLeaveInSightHowFarAGameIs) {
  enterHub("oldann");
  const auto board = node("progress/img_progress");
  const auto who = people().figure(global->company.getCompany(2)->id_employees().array(0));
  ASSERT_TRUE(who);
  // He is put 60 above the middle of the board, so a wish that hangs straight below him would
  // cover it.
  who->setPosition(town().toLocal(board->worldCentre()) + Point{0, 60});
  overhead::wish(*who, 7003);
  // The view is centred from 420 down to 20 below him, in 21 steps, which moves him from high on
  // the screen towards its middle and past whatever buttons are there.
  for (float up = -420; up < 0; up += 20) {
    map().scrollToCenter(who->position() + Point{0, up}, 0);
    play(0.05);
    // A wish above him can't be the one in question, so it is checked just where its centre is
    // lower than his; y grows upwards here.
    for (const auto& one : town().children())
      if (const auto wish = one->visible() ? one->seek("misson_bg") : Ref<Node>(); wish && wish->worldCentre().y < who->worldCentre().y)
        EXPECT_FALSE(wish->worldBox().meets(board->worldBox())) << up;
  }
}

TEST_F(MapLife, ButtonsSilenceNobody) {
  enterHub("oldann");
  // Four shifts to the side and three up or down give twelve views of the same studio, with its
  // people under different buttons.
  for (const float aside : {-450.f, -150.f, 150.f, 450.f})
    for (const float up : {-600.f, -450.f, 0.f}) {
      map().scrollToCenter(town().plot(1).position() + Point{aside, up}, 0);
      const int64_t id = somebody(1);
      // Words he may have left from the view before are taken away, so what shows below was said
      // in this one.
      overhead::hush(*people().figure(id));
      people().say(id, StaffWalker::idle);
      play(0.1);
      picture(fmt::format("said_{}_{}", aside, up));
      ASSERT_TRUE(shows("words")) << aside << "," << up;
      // Finding room mustn't be done by squeezing the bubble: its width stays at 347 or more.
      EXPECT_GE(node("words/img_touch")->size().w, 347);
    }
}

TEST_F(MapLife, WhoWaitsOnASofaIsSeenAndHearsHisTap) {
  enterHub("oldann");
  for (const Size screen : {Size{960, 640}, Size{640, 960}})
    for (const float zoom : {0.3f, 0.5f, 1.f}) {
      // The screen is changed before the zoom and the scroll, since both work from the centre of
      // the view.
      fit(int(screen.w), int(screen.h));
      map().scaleByPoint(map().centre(), zoom);
      hub().main_city->scrollToBuild("panel_npc");
      play(0.5);
      picture(fmt::format("sofa_{}_{}", screen.w, zoom));
      // His place is turned into screen coordinates after the map has come to rest, because a new
      // screen, zoom or scroll moves him there.
      const Point ring = town().toWorld(waitingVisitor()->position());
      tapAt(ring);
      play(0.5);
      EXPECT_TRUE(shows("log_bg")) << zoom;
      // The window is closed and given time to go, or it would take the tap of the next round.
      helper::logic::removeChildPop();
      play(2);
    }
}

TEST_F(MapLife, WhatHangsOverAStudioDoesWhatTheStudioDoes) {
  enterHub("oldann");
  for (const char* sign : {"progress/img_progress/loading_develop", "circleProgressBar"}) {
    // The sign is brought to the middle first, where the tap can reach it; its place is then read
    // again, as the scroll has moved it.
    map().scrollToCenter(town().toLocal(node(sign)->worldCentre()), 0);
    play(0.5);
    tapAt(node(sign)->worldCentre());
    play(0.6);
    // Both signs must open the window of the studio, just as a tap on the studio itself would.
    EXPECT_TRUE(shows("img_studio")) << sign;
    helper::logic::removeChildPop();
    play(1);
  }
}

// A finished game waits wherever its studio is in sight.
TEST_F(MapLife, ButtonsHideNoFinishedGame) {
  enterHub("oldann");
  server.tell("develop 1 1");
  play(3);
  for (const Size screen : {Size{960, 640}, Size{640, 960}}) {
    fit(int(screen.w), int(screen.h));
    const Point home = town().plot(1).position();
    // A grid of 60 carries the studio over the whole screen: at 960 by 640 that is 15 columns and
    // 10 rows, so 150 places.
    for (float x = 60; x < screen.w; x += 60)
      for (float y = 60; y < screen.h; y += 60) {
        // To bring the studio to x,y the map is centred on a point as far from it as the view's
        // centre is from x,y, divided by the zoom. With the centre at 480,320, a zoom of 1 and x,y
        // at 60,60, that point lies 420,260 from the studio.
        map().scrollToCenter(home + (view().centre() - Point{x, y}) * (1 / map().zoom()), 0);
        play(0.3);
        const auto game = node("img_item")->parent();
        // Fading the game out would be an easy way to keep it off the buttons, so it has to be
        // visible as well as clear of them.
        EXPECT_TRUE(game->opacity()) << x << "," << y;
        const Rect room = game->child("room")->worldBox();
        for (const Rect& button : map().taken()) EXPECT_FALSE(button.meets(room)) << x << "," << y;
      }
  }
}

// How far a game is can be read beside the buttons, and nobody who waits is behind it.
TEST_F(MapLife, ABoardStepsAsideForButtonsAndVisitors) {
  enterHub("oldann", false);
  const auto board = node("progress/img_progress/deail_bg");
  const Point home = town().toLocal(node("progress/img_progress")->worldCentre());
  // Three columns and nine rows, from 300 to 620, put the board beside and beneath the buttons.
  for (const float x : {130.f, 165.f, 320.f})
    for (float y = 300; y < 640; y += 40) {
      map().scrollToCenter(home + (view().centre() - Point{x, y}) * (1 / map().zoom()), 0);
      play(0.3);
      EXPECT_TRUE(board->parent()->opacity()) << x << "," << y;
      for (const Rect& button : map().taken()) EXPECT_FALSE(button.meets(board->worldBox())) << x << "," << y;
      // Guests who are still walking may pass behind the board; the rule holds for those who have
      // stopped.
      for (const auto* one : walkers())
        if (const auto* guest = dynamic_cast<const Customer*>(one); guest && !guest->state_move)
          EXPECT_FALSE(board->worldBox().meets(guest->worldBox())) << x << "," << y;
    }
  picture("board");
}

// Wherever the map is: only what swings within it moves.
TEST_F(MapLife, WhatHangsThereComesToRest) {
  enterHub("oldann");
  server.tell("develop 1 1");
  server.tell("push STALL_CHANGE_NOTIFY pos: 1 money: 70");
  play(2);
  std::set<std::string> seen;
  // Takes down where everything that hangs in the town is and how visible it is, keyed by its
  // node, so that two moments can be compared one by one.
  const auto look = [&] {
    std::map<const Node*, std::tuple<std::string, Point, bool, float>> all;
    for (const auto& one : town().children()) {
      // A wish hangs on somebody who may be walking. Its place is therefore read from the parent
      // of its background, relative to him, and his own steps don't count as movement.
      const auto wish = one->seek("misson_bg");
      const std::string name = wish ? "wish" : one->name();
      if (!wish && name != "progress" && name != "booth_anim") continue;
      seen.insert(name);
      all[one.get()] = {name, wish ? wish->parent()->position() : one->position(), one->visible(), one->opacity()};
    }
    return all;
  };
  for (const Size screen : {Size{960, 640}, Size{640, 960}, Size{1387, 640}}) {
    fit(int(screen.w), int(screen.h));
    // Ten columns and eleven rows make 110 views on each of the three screens.
    for (float x = 1200; x <= 3900; x += 300)
      for (float y = 500; y <= 2000; y += 150) {
        map().scrollToCenter({x, y}, 0);
        // Whatever steps aside for the new view has a second to do so before its place is taken as
        // the one to keep.
        play(1);
        const auto before = look();
        for (int moment = 0; moment < 6; ++moment) {
          play(0.23);
          // The comparison is exact: a shift of any size, a change of opacity or a flicker in and
          // out of sight fails. Six looks 0.23 apart cover about 1.4 seconds.
          for (const auto& [one, now] : look())
            if (const auto known = before.find(one); known != before.end())  // new wishes come at any time
              EXPECT_TRUE(now == known->second) << std::get<0>(now) << " at " << x << "," << y << " on " << screen.w;
        }
      }
  }
  // Wishes, progress boards and booth signs must each have turned up at least once, or the test
  // has said nothing about them.
  EXPECT_EQ(seen.size(), 3u);
}

TEST_F(MapLife, AnHourLosesNobody) {
  // A fixed seed lets the hour run the same way whenever the test is repeated.
  chance().seed(11);
  enterHub("oldann");
  wander(30);
  // The counts are taken after half a minute, when the first arrivals are over, so that what grows
  // later is a leak and not the start.
  const size_t actions = runningActions(), things = town().children().size();
  for (int minute = 0; minute < 60; ++minute) {
    wander(60);
    for (const Walker* one : walkers()) {
      const Point at = one->position();
      // The margins are wide on purpose; this catches a position that runs away and not a step
      // beside the path.
      ASSERT_TRUE(at.x > -200 && at.x < 6600 && at.y > -300 && at.y < 3700)
          << one->name() << " is at " << at.x << "," << at.y << " after " << minute << " minutes";
    }
  }
  EXPECT_LT(runningActions(), actions + 60);  // people come and go, and some talk just now
  EXPECT_LT(town().children().size(), things + 20);
  server.tell("push EMPLOYEE_EVENT_NOTIFY");
  // Event 0 for everybody ends all errands at once, and the minute after it is for the way home.
  for (const auto& employee : global->employee.getEmployeeList()) send(employee->id(), 0);
  wander(60);
  for (const auto& employee : global->employee.getEmployeeList()) {
    const auto who = people().figure(employee->id());
    EXPECT_FALSE(who && who->state_move) << employee->employee_id() << " never arrives";
    // Somebody without a figure is accepted; whoever has one must be at a desk or in a booth.
    EXPECT_TRUE(!who || who->seated() || who->booth()) << employee->employee_id() << " isn't back";
  }
}

TEST_F(MapLife, AnErrandEndsAtTheDeskWhateverHappensMeanwhile) {
  enterHub("oldann");
  const int64_t id = somebody(1);
  const auto who = people().figure(id);
  ASSERT_TRUE(who && who->seated());
  // The desk is noted while he sits there, as his position changes with the walk.
  const Point desk = who->position();

  send(id, 1, 2);  // a nap on a bench in the street, in two seconds
  // Just 0.1 of the two seconds has passed, so he must still be sitting. After the next 3 the
  // start is behind him.
  EXPECT_FALSE(people().walks(id));
  play(3);
  EXPECT_TRUE(people().walks(id));
  // The studio counts as having somebody under way, and it no longer does once he is back at the
  // desk.
  EXPECT_TRUE(people().cheakMoveIn(1));
  hub().main_city->refalshStudio(*global->company.getCompany(1));  // his office is drawn anew while he is in it
  // Drawing the studio again mustn't put him back on his chair or cut his walk short.
  EXPECT_TRUE(people().walks(id));
  wander(15);
  EXPECT_FALSE(people().walks(id));
  EXPECT_EQ(who->movement(), "front_sleep");
  picture("asleep");

  send(id, 0);  // it is over
  wander(20);
  EXPECT_TRUE(who->seated());
  EXPECT_LT(distance(who->position(), desk), 1);
  EXPECT_FALSE(people().cheakMoveIn(1));

  send(id, 1);
  play(2);
  // The call back reaches him in the middle of the way, so he has to turn from there and not from
  // the bench.
  send(id, 0);  // already, and he is still on his way
  wander(40);
  EXPECT_TRUE(who->seated() && !who->state_move);

  // Who was out when the map was left is there again at once.
  send(id, 1);
  wander(20);
  // Leaving for the loading scene and coming back builds the map again from what the server knows
  // of his errand.
  helper::links::toLoading({.company = true}, true);
  app.enterScene("MainScene");
  play(1);
  // The figure is looked up afresh, and after one second he must be asleep already: he is placed
  // there and doesn't walk the way again.
  const auto again = people().figure(id);
  ASSERT_TRUE(again);
  EXPECT_FALSE(again->state_move);
  EXPECT_EQ(again->movement(), "front_sleep");
}

TEST_F(MapLife, OfThoseWhoWalkWhoHasAnErrandIsNamedFirst) {
  enterHub("oldann");
  const auto staff = global->company.studioEmployee(1);
  send(staff[0]->id(), 1);
  play(2);
  // The first of the list is now walking home without an errand, while the second is just setting
  // out.
  send(staff[0]->id(), 0);  // he turns back
  send(staff[1]->id(), 1);
  play(1);
  // Both have to be on their feet, or there would be no choice about whom to name.
  ASSERT_TRUE(people().walks(staff[0]->id()) && people().walks(staff[1]->id()));
  const std::string name(csv::employee(staff[1]->employee_id())->name);
  // The name expected is the second one's, so neither the order of the seats nor that of setting
  // out decides.
  EXPECT_EQ(toastOf([this] { people().cheakMoveIn(1); }), LANG("STAFF_EVENT_MOVE", {{"name", name}}));
}

TEST_F(MapLife, WhoeverGetsADeskSitsThereAtOnce) {
  enterHub("oldann");
  const int64_t id = somebody(1);
  const Point desk = people().figure(id)->position();
  // He is taken off his desk first and then given it back, so the second round begins without a
  // figure.
  for (const bool on : {false, true}) {
    if (on) global->employee.change_employee = {id};
    app.net.send<COMPANY_SET_POS_MULTI>([=](auto& request) {
      request.set_company_no(1);
      request.set_is_on(on);
      request.add_ids(id);
    });
    play(1);
    const auto who = people().figure(id);
    ASSERT_EQ(bool(who), on);
    // One second is too short for a walk from the door; being at the old place within 1 means he
    // was put there.
    if (on) EXPECT_TRUE(who->seated() && !who->state_move && distance(who->position(), desk) < 1);
  }
}

TEST_F(MapLife, WhoeverOpensABoothWalksThereAndSitsDown) {
  enterHub("oldann");
  server.tell("stall 100");
  // The server chooses who opens the booth, so its newest entry in the list tells whom to watch.
  const int64_t id = server.player("oldann").of<LogicMsg_pb::StallInfoList>().list().rbegin()->id_employee();
  play(2);
  const auto who = people().figure(id);
  ASSERT_TRUE(who && who->state_move);
  // The direction of the first steps depends on the way, hence just the end of the name is
  // checked.
  EXPECT_TRUE(who->movement().ends_with("_walk")) << who->movement();
  wander(40);
  EXPECT_EQ(who->movement(), "front_sit");
  EXPECT_EQ(who->say_state, StaffWalker::selling);
}

TEST_F(MapLife, WhoHasFinishedAGameTalksOfOtherThings) {
  enterHub("oldann");
  const auto who = people().figure(somebody(2));
  play(1);
  EXPECT_EQ(who->say_state, StaffWalker::at_work);
  // The wait is what is left of the development plus 2 seconds: with 100 to go it lasts 102.
  wander(double(server.player("oldann").of<LogicMsg_pb::DevelopInfoList>().list(0).debug_end_time() - server.now()) + 2);
  EXPECT_NE(who->say_state, StaffWalker::at_work);  // he may wish for something by then
}

TEST_F(MapLife, TheHubsButtonShowsWhoGotThereLast) {
  enterHub("oldann");
  play(1);
  EXPECT_TRUE(shows("img_task/icon") && !shows("img_task/notice")) << "a reward comes first";
  // The reward is cleared away, since it would hold the button and no face could show.
  global->papa.setPapaMission({});
  const auto& seats = global->company.getCompany(1)->id_employees().array();
  const auto face = [](int64_t id) { return "#avator/" + std::string(csv::employee(global->employee.getEmployee(id)->employee_id())->avator); };
  // The later seat goes first, so that arriving last and standing first in the list can be told
  // apart in one of the rounds.
  for (const int64_t id : {seats.at(1), seats.at(0)}) {
    send(id, 1);
    wander(25);
    // Neither seated nor walking means that he has arrived where the errand took him.
    ASSERT_FALSE(people().figure(id)->seated() || people().walks(id));
    EXPECT_EQ(node<Sprite>("img_task/icon")->picture(), face(id));
    EXPECT_TRUE(shows("img_task/notice"));
  }
  send(seats.at(0), 0);
  wander(5);
  // The last to arrive has been called back, so the button returns to the one who is still out.
  EXPECT_EQ(node<Sprite>("img_task/icon")->picture(), face(seats.at(1)));
}

TEST_F(MapLife, ATapWakesWhoNaps) {
  enterHub("oldann");
  server.tell("errand 1");
  wander(25);
  const auto all = walkers();
  const auto asleep = std::ranges::find_if(all, [](const Walker* one) { return one->movement() == "front_sleep"; });
  ASSERT_NE(asleep, all.end());
  // The Ref keeps him alive through the long waits below, which a plain pointer from the list
  // wouldn't.
  const Ref<Walker> who(*asleep);
  map().scrollToCenter(who->position() + Point{0, 60}, 0);
  play(0.1);
  const int64_t money = global->player.money();
  const std::string counted = coins();
  tapAt(town().toWorld(who->position() + Point{0, 50}));
  // The money is the player's at the tap itself, before any time has passed.
  EXPECT_EQ(global->player.money(), money + csv::employee_random_event(1)->reward_num1);
  picture("awake");
  play(2.6);
  // The number on the screen waits for the flying coins: it is still the old one after 2.6 seconds
  // and a new one by 3.6.
  EXPECT_EQ(coins(), counted) << "before they have flown there";
  play(1);
  EXPECT_NE(coins(), counted);
  wander(20);
  EXPECT_TRUE(dynamic_cast<StaffWalker&>(*who).seated() && !who->state_move);
}

TEST_F(MapLife, WhoComesSecondStandsBesideTheFirst) {
  enterHub("oldann");
  for (int i = 0; i < 2; ++i) server.tell("errand 1");
  wander(40);
  std::vector<Point> there;
  // Those at desks, in booths or on the way are left out, so what remains are people standing or
  // lying where an errand led them.
  for (const Walker* one : walkers())
    if (const auto* who = dynamic_cast<const StaffWalker*>(one); who && !who->seated() && !who->booth() && !who->state_move) there.push_back(who->position());
  ASSERT_GE(there.size(), 2u);
  // Two in the same place would be at distance 0; each pair has to be more than 40 apart.
  for (size_t i = 1; i < there.size(); ++i)
    for (size_t j = 0; j < i; ++j) EXPECT_GT(distance(there[i], there[j]), 40);
}

TEST_F(MapLife, ANewWayIsRecordedOnTheMap) {
  const auto folder = std::filesystem::temp_directory_path() / "studio_ways";
  std::filesystem::create_directories(folder / "map");
  const std::string shipped = readFile("map/routes.txt").value_or("");
  // The recording is done on a copy in a temporary folder, which is put on the search path and
  // removed at the end.
  ASSERT_TRUE(writeWhole((folder / "map/routes.txt").string(), shipped));
  addPath(folder.string(), true);
  // The switch is on while the hub is entered and off again right after, so that it doesn't reach
  // other tests.
  app.config.game.IS_OPEN_ROLD = true;
  enterHub("oldann");
  app.config.game.IS_OPEN_ROLD = false;
  for (const char* button : {"img_rank", "Test_Layer", "Test_Parent", "Test_Parent", "Test"}) tap(button);  // in the lower lobby
  // The name typed here is the leg that the following taps record.
  type("img_input_bg/textField", "stu1_door1");
  tap("btn_1");
  const Point start = view().centre();
  tapAt(start);
  tap("Test_Touch");
  tapAt(start + Point{60, 0});  // the thing that is passed
  tap("btn_1");
  tap("Test_Touch");
  tapAt(start + Point{60, 30});
  picture("recorded");
  tap("Test");
  const Routes before(shipped), now(readFile("map/routes.txt").value_or(""));
  // The one way just tapped replaces the old leg: an equal number of legs shows that none was
  // added or lost, and an untouched leg keeps its segments.
  EXPECT_EQ(now.leg("stu1_door1")->segments.size(), 1u);
  EXPECT_EQ(now.legs().size(), before.legs().size());
  EXPECT_EQ(now.leg("door1_booth10")->segments.size(), before.leg("door1_booth10")->segments.size());
  std::filesystem::remove_all(folder);
}

TEST_F(MapLife, AVisitorComesWithAnOrderAndLeavesWithoutIt) {
  enterHub("ann");
  // Visitors are told from staff by their class, whether they walk or wait.
  const auto guests = [this] { return std::ranges::count_if(walkers(), [](const Walker* one) { return dynamic_cast<const Customer*>(one); }); };
  const auto before = guests();
  // The same text serves for the arrival and the removal, so both name mission 777.
  const std::string order = "list { mission_id: 777 mission_type: 1 status: 1 dialog_id: 1 expire_time: -1 complete_list { list { type_id: 22001 num: 1 } } }";
  server.tell("push MISSION_LIST_CHANGE_NOTIFY " + order);
  play(2);
  EXPECT_EQ(guests(), before + 1);
  wander(15);
  picture("waiting");
  server.tell("push MISSION_REMOVE_NOTIFY " + order);
  play(1);
  EXPECT_EQ(guests(), before + 1);  // he says good-bye first
  wander(15);
  EXPECT_EQ(guests(), before);
}

TEST_F(MapLife, WhoeverATapIsForTurnsGreyUnderTheFinger) {
  enterHub("oldann");
  hub().main_city->scrollToBuild("panel_studio/studio_1000", false);
  play(0.5);
  const auto all = walkers();
  const auto founder = std::ranges::find_if(all, [](const Walker* one) { return dynamic_cast<const Founder*>(one); });
  ASSERT_NE(founder, all.end());
  EXPECT_EQ((*founder)->movement(), "front_sit");
  const Point at = (*founder)->worldCentre();
  // The finger stays down between the two looks, since the grey is there for the length of the
  // touch.
  touch(Touch::began, 0, at);
  play(0.2);
  EXPECT_EQ((*founder)->color(), (Color{150, 150, 150}));
  touch(Touch::ended, 0, at);
  play(0.2);
  EXPECT_EQ((*founder)->color(), (Color{255, 255, 255}));
}

TEST_F(MapLife, OfTwoOnASofaTheNearerOneIsMeant) {
  enterHub("ann");
  std::vector<Ref<Customer>> pair;
  for (const int sofa : {3, 4}) {
    LogicMsg_pb::MissionInfo order;
    // Each visitor gets a dialog of his own, so the text in the window tells which of the two the
    // tap has reached.
    order.set_dialog_id(sofa);
    order.set_expire_time(-1);
    pair.push_back(walkOn<Customer>(town(), order, sofa));
    pair.back()->come(true);
  }
  map().scaleByPoint(map().centre(), 0.6f);  // apart from what calls for the next game
  map().scrollToCenter(pair[0]->position(), 0);
  play(0.5);
  picture("sofa");
  for (const auto& who : pair) {
    // They sit so close that their boxes may overlap; a tap on the middle of one must still open
    // his order and not his neighbour's.
    tapAt(who->worldCentre());
    play(0.5);
    EXPECT_EQ(read("log_bg/log"), csv::npc_mission_dialog(who->misson.dialog_id())->notice);
    helper::logic::removeChildPop();
    play(1);
  }
}
