// What the company gives away, what comes out of a box, and what goes into the fire.
#include <ctime>

#include "app/component/hub_doors.h"
#include "app/csv/tables/employee.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/module/box/doors.h"
#include "app/module/furnace/doors.h"
#include "app/module/welfare/doors.h"
#include "app/net/commands/player.h"
#include "proto/box.pb.h"
#include "proto/config.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/list.h"

namespace {

using LogicMsg_pb::TimeBoxInfoList;

// Goes through the places where the company gives something away or takes something back: gift
// codes, boxes, the daily gift, the canteen and the furnace. Each test sets up the server's
// player, opens the window through its door, taps, and then compares the server's or the client's
// figures with what should have been won or used. What depends on the hour of the day is moved
// there by atHour(), before the hub is entered. Slow answers are put in where a second tap could
// cost something.
class Gifts : public Hub {
 protected:
  Player& me() { return server.player("oldann"); }
  // The server's clock and the client's stand at this hour of today, or of tomorrow.
  void atHour(int hour) {
    const time_t time = server.now();
    std::tm day = *std::localtime(&time);
    // The clock jumps forward and never back: at 14:05, hour 11 is tomorrow at 11:30:30, and at
    // 9:00 it is today. On the last day of a month mktime turns the day that is one too many into
    // the first of the next.
    if (day.tm_hour >= hour) ++day.tm_mday;
    day.tm_hour = hour;
    day.tm_min = day.tm_sec = 30;
    server.jumped += std::mktime(&day) - time;
  }
};

}  // namespace

TEST_F(Gifts, ACodeTellsWhereItsGiftIs) {
  enterHub("oldann");
  server.tell("code LUNCH 2 50");
  doors::giftCode(Back{});
  play(1);
  type("input", "LUNCH");
  const auto answer = toastOf([this] {
    tap("btn_sure");
    play(0.5);
  });
  EXPECT_EQ(answer, wording("兑换成功，礼物在邮箱里"));
}

// The story goes on only with him.
TEST_F(Gifts, AColleagueWonComesToWork) {
  constexpr int whoosh = 151;
  enterHub("ann");
  server.tell("give 151 1");
  play(1);
  EXPECT_TRUE(global->employee.getEmployeeBy32ID(whoosh));
  server.tell("give 151 1");
  play(1);
  EXPECT_EQ(global->employee.getEmployeeList().size(), 3u);
  // He can't be won twice: the second time his pieces come instead, and the list of employees
  // stays at three.
  EXPECT_EQ(global->item.getItemNum(csv::employee(whoosh)->piece_id), csv::employee(whoosh)->piece_count);
}

TEST_F(Gifts, ABoxIsUnlockedCutShortAndOpenedTapByTap) {
  enterHub("oldann");
  doors::boxes();
  play(1);
  picture("boxes");
  const int64_t held = me().of<TimeBoxInfoList>().list(0).num();
  server.tell("delay 1400");
  tap("BoxList_index1/btn");
  play(2);
  EXPECT_TRUE(node<PopupLayer>("_waiting_")->main_node) << "one sees that the list is late";
  server.tell("delay 0");
  play(2);
  EXPECT_TRUE(node("BoxList_index1/clock")->visible());
  picture("box_unlocking");
  server.tell("push TIME_BOX_NUM_CHANGE_NOTIFY");
  // An end that lies a second back finishes the unlocking without the wait.
  me().of<TimeBoxInfoList>().mutable_list(0)->set_end_time(int32_t(server.now()) - 1);
  play(1);
  server.tell("delay 900");
  // Both taps go out before an answer is there, yet one box may be used up, which held - 1 checks
  // at the end.
  for (int i = 0; i < 2; ++i) tap("BoxList_index1/btn");  // on a slow line one taps again
  server.tell("delay 0");
  play(2);
  EXPECT_TRUE(shows("prizes"));
  picture("box_opened");
  for (int i = 0; i < 6 && shows("prizes"); ++i) {
    tapAt({200, 300});
    play(1.5);
  }
  EXPECT_FALSE(shows("prizes"));
  EXPECT_TRUE(shows("BoxList_index1"));
  EXPECT_EQ(me().of<TimeBoxInfoList>().list(0).num(), held - 1);
  // What was held back while the prizes were shown has to be let go, or later winnings would never
  // be told.
  EXPECT_FALSE(global->pop.holds(&Held::cards) || global->pop.holds(&Held::coins));
}

