// From the hub into the item shop, and out of it with something in the bag.
#include "app/global/doors.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/module/shop/shop_enter.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/making.h"
#include "app/net/commands/store.h"
#include "proto/config.pb.h"
#include "road/hub.h"

namespace {

using ConfigMsg_pb::ConfigShopList;

// Two views of one shop are compared here: offer() reads the server's goods, while the shelves and
// global show what the client has made of them.
class Shop : public Hub {
 protected:
  // Tab 3 is reached through the button on the hub, other tabs through the payment link, so both
  // ways in are walked.
  void enterShop(int tab) {
    enterHub("oldann");
    if (tab == 3)
      tap("img_diamond_unlock/btn_add");
    else
      helper::links::toPayMent(tab);
    play(1);
    ASSERT_TRUE(shows("ShopListLayout"));
  }
  // Gives the shop ids in the order they were asked for, with repeats kept. The command is
  // compared before the body is parsed, and a body that doesn't parse is left out.
  std::vector<int> listsAsked() {
    std::vector<int> shops;
    for (const auto& request : server.heard)
      if (Base_pb::Int32ID id; request.cmd == ITEM_SHOP_LIST && id.ParseFromString(request.body)) shops.push_back(id.id());
    return shops;
  }
  // Returns a copy, so an offer taken before a purchase keeps its old numbers while the server's
  // own entry changes.
  ConfigMsg_pb::ConfigShop offer(int at) { return server.player("oldann").of<ConfigShopList>("shop1").list(at); }
  void expectFullShelves() {
    for (const char* shelf : {"list_1", "list_2", "list_3"})
      EXPECT_GT(dynamic_cast<stage::List&>(*node("ShopListLayout")->seek(shelf)).items().size(), 0) << shelf;
  }
  // The first thing in the item shop that costs coins.
  int forCoins() {
    // The loop has no upper end: it relies on shop1 holding at least one offer for coins. The
    // price type is text, hence the quotes.
    for (int at = 0;; ++at)
      if (offer(at).price_type() == "1") return at;
  }
  // The place in shop1 is also the place on the shelf, but the node is named after the offer's id.
  // The shelf is scrolled first so that the tap finds the offer in view.
  void look(int at) {
    node<stage::List>("list_1")->showItem(size_t(at));
    tap("offer_" + std::to_string(offer(at).id()));
    play(0.6);
  }
};

}  // namespace

TEST_F(Shop, WhatIsBoughtLiesInTheBagAndOneLessOnTheShelf) {
  enterShop(3);
  EXPECT_EQ(listsAsked(), (std::vector{1, 2, 3}));
  pictures("shop_gold");
  tap("tab_1");
  play(0.4);
  picture("shop");
  const int at = forCoins();
  // Taken before the tap, as the checks below measure the change against these values.
  const auto before = offer(at);
  const auto held = global->item.getItemNum(before.item_id()), money = int64_t(global->player.money());
  server.heard.clear();
  // Sells out a neighbour among the first three: at 0 gives 1, at 2 gives 0. It is never the offer
  // being bought, so its own count stays right.
  server.player("oldann").of<ConfigShopList>("shop1").mutable_list((at + 1) % 3)->set_max_buy(0);
  look(at);
  picture("shop_buy");
  tap("btn_buy");
  play(1);
  EXPECT_FALSE(shows("btn_buy"));
  EXPECT_EQ(global->item.getItemNum(before.item_id()), held + before.item_num());
  EXPECT_EQ(global->player.money(), money - std::stoi(before.price()));
  EXPECT_EQ(offer(at).max_buy(), before.max_buy() - 1);
  // The record was emptied before the purchase, so these are new requests: buying makes the client
  // ask for the three lists again.
  EXPECT_EQ(listsAsked(), (std::vector{1, 2, 3}));
  picture("shop_sold_out");
}

TEST_F(Shop, ALostLinkLeavesNoEmptyShelves) {
  enterHub("oldann");
  server.tell("cut 5");
  helper::links::toPayMent(1);
  // Long enough for the lists to arrive after the cut; the shelves are counted after that.
  play(6);
  expectFullShelves();
}

// The answer that is on its way as it opens belongs to another one, which the server doesn't know.
TEST_F(Shop, AnotherShopsRefusalLeavesNoEmptyShelves) {
  enterHub("oldann");
  server.line().delay = 0.5;
  // The refusal is kept by command and meets the next request of that kind. Shop 5 is asked for
  // first and uses it up; the delay keeps that answer on its way until the shop has opened and
  // asked for its own lists.
  server.refuse_next[ITEM_SHOP_LIST] = {"没有这家店", 1};
  app.net.send<ITEM_SHOP_LIST>([](auto& request) { request.set_id(5); });
  helper::links::toPayMent(1);
  play(6);
  expectFullShelves();
}

