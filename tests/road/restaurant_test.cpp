// The talent market, from the fee to the last contract, and the card that a new colleague turns over.
#include "app/net/commands/restaurant.h"

#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_star.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/module/restaurant/doors.h"
#include "app/net/commands/staff.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "server/tables/salon.h"

using namespace LogicMsg_pb;

namespace {

// Leads through a fair of the talent market: paying for it, looking at the guests, hiring them one
// after the other and leaving. The client asks for the list of fairs, opens one and sends one
// request for each contract; every contract brings a card that must be closed before the next. The
// tests reach into the server's guest list to decide who comes, and count the requests it has
// heard to see that nothing is sent twice.
class Restaurant : public Hub {
 protected:
  int times(int cmd) { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }
  SalonItemInfoList& guests() { return server.player("oldann").of<SalonItemInfoList>(); }
  void visitMarket() {  // as a tap on its building does
    // The way there is needed only from another scene. The request at the end is sent without
    // waiting, so the caller must play some time before he looks.
    if (app.getCurSceneName() != "ZoneScene") {
      helper::links::toLoading({.company = false}, true);
      play(2);
    }
    app.net.send<SALON_ITEM_LIST>();
  }
  // Three seconds let the card finish turning, so that a single tap closes it. An earlier tap
  // would only bring up the rest of the card.
  void meet() {  // the card of whoever is new, or leaves pieces
    play(3);
    tap("tap");
    play(0.5);
    EXPECT_FALSE(shows("card_panel_special"));
  }
};

// All who might ever come to a fair.
Guests everybody() {
  Guests all;
  for (const auto& row : csv::salon) {
    auto& guest = *all.add_list();
    // The size is read after the guest has been added, so the ids start at 1.
    guest.set_id(all.list_size());
    guest.set_item_id(int32_t(row.item_id));
    guest.set_item_num(1);
    guest.set_price(500'000);
  }
  return all;
}

OPENED_WITH(doors::newCard.path, [](Player&) { return Args{591, false}; });
OPENED_WITH(doors::fair.path, [](Player&) { return Args{2, everybody()}; });
OPENED_WITH(doors::fairEnd.path, [](Player& me) {
  me.flags().set_salon_expire_time(int32_t(Server::one().now() + 600));  // it goes on
  return Args{everybody(), 2};
});

}  // namespace

TEST_F(Restaurant, FromTheFeeToTheLastContract) {
  enterHub("oldann");
  visitMarket();
  play(1.5);
  pictures("fairs");
  const auto money = int64_t(global->player.money());
  const auto vouchers = global->item.getItemNum(22024);
  tap("Shalon_list2");
  play(0.4);
  EXPECT_TRUE(shows("load/kind_2"));
  play(1.1);
  picture("fair_opens");
  play(2);
  picture("fair");
  // The fee is 15,000 in money and three of item 22024.
  EXPECT_EQ(global->player.money(), money - 15000);
  EXPECT_EQ(global->item.getItemNum(22024), vouchers - 3);
  ASSERT_EQ(guests().list_size(), 6);
  // With somebody who is already employed among the six, there are six contracts but fewer than
  // six new colleagues.
  guests().mutable_list(0)->set_item_id(111);  // he works here already
  server.tell("give 22024 5");
  play(0.2);
  tap("btn_again");
  play(1);
  picture("fair_again");
  tap("btn1");
  play(1);
  // btn_again asks first, and btn1 leaves it at the one fair, although there are vouchers enough
  // for another.
  EXPECT_EQ(times(SALON_OPEN), 1);
  tap("Shalon_beginRecruit");
  play(1.5);
  picture("interview");

  const auto staff = global->employee.getEmployeeList().size();
  // A set, because two guests may be of one kind and only the first of them is new. With 111
  // employed and two others alike, six contracts would bring four colleagues.
  std::set<int> kinds;
  for (const auto& guest : guests().list())
    if (!global->employee.getEmployee(guest.item_id())) kinds.insert(guest.item_id());
  tap("img_right");
  for (int left = guests().list_size(); left > 0; --left) {
    EXPECT_TRUE(shows("Shalon_getStaff")) << left;
    tap("Shalon_getStaff");
    play(0.4);
    // Only the first contract is pictured, the other five run the same way.
    if (left == 6) picture("new_colleague_turns");
    meet();
    if (left == 6) picture("interview_goes_on");
  }
  play(1);
  picture("fair_over");
  EXPECT_EQ(global->employee.getEmployeeList().size(), staff + kinds.size());
  EXPECT_EQ(times(SALON_HIRE), 6);
  // The client closes the fair once, after the last guest, not after each.
  EXPECT_EQ(times(SALON_CLOSE), 1);
  tap("btn_done");
  play(1.5);
  EXPECT_TRUE(shows("Shalon_list1"));
}

// What a slow or a lost answer leaves undecided is neither paid again nor guessed.
TEST_F(Restaurant, NobodyOfBeforeIsHiredAndNoFairPaidTwice) {
  enterHub("oldann");
  server.tell("give 22024 5");
  visitMarket();
  play(1.5);
  // The connection is cut just before the fair is asked for. Afterwards the list must not offer it
  // again as if nothing had been paid.
  server.tell("cut 5");
  tap("Shalon_list1");
  play(6);
  EXPECT_FALSE(shows("Shalon_list1"));

  ASSERT_TRUE(doors::fair(1, guests()));
  play(1);
  tap("btn_again");
  play(1);
  // While the answer for the new fair is on its way, the guests on the screen are still the old
  // ones, so recruiting must not begin.
  server.tell("delay 900");
  tap("btn2");
  tap("Shalon_beginRecruit");
  EXPECT_FALSE(shows("Shalon_getStaff"));
  server.tell("cut 5");
  play(8);
  // With the answer settled, the same tap works.
  tap("Shalon_beginRecruit");
  EXPECT_TRUE(shows("Shalon_getStaff"));
}

TEST_F(Restaurant, ASecondContractCountsTowardsTheNextStarOfTheOneWhoIsHere) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  auto& here = *me.employees().mutable_list(0);
  const auto kind = EmployeeManager::kindOf(here.employee_id());
  // Changed on the server and then pushed, so that both sides count towards the same star.
  here.set_star(3);
  me.push<EMPLOYEE_CHANGE_NOTIFY>(here);
  play(0.2);
  const auto row = csv::employee(kind);
  const auto held = global->item.getItemNum(row->piece_id);
  // Pieces held out of those that the star asks for. If he holds 4 of 20 and a contract brings 10,
  // the bar goes from "4/20" to "14/20".
  const auto count = [&](int64_t pieces) { return fmt::format("{}/{}", pieces, csv::employee_star(kind, 3, here.quality())->piece_count); };
  me.give(kind);
  play(1);
  // The bar starts from the old number and is counted up while the card is open.
  EXPECT_EQ(read("piece_bar/txt_num"), count(held));
  play(7);
  EXPECT_EQ(read("piece_bar/txt_num"), count(held + row->piece_count));
  tap("tap");
  play(0.5);
  EXPECT_FALSE(shows("card_panel_special"));
}