TEST_F(Gifts, EveryDayHasItsGiftAndMissedOnesCostPoints) {
  enterHub("oldann");
  const int before = me().flags().sign_days_of_month();
  doors::welfare();
  play(1);
  picture("welfare");
  tap("Welfare_name_1");
  play(2);
  picture("sign");
  server.tell("delay 400");
  tap("btn_sign");
  EXPECT_NE(hindrance(*node("btn_sign"), node("btn_sign")->worldCentre()), "") << "the next tap would cost points";
  EXPECT_NE(read("btn_sign"), LANG("WELFARE_SIGN_BTN2")) << "the days may never come";
  server.tell("delay 0");
  play(1);
  EXPECT_EQ(global->player.flag_sign_days_of_month(), before + 1);
  EXPECT_EQ(global->player.flag_is_sign_today(), 1);
  picture("signed");
  tap("window/btn_close");
  play(1.5);
  EXPECT_TRUE(shows("Welfare_name_1"));
}

TEST_F(Gifts, TheCanteenFeedsTheHungry) {
  atHour(11);
  enterHub("oldann");
  // A reference to the server's employee, so the energy read at the end is the one after the meal.
  auto& hungry = *me().employees().mutable_list(0);
  hungry.set_energy(0);
  doors::meals();
  play(2);
  picture("canteen");
  EXPECT_EQ(read("txt_energy"), "300");
  tap("guest_" + std::to_string(hungry.id()));
  tap("btn_meal");
  play(5);
  EXPECT_TRUE(shows("btn_ok"));
  picture("canteen_over");
  EXPECT_EQ(hungry.energy(), std::min(300, hungry.energy_max()));
  EXPECT_FALSE(global->pop.holds(&Held::coins));
}

TEST_F(Gifts, BetweenMealsNobodyIsToBeTickedAndTheNextOneIsAnnounced) {
  atHour(14);
  enterHub("oldann");
  doors::meals();
  play(2);
  picture("canteen_waits");
  EXPECT_FALSE(shows("chosen"));
  // At 14:30 the next meal is the one at 17.
  EXPECT_NE(read("txt_tip").find("17"), std::string::npos);
}

TEST_F(Gifts, ABoxThatSomebodyHasEatenOfIsNoLongerFull) {
  atHour(11);
  enterHub("oldann");
  auto& peckish = *me().employees().mutable_list(0);
  peckish.set_energy(peckish.energy_max() - 20);
  doors::meals();
  play(2);
  EXPECT_TRUE(shows("part_1"));
  tap("guest_" + std::to_string(peckish.id()));
  tap("btn_meal");
  play(5);
  // The guest lacked 20, so 280 of the 300 are left. The first part of the box disappears with the
  // first bite, and the second stays.
  EXPECT_EQ(global->player.flag_energy_get_left(), 280);
  EXPECT_FALSE(shows("part_1"));
  EXPECT_TRUE(shows("part_2"));
}

TEST_F(Gifts, AMealIsSoonOverWhateverIsSaidToBeLeft) {
  atHour(11);
  enterHub("oldann");
  server.tell("tired 0");
  doors::meals();
  play(2);
  // Changes messages on their way to the client: in the player's flags the energy left becomes the
  // smallest int, and everything else passes as it is. Counting down step by step from such a
  // number would take forever, and the meal has to end all the same.
  server.twist = [](int cmd, std::string_view body) {
    LogicMsg_pb::PlayerFlag flags;
    if (cmd != PLAYER_FLAG_CHANGE_NOTIFY || !flags.ParseFromArray(body.data(), int(body.size()))) return std::string(body);
    flags.set_energy_get_left(std::numeric_limits<int>::min());
    return flags.SerializeAsString();
  };
  // The guests are named after their ids, so the first one's name is found through the face in the
  // first item.
  tap(node<stage::List>("window/list")->items().front()->seek("face")->parent()->name());
  tap("btn_meal");
  play(5);
  EXPECT_TRUE(shows("btn_ok"));
}

