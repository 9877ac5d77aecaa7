// The bar: presents, friends, and the shop behind the counter.
#include "app/component/staff_picker.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"
#include "app/module/bar/doors.h"
#include "app/module/shop/shop_enter.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/store.h"
#include "proto/config.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "server/staff.h"
#include "stage/bars.h"

namespace {

constexpr int candy = 22301;

OPENED_WITH(doors::grace.path, [](Player& me) { return Args{Staff(me.employees().list().begin(), me.employees().list().end()), 1}; });

class Tavern : public Hub {
 protected:
  // With somebody who likes lollipops.
  void visit() {
    enterHub("oldann");
    auto& staff = server.player("oldann").employees().list();
    const Staff all(staff.begin(), staff.end());
    // Looks for the first employee of species 1. The loop has no other end, so the staff of oldann
    // must include one.
    size_t at = 0;
    while (csv::employee(all[at].employee_id())->species != 1) ++at;
    // The id is kept and not the place in the list, so guest() finds the same employee later.
    who = all[at].id();
    ASSERT_TRUE(doors::grace(all, int(at)));
    play(1);
  }
  // The server's own record, not a copy. A change made here isn't known to the client until
  // something sends it.
  LogicMsg_pb::EmployeeInfo& guest() { return server.player("oldann").employee(who); }
  int asked(int cmd) {
    return int(std::ranges::count(server.heard, cmd, [](const auto& request) { return request.cmd; }));
  }
  int64_t who = 0;
};

}  // namespace

TEST_F(Tavern, APresentMakesAFriendWhoDoesBetterWork) {
  visit();
  guest().set_like_lv(0);
  guest().set_like_exp(0);
  // One point of experience is enough for the next level, so a single present must raise it from 0
  // to 1.
  guest().set_next_like_exp(1);
  const int story = int(guest().attrs().attr1()), held = int(global->item.getItemNum(candy));
  tap("gift_1/btn_one");
  play(0.8);
  picture("bar_hearts");
  play(4);
  picture("bar_given");
  EXPECT_EQ(global->item.getItemNum(candy), held - 1);
  EXPECT_EQ(read("txt_level"), LANG("BAR_GRACE_LEVEL", {{"level", guest().like_lv()}}));
  EXPECT_EQ(guest().like_lv(), 1);
  EXPECT_GT(int(guest().attrs().attr1()), story);
  tap("gift_1/btn_one");
  play(0.5);
  EXPECT_NE(toast(), "");
  tap("btn_right");
  play(1.2);
  EXPECT_TRUE(shows("gift_1"));
  tap("btn_close");
  play(1);
  EXPECT_TRUE(shows("btn_shop"));  // back in the bar
}

// Seven sweets are left where ten are needed, so the shop for the missing three opens before any
// gift is sent. Paying in points buys them and sends the gift in one go. Without points the way
// leads on to the shop's list, and closing both windows must lead back to the same guest.
TEST_F(Tavern, WhatIsMissingForTenIsPaidInPointsOrFetchedAndHeIsStillThere) {
  visit();
  auto& me = server.player("oldann");
  me.take(candy, me.has(candy) - 7);
  me.tellChanges();
  me.settle(nullptr);
  play(0.2);
  server.heard.clear();
  tap("gift_1/btn_ten");
  play(1);
  ASSERT_TRUE(shows("Shop_Enter"));
  EXPECT_EQ(asked(EMPLOYEE_SEND_GIFT), 0);
  const int points = global->player.point();
  tap("btn_all");
  play(0.5);
  tap("img_bg/btn2");
  play(1.5);
  EXPECT_EQ(asked(EMPLOYEE_SEND_GIFT), 1);
  EXPECT_EQ(global->item.getItemNum(candy), 0);
  // 3.6 points are charged as 3.
  EXPECT_EQ(global->player.point(), points - 3);  // three times 1.2
  play(7);

  // Only the client is told that it has no points, and that is enough to change its way through
  // the windows.
  server.tell("push POINT_CHANGE_NOTIFY point: 0");
  tap("gift_1/btn_ten");
  play(1);
  tap("btn_all");
  play(1.5);
  ASSERT_TRUE(shows("ShopListLayout"));
  tap("btn_close");
  play(1.5);
  tap("btn_close");
  play(1.5);
  EXPECT_TRUE(shows("btn_ten"));

  constexpr int boxes = 1;
  helper::logic::openNewLayer(boxes);
  play(2);
  EXPECT_FALSE(shows("btn_shop")) << "whoever goes to where there is more doesn't find himself in the bar";
}

TEST_F(Tavern, TheBestOfFriendsHaveAFullBar) {
  visit();
  guest().set_like_lv(50);
  refresh(guest());
  for (int window = 0; window < 2; ++window) {  // this one, and the bar behind it
    tap("btn_close");
    play(1);
  }
  // The window is opened anew, with a fresh copy of the guest, so that it is built from the new
  // level.
  const Staff one{guest()};
  doors::grace(one, 0);
  play(1);
  EXPECT_EQ(node<stage::Bar>("window/bar")->percent(), 100);
  EXPECT_FALSE(node<stage::Button>("gift_1/btn_one")->enabled()) << "no gift could bring them closer";
}

// Three friends make two awards ready to claim, worth ten points each. Once claimed, neither may
// show its button again.
TEST_F(Tavern, AwardsAreClaimedOnce) {
  enterHub("oldann");
  server.tell("friends 3");
  play(0.3);
  doors::graceAchieve();
  play(2);
  picture("bar_awards");
  const int points = global->player.point();
  tap("award_1/btn_get");
  play(3);
  EXPECT_EQ(global->player.point(), points + 10);
  play(1);
  server.heard.clear();
  tap("award_2/btn_get");
  play(3);
  EXPECT_EQ(global->player.point(), points + 20);
  EXPECT_FALSE(shows("award_1/btn_get"));
  EXPECT_FALSE(shows("award_2/btn_get"));
}

TEST_F(Tavern, TheShopTakesCapsAndLeadsBackToTheBar) {
  enterHub("oldann");
  doors::bar();
  play(2.5);
  picture("bar");
  server.tell("delay 500");  // what another shop has asked for is still to come
  app.net.send<ITEM_SHOP_LIST>([](auto& request) { request.set_id(1); });
  tap("btn_shop");
  server.tell("delay 0");
  play(2.5);
  picture("bar_shop");
  auto& shelf = server.player("oldann").of<ConfigMsg_pb::ConfigShopList>("shop10");
  ASSERT_EQ(shelf.list_size(), 6);
  const auto offer = shelf.list(0);
  // Both the currency and the price are stored as text. The currency is an item id, so it can be
  // given and counted like any other item.
  const int coin = std::atoi(offer.price_type().c_str());
  server.tell("give " + std::to_string(coin) + " 40");
  server.tell("give 22511 40");
  server.tell("give 22512 40");
  server.tell("give 22513 40");
  play(0.2);
  const auto held = global->item.getItemNum(coin);
  tap("buy");
  play(1);
  EXPECT_EQ(global->item.getItemNum(coin), held - std::atoi(offer.price().c_str()));
  EXPECT_FALSE(shows("buy"));
  const auto staff = global->employee.getEmployeeList().size();
  EXPECT_GT(staff, 0U);
  // A purchase may bring cards, each shown in a window that has to be tapped away.
  while (shows("CardGet")) {
    tap("CardGet");
    play(1);
  }
}