TEST_F(Shop, NobodyPaysTwiceOnABadLine) {
  enterShop(1);
  tap("btn_refresh");
  server.tell("delay 900");
  tap("img_bg/btn2");
  // The first refresh isn't answered yet, so this question still names the price from before it.
  // Once the answer comes the question has to go, or a yes would agree to a price that no longer
  // holds.
  tap("btn_refresh");
  EXPECT_TRUE(shows("img_bg/btn2"));
  play(0.5);
  EXPECT_FALSE(shows("img_bg/btn2")) << "it asked for the old price";
  play(2);
  tap("btn_refresh");
  server.tell("delay 3000");
  tap("img_bg/btn2");
  tap("btn_refresh");
  EXPECT_TRUE(shows("img_bg/btn2"));
  // The same again, but now the link breaks with the refresh under way, and the question has to
  // close after the reconnection as well.
  server.tell("cut");
  server.tell("delay 0");
  play(6);
  EXPECT_FALSE(shows("img_bg/btn2")) << "the refresh before it is paid";
  server.tell("delay 900");
  // Nothing has been sent for this offer when the link breaks, so its window may stay open. After
  // the tap on btn_buy the same break has to close it.
  look(forCoins());
  server.tell("cut");
  play(6);
  EXPECT_TRUE(shows("btn_buy"));
  tap("btn_buy");
  server.tell("cut");
  server.tell("delay 0");
  play(4);
  EXPECT_TRUE(shows("btn_refresh"));
  EXPECT_FALSE(shows("btn_buy")) << "nobody knows whether it is paid";
  look(forCoins());
  server.tell("delay 60000");  // as good as dead, and no end is heard
  tap("btn_buy");
  // Two stretches of waiting: in the first the delayed answer must keep the waiting cover up, in
  // the second, with the delay gone, the shop has to come back without the purchase window.
  play(20);
  EXPECT_TRUE(shows("_waiting_")) << "he could buy it again, and both would be paid once the line is back";
  server.tell("delay 0");
  play(20);
  EXPECT_TRUE(shows("btn_refresh"));
  EXPECT_FALSE(shows("btn_buy"));
}

TEST_F(Shop, PointsPayForMissingCoinsAndTheSamePurchaseGoesThrough) {
  enterShop(1);
  const int at = forCoins();
  const auto wanted = offer(at);
  server.player("oldann").info().set_money(0);
  // The server's purse was emptied on the line before; this tells the client, which otherwise
  // would still reckon with the old coins and show no shortfall.
  server.tell("push MONEY_CHANGE_NOTIFY money: 0");
  play(0.1);
  const int price = std::stoi(wanted.price()), points = global->player.point();
  const auto held = global->item.getItemNum(wanted.item_id());
  look(at);
  tap("btn_buy");
  play(1);
  picture("shortfall");
  // The place is kept and not the node, because the quick taps go on after the first may have
  // brought up something else there. None of the three may pay before the question is answered.
  const auto all = node("btn_all")->worldCentre();
  for (int taps = 0; taps < 3; ++taps) flick(all);
  play(1);
  EXPECT_EQ(global->player.point(), points) << "he is asked first";
  picture("shortfall_asks");
  tap("img_bg/btn2");
  play(1);
  EXPECT_FALSE(shows("Shop_Enter"));
  EXPECT_EQ(global->item.getItemNum(wanted.item_id()), held + wanted.item_num());
  // Whole thousands of coins cost a point each, rounded down, with one point as the least: 500
  // coins give max(1, 0) = 1, 2500 give 2.
  EXPECT_EQ(global->player.point(), points - std::max(1, price / 1000));
}

TEST_F(Shop, FreshGoodsTakeATicketThenPoints) {
  enterShop(1);
  server.tell("give 22006 1");
  play(0.1);
  const int points = global->player.point();
  tap("btn_refresh");
  play(0.5);
  picture("shop_refresh");
  // A count of 1 after the gift also shows that he had no ticket before, so the next refresh has
  // to turn to points.
  EXPECT_EQ(global->item.getItemNum(22006), 1) << "he is asked first";
  tap("img_bg/btn2");
  play(0.5);
  EXPECT_EQ(global->item.getItemNum(22006), 0);
  EXPECT_EQ(global->player.flag_item_shop_refresh(), 1);
  EXPECT_EQ(node("list_1")->opacity(), 255);
  // From here the tap pays without a question, which lets the price on the button be read straight
  // after it.
  GoldConfirm::asks = false;
  // The answer is held back, so the button has to show the next price, 30, before the server has
  // confirmed the refresh that costs 20.
  server.tell("delay 400");
  tap("btn_refresh");
  EXPECT_TRUE(read("btn_refresh").ends_with("30")) << "that is what the next tap costs";
  server.tell("delay 0");
  play(0.5);
  EXPECT_EQ(global->player.point(), points - 20);
  server.player("oldann").flags().set_item_shop_refresh(20);
  // The count is set on the server and then pushed, so both sides agree that 20 refreshes are used
  // up and the tap brings the warning.
  server.tell("push PLAYER_FLAG_CHANGE_NOTIFY item_shop_refresh: 20");
  EXPECT_EQ(toastOf([this] { tap("btn_refresh"); }), LANG("SHOP_REFRESH_WARING"));
}