TEST_F(Gifts, TheBigMenuCostsPointsAndFeedsThreeTimesAsMany) {
  atHour(11);
  enterHub("oldann");
  server.tell("tired 0");
  doors::meals();
  play(2);
  node("table")->child("btn_premium")->setVisible(true);  // it isn't on the card yet
  node("table")->child("btn_meal")->setVisible(false);
  const auto guest = [this](size_t at) { return node<stage::List>("window/list")->items().at(at)->seek("face")->parent()->name(); };
  // Six letters are cut off, which is "guest_", and the rest is the employee's id.
  const auto energyOf = [this](const std::string& name) { return me().employee(std::atoll(name.substr(6).c_str())).energy(); };
  const int points = global->player.point();
  const std::string first = guest(0), second = guest(1);
  tap(first);
  tap("btn_premium");
  play(0.5);
  tap("btn2");
  play(0.9);
  picture("canteen_feast");
  play(5);
  EXPECT_EQ(global->player.point(), points - 100);
  EXPECT_GE(energyOf(first), 200);
  // The first guest started with no energy, so all he has now came out of the 1000.
  EXPECT_EQ(global->player.flag_energy_get_left(), 1000 - energyOf(first));
  tap("btn_ok");
  play(1);
  picture("canteen_feast_left");
  node("btn_premium")->setVisible(false);
  tap(second);  // what has been paid for is eaten up
  tap("btn_meal");
  play(4);
  // The second meal is eaten from what the first one left, so no more points are taken.
  EXPECT_EQ(global->player.point(), points - 100);
  EXPECT_GT(energyOf(second), 0);
}

TEST_F(Gifts, TalentPointsDanceOutOfTheirBoxAndEachTapBringsMore) {
  enterHub("oldann");
  ConfigMsg_pb::MissionRewardList prizes;
  prizes.set_type(3);
  for (const int item : {10, 22301, 22302}) {
    auto& prize = *prizes.add_list();
    prize.set_type_id(item);
    prize.set_num(3);
  }
  doors::openedBox(prizes);
  play(2.5);
  picture("box_talent");
  EXPECT_TRUE(shows("img_4"));
  std::vector<stage::Ref<stage::Node>> came;
  const auto look = [&] {
    // Remembers prizes that have come, each of them once, even if they are gone again at the next
    // look.
    for (const auto& prize : node("prizes")->children())
      if (!prize->children().empty() && !std::ranges::count(came, prize)) came.push_back(prize);
  };
  look();
  for (int i = 0; i < 2; ++i) flick({200, 300});  // a double tap brings two more, one after the other
  // Two seconds in steps of 0.02, looking each time, so that a prize that is there for a moment
  // isn't missed. The first prize and one for each tap make three.
  for (int i = 0; i < 100; ++i, look()) play(0.02);
  EXPECT_EQ(came.size(), 3u);
  picture("box_last");
  tapAt({200, 300});
  play(1.5);
  EXPECT_TRUE(shows("BoxList_index1"));
}

TEST_F(Gifts, OldGamesBecomeUsefulThings) {
  enterHub("oldann");
  const auto games = global->item.getGameOrItemList().size();
  ASSERT_GT(games, 0u);
  doors::furnace();
  play(2);
  picture("furnace");
  tap("box_4");
  play(0.3);
  picture("furnace_all");
  server.tell("refuse ITEM_GAME_DESTROY");
  // The first round is refused and nothing is burnt; the second has to work with the same choice,
  // without ticking anything again.
  for (int round = 0; round < 2; ++round) {
    tap("btn_go");
    play(1);
    if (shows("btn2")) tap("btn2");
    const std::string chosen = read("txt_chosen");
    // The box that ticks all is tapped while the fire burns, and the choice must stay as it was
    // sent.
    flick(node("box_4")->worldCentre());
    EXPECT_EQ(read("txt_chosen"), chosen) << "they burn already";
    play(3);
  }
  picture("furnace_done");
  EXPECT_EQ(global->item.getGameOrItemList().size(), 0u);
}

OPENED_WITH(doors::openedBox.path, [](Player&) {
  ConfigMsg_pb::MissionRewardList rewards;
  // A different type from the 3 in the test of the talent points, with coins and one other item.
  rewards.set_type(2);
  for (const int item : {1, 22021}) {
    auto& reward = *rewards.add_list();
    reward.set_type_id(item);
    reward.set_num(3);
  }
  return Args{rewards};
});
