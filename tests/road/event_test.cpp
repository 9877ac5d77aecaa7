// What happens to a company: told in the dark, on the news, or with something to decide.
#include "app/net/commands/event.h"

#include "app/component/hub_doors.h"
#include "app/config/layers.h"
#include "app/global/player.h"
#include "app/global/zonebuild.h"
#include "app/module/company/doors.h"
#include "app/system/popup_layer.h"
#include "road/hub.h"
#include "road/window_arguments.h"

namespace {

constexpr int power_cut = 1, spy = 5;

// Writes the event id straight into the server-side player's flags and then sends it out. The flag
// must be set before tellChanges, or there would be no change to tell.
void happens(Player& me, int event) {
  me.flags().set_event_id(event);
  me.tellChanges();
  me.settle(nullptr);
}
// Returns no arguments: which event to show comes from the player's flags, not from the window's
// parameters.
Args withSpy(Player& me) {
  me.ready();  // there is no hub to say so, and nothing is told before
  happens(me, spy);
  return {};
}
OPENED_WITH(doors::companyEvent.path, withSpy);
OPENED_WITH(doors::companyNews.path, withSpy);

class Event : public Hub {
 protected:
  // Enters the hub first, because the event is told to a player who is already there, and plays
  // 0.3 seconds so that the news arrives before the window opens. A failed ASSERT leaves only this
  // helper, not the test that called it.
  void open(const Back& window, int event) {
    enterHub("oldann");
    happens(server.player("oldann"), event);
    play(0.3);
    ASSERT_TRUE(window.open());
  }
  // Counts the finish requests the server has heard so far, by comparing the cmd of each one. Zero
  // means the event has not been reported yet, two that it was reported twice.
  int asked() {
    return int(std::ranges::count(server.heard, int(PLAYER_COMPANY_EVENT_FINISH), [](const auto& request) { return request.cmd; }));
  }
};

}  // namespace

TEST_F(Event, TheDarkLastsTwoSecondsAndIsReportedOnce) {
  open(doors::powerCut.back(power_cut), power_cut);
  play(1);
  // One second in, the dark still holds and the tap must send nothing. After 1.5 more the two
  // seconds are over, and a tap counts.
  tapAt({60, 60});
  EXPECT_EQ(asked(), 0);
  play(1.5);
  picture("event_dark");
  tapAt({60, 60});
  // A second tap straight after the first must not produce a second request.
  tapAt({60, 60});
  play(1);
  EXPECT_EQ(asked(), 1);
  EXPECT_FALSE(shows("txt_short"));
}

TEST_F(Event, AChoiceBringsWhatItPromises) {
  open(doors::companyEvent.back(), spy);
  play(1);
  picture("event_choice");
  // Read after the window is open and before the choice, so the difference of 1000 belongs to the
  // choice alone.
  const auto money = global->player.money();
  tap("btn_1");
  // Looks only 0.2 seconds after the tap, while anything flying would still be in the top layer;
  // the money itself is checked later.
  play(0.2);
  EXPECT_EQ(std::ranges::count(stage::running()->children(), layer::above_all, [](const auto& node) { return node->z(); }), 0)
      << "nobody was tapped whom it could fly from";
  play(3);
  EXPECT_EQ(global->player.money(), money + 1000);
  EXPECT_FALSE(shows("btn_1"));
  EXPECT_EQ(global->player.flag_event_id(), 0);
}

TEST_F(Event, AHouseClosesForAWhileAndSavingsAreWelcome) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  const auto money = global->player.money();
  server.tell("happen 12");
  play(1);
  picture("event_notice");
  EXPECT_TRUE(shows("btn_close"));
  EXPECT_EQ(global->player.money(), money + 1000);
  tap("btn_close");
  play(1);
  server.tell("happen 3");  // the hospital
  play(0.5);
  constexpr int hospital = 3;
  EXPECT_EQ(global->zonebuild.getZone(hospital)->is_close(), 1);
  // The house's running timer is replaced by one with no delay, so it reopens within the next 1.5
  // seconds of play instead of after its full closing time.
  me.stop("house_opens", hospital);
  me.start("house_opens", 0, hospital);
  play(1.5);
  EXPECT_EQ(global->zonebuild.getZone(hospital)->is_close(), 0);
}

TEST_F(Event, AHouseMakesTwiceAsMuch) {
  enterHub("oldann");
  constexpr int travel_club = 4;
  // Adds up what building 4 still has in the making, read anew from the server's list on each
  // call. Finished entries are left out.
  const auto making = [&] {
    int sum = 0;
    for (const auto& make : server.player("oldann").see<LogicMsg_pb::MakeInfoList>().list())
      if (make.build_id() == travel_club && !make.is_finish()) sum += make.num();
    return sum;
  };
  const int before = making();
  // With nothing in the making the last check would compare 0 with 2 * 0 and pass without any
  // doubling.
  ASSERT_GT(before, 0);
  server.tell("happen 8");
  EXPECT_EQ(making(), 2 * before);
}

TEST_F(Event, ATastingIsGoodForAFoodGameInTheMaking) {
  enterHub("oldann");
  constexpr int food = 6;
  server.tell("develop 6 7 70");
  auto& games = *server.player("oldann").of<LogicMsg_pb::DevelopInfoList>().mutable_list();
  // The game just developed is taken from the end of the list; the subject check below confirms it
  // is the food one.
  auto& game = *games.rbegin();
  ASSERT_EQ(game.subject(), food);
  // Ten minutes ahead, so the game is still unfinished when the event comes.
  game.set_end_time(int32_t(server.now()) + 600);
  // Copied by value because game refers to the live entry, which the event changes; read later, it
  // would be compared with itself.
  const int box = game.item_id();
  server.tell("happen 1");
  EXPECT_EQ(game.score(), 75);
  EXPECT_EQ(game.item_id(), box + 1) << "a finer one";
}

TEST_F(Event, TheNewsIsOverWhenItHasBeenSeen) {
  open(doors::companyNews.back(), spy);
  play(1.5);
  picture("event_news");
  tapAt({20, 20});
  play(1);
  // There is nothing to choose here, so a tap near the corner is enough to report the event, once.
  EXPECT_EQ(asked(), 1);
}