TEST_F(Shop, TheShortfallKnowsItsPriceAndWhenThereIsNone) {
  enterHub("oldann");
  struct Case {
    int item;
    int64_t count;
    const char* price;
    bool for_sale = true;
  };
  // The first entry is spelled out as Case so that the braced ones after it take its type. For
  // item 1 a point covers a thousand: 500 and 1500 both cost 1, and 80000 cost 80. Three of item 7
  // cost 15, five each.
  for (const Case& c : {Case{1, 500, "1"}, {1, 1500, "1"}, {1, 80000, "80"}, {7, 3, "15"}, {51, 5, ""}, {7, 3, "", false}}) {
    popUp<ShopEnter>(Lack{.need = {{c.item, c.count}}, .for_sale = c.for_sale});
    play(0.8);
    EXPECT_EQ(shows("btn_all"), *c.price != 0) << c.item;
    if (*c.price) EXPECT_TRUE(read("btn_all").ends_with(c.price)) << read("btn_all");
    tap("btn_close");
    play(0.6);
  }
}

TEST_F(Shop, WhoLacksPointsTooComesBackFromTheShop) {
  enterHub("oldann");
  server.tell("push POINT_CHANGE_NOTIFY point: 5");
  play(0.1);
  bool sent = false;
  // The 80000 coins alone come to 80 points, and he has 5, so btn_all has to lead to the shop and
  // not to a payment.
  popUp<ShopEnter>(Lack{.need = {{22001, 2}, {1, 80000}}, .back_fun = [&] { sent = true; }});
  play(1);
  picture("shortfall_of_two");
  tap("btn_all");
  play(1.5);
  ASSERT_TRUE(shows("ShopListLayout"));
  EXPECT_TRUE(node<stage::Button>("tab_3")->pressed());
  server.tell("push POINT_CHANGE_NOTIFY point: 320");
  tap("btn_close");
  play(1.5);
  // Having enough points now isn't consent: the callback has to wait until he taps btn_all again
  // and says yes.
  EXPECT_FALSE(sent);
  tap("btn_all");
  play(0.5);
  tap("img_bg/btn2");
  EXPECT_TRUE(sent);
  play(1);
  EXPECT_FALSE(shows("Shop_Enter") || shows("ShopListLayout"));

  server.tell("push POINT_CHANGE_NOTIFY point: 0");
  // Here the way back is a door and not a callback, so closing the shop has to end at the bag.
  popUp<ShopEnter>(Lack{.need = {{2, 40}}, .back = doors::bag.back()});
  play(1);
  picture("shortfall_of_points");
  tap("btn_shop");
  play(1.5);
  tap("btn_close");
  play(1.5);
  EXPECT_TRUE(shows("_storelayout_"));
}

TEST_F(Shop, ANewDayBeginsAtMidnightAlsoForWhoeverWasAway) {
  enterShop(1);
  // A reference into the server's own record, so each check below reads the present count without
  // fetching it again.
  auto& flags = server.player("oldann").flags();
  flags.set_item_shop_refresh(7);
  server.play(1);
  EXPECT_EQ(flags.item_shop_refresh(), 7);
  // 86400 seconds are one day, so midnight is crossed whatever the hour was. The second played
  // before the jump shows that time passing within a day leaves the count alone.
  server.jumped += 86400;
  server.play(1);
  EXPECT_EQ(flags.item_shop_refresh(), 0);
}

TEST_F(Shop, OnALongPhoneItIsNoHigherThanItsGoods) {
  enterHub("ann");
  stage::fit(640, 1387);
  doors::shop(1, {}, 0, 0);
  play(1);
  picture("shop_small");
  const auto shelf = node<stage::List>("list_1");
  const float row = shelf->items().at(0)->size().h, high = shelf->size().h;
  EXPECT_EQ(shelf->items().size(), 5);
  // Two rows fit and part of a third shows: with rows 100 high the shelf must be above 200 and
  // below 250.
  EXPECT_TRUE(high > 2 * row && high < 2.5f * row) << high;
  stage::fit(1387, 640);
  play(0.3);
  stage::fit(640, 1387);
  play(0.3);
  // Compared exactly: turning the phone and back must not add or lose height.
  EXPECT_EQ(shelf->size().h, high);
}