TEST_F(Restaurant, AFairEndsByItself) {
  enterHub("oldann");
  doors::fairs();
  play(1);
  tap("Shalon_list1");
  play(4);
  tap("Shalon_beginRecruit");
  play(1.5);
  tapAt({4, 4});
  play(1.5);
  picture("fair_left");
  tap("btn_close");  // it goes on without him
  play(1.5);
  visitMarket();
  play(1.5);
  // Coming back leads straight to the guests, not to the list of fairs.
  EXPECT_TRUE(shows("Shalon_getStaff"));
  tapAt({4, 4});
  play(1.5);
  tap("btn_back");
  play(1.5);
  EXPECT_TRUE(shows("Shalon_getStaff"));
  // A time long past: the fair is over, and its windows have to go without a tap.
  server.tell("push PLAYER_FLAG_CHANGE_NOTIFY salon_expire_time: 1");
  play(1.5);
  EXPECT_FALSE(shows("Shalon_getStaff") || shows("btn_back"));
  ASSERT_TRUE(doors::fair(1, guests()));  // the list stays, and there is nothing left to ask when it closes
  play(1.5);
  tap("btn_close");
  play(1.5);
  EXPECT_FALSE(shows("btn_back"));
}

TEST_F(Restaurant, TheFirstTapShowsAllOfANewColleagueAndTheNextOneCloses) {
  enterHub("oldann");
  const int legend = 591;
  server.tell("hire " + std::to_string(legend));
  play(0.4);
  picture("legend_turns");
  play(0.7);
  // 1.1 seconds after the hire the details are still fading in. The first tap brings them to full
  // opacity, and the card stays open for the second.
  EXPECT_LT(node("panel_detail")->opacity(), 255);
  tap("tap");
  play(0.6);
  EXPECT_EQ(node("panel_detail")->opacity(), 255);
  pictures("legend");
  tap("tap");
  play(0.2);
  EXPECT_FALSE(shows("card_panel_special"));
}
