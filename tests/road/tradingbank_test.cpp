// The trading house: two companies trade, and nobody sells anything before he knows its price.
#include "app/net/commands/tradingbank.h"

#include "app/csv/tables/item.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/module/tradingbanknew/market.h"
#include "app/net/commands/store.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/list.h"

namespace {

constexpr int giftbox = 22018, burger = 22022, candy = 22301, mint = 22019;

LogicMsg_pb::MarketItemInfo offered(int item, int price, int count = 1) {
  LogicMsg_pb::MarketItemInfo offer;
  offer.set_item_id(item);
  offer.set_price(price);
  offer.set_num(count);
  return offer;
}
OPENED_WITH(doors::tradingBankNewBuy.path, [](Player&) { return Args{Whose::others, offered(burger, 6300, 25)}; });
OPENED_WITH(doors::tradingBankBuy.path, [](Player&) { return Args{Whose::own, offered(burger, 6300, 25)}; });
// The burgers are given before the row is looked up, because the result is dereferenced at once.
Args toSell(Player& me) {
  me.give(burger, 25);
  return {*me.row<LogicMsg_pb::ItemInfoList>(&LogicMsg_pb::ItemInfo::item_id, burger, "")};
}
OPENED_WITH(doors::tradingBankNewUp.path, toSell);
OPENED_WITH(doors::tradingBankSaleSure.path, toSell);
OPENED_WITH(doors::unlockShelf.path, [](Player&) { return Args{1000}; });

class TradingBank : public Hub {
 protected:
  // Changes companies within one test. The old connection is dropped and the net state reset
  // before the next login, while the server runs on and keeps what the first company put up for
  // sale.
  void comeAs(const std::string& account) {
    app.net.is_running = false;
    app.net.disconnect();
    app.net.reset();
    enterHub(account);
  }
  void toShelves() {
    doors::tradingBankMain();
    play(1);
    tap("check_tab");
    play(0.5);
  }
  // Counts the requests of one kind that reached the server, so a test can show that nothing was
  // sent.
  size_t heard(int cmd) { return size_t(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }
  // This is the client's count; server.player(...) gives the server's side of the same trade.
  int64_t has(int item) { return global->item.getItemNum(item); }
};

}  // namespace

TEST(TradingBankRules, TheCheapestOfEachItemTheFinestFirst) {
  Offers offers;
  for (const auto& offer :
       {offered(mint, 800), offered(burger, 30, 1), offered(burger, 20, 7), offered(burger, 25, 2), offered(1005, 3000), offered(candy, 900)})
    *offers.add_list() = offer;
  const auto shown = [&](market::Kind kind, const Ticks& qualities) {
    std::string text;
    for (const auto& offer : market::best(offers, [&](const csv::Item& item) { return market::fits(item, kind, qualities); }))
      text += std::to_string(offer.item_id()) + " for " + std::to_string(offer.price()) + ", ";
    return text;
  };
  // The three burger offers shrink to the one at 20. Price does not decide the order, since 22022
  // for 20 stands before 22301 for 900. The first tick alone lets all qualities through.
  EXPECT_EQ(shown(market::Kind::all, {true}), "1005 for 3000, 22022 for 20, 22301 for 900, 22019 for 800, ");
  EXPECT_EQ(shown(market::Kind::games, {true}), "1005 for 3000, ");
  // Without the first tick only the ticked qualities count: 22301, between the other two in the
  // full list, drops out.
  EXPECT_EQ(shown(market::Kind::things, {false, true, false, true}), "22022 for 20, 22019 for 800, ");
  EXPECT_EQ(shown(market::Kind::games, {false, true, true}), "");
  // Here the offers of one item stay separate, sorted by price and cut off at two, so the one at
  // 30 is missing.
  const auto others = market::cheapest(offers, burger, 2);
  ASSERT_EQ(others.size(), 2u);
  EXPECT_EQ(others[0].price(), 20);
  EXPECT_EQ(others[1].price(), 25);
}

TEST(TradingBankRules, PricesStayWithinATenth) {
  constexpr struct {
    // The band is a tenth either way, rounded down: for 1 that is 0.9 to 0 and 1.1 to 1. The step
    // is a hundredth, also rounded down but at least 1, so 150 gives 1. The last case needs 64
    // bits, as 2,200,000,000 is more than an int32_t holds.
    int64_t base, least, most, step;
  } cases[] = {{1, 0, 1, 1}, {100, 90, 110, 1}, {150, 135, 165, 1}, {1000, 900, 1100, 10}, {2'000'000'000, 1'800'000'000, 2'200'000'000, 20'000'000}};
  for (const auto& one : cases) {
    const auto band = market::bandOf(one.base);
    EXPECT_EQ(band.least, one.least) << one.base;
    EXPECT_EQ(band.most, one.most) << one.base;
    EXPECT_EQ(band.step, one.step) << one.base;
  }
}

TEST_F(TradingBank, WhatOneCompanySellsAnotherBuys) {
  enterHub("oldann");
  server.tell("give 22018 5");
  play(0.1);
  const int64_t held = has(giftbox);
  toShelves();
  tap("shelf_2");
  play(3);
  picture("choose");
  tap("item_22018");
  play(1);
  EXPECT_EQ(read("num_bg/txt_num"), "1");
  EXPECT_EQ(read("price_bg/txt_num"), "30,000");
  // The number starts at 1, so four taps make it 5. The price then rises by its step, a hundredth
  // of 30,000, to 30,300.
  for (int i = 0; i < 4; ++i) tap("num_bg/btn_more");
  tap("price_bg/btn_more");
  EXPECT_EQ(read("price_bg/txt_num"), "30,300");
  tap("price_bg/txt_num");
  // 50 is far below the band, so it becomes nine tenths of 30,000, and five pieces cost 5 * 27,000
  // = 135,000.
  type("price_bg/txt_num", "50");
  tapAt(node("bg/goods")->toWorld({20, 20}));  // a blank place, which takes the letters and nothing else
  EXPECT_EQ(read("price_bg/txt_num"), "27,000") << "the lowest that may be asked";
  EXPECT_EQ(read("all_bg/all"), "<*4>135,000");
  picture("price");
  tap("btn_up");
  play(1);
  EXPECT_EQ(has(giftbox), held - 5);
  EXPECT_TRUE(shows("offer_22018")) << "it lies on the shelf";
  picture("shelves");

  comeAs("oldbob");
  // All three are read before the purchase, since the accounts may already hold money and boxes.
  const int64_t money = global->player.money(), before = has(giftbox), earned = server.player("oldann").has(MONEY);
  doors::tradingBankMain();
  play(1);
  tap("tab3");
  tap("check_panel/box_4");
  play(1);
  tap("offer_22018");
  play(1);
  // From 1 to 3 pieces, at 27,000 each: 81,000.
  for (int i = 0; i < 2; ++i) tap("num_bg/btn_more");
  EXPECT_EQ(read("all_bg/all"), "<*4>81,000");
  picture("buy");
  // The delay holds the answer back while the number is lowered and the button pressed again.
  // Neither may change the purchase under way: three pieces arrive and are paid for once.
  server.tell("delay 2000");
  tap("panel_bg/btn");
  tap("num_bg/btn_less");
  tap("panel_bg/btn");
  server.tell("delay 0");
  play(2);
  EXPECT_NE(toast().find("3"), std::string::npos) << toast();
  EXPECT_EQ(has(giftbox), before + 3);
  EXPECT_EQ(global->player.money(), money - 81'000);
  // 81,000 less a tenth, 8,100, leaves 72,900 for the seller.
  EXPECT_EQ(server.player("oldann").has(MONEY), earned + 72'900) << "the house keeps a tenth";
  EXPECT_TRUE(shows("Panel_main")) << "the trading house opens again";
}

TEST_F(TradingBank, AGameKeepsItsNameAndComesBackUnsold) {
  enterHub("oldann");
  auto& games = server.player("oldann").items();
  const auto game = std::ranges::find_if(games.list(), [](const auto& item) { return item.score() > 0; });
  ASSERT_NE(game, games.list().end());
  // A copy, because the row leaves the list when the game goes on the shelf, and the comparison at
  // the end needs the old values.
  const auto before = *game;
  toShelves();
  Offers none;
  doors::tradingBankNewUp(before, none);
  play(1);
  tap("btn_up");
  play(1);
  EXPECT_FALSE(std::ranges::count(server.player("oldann").items().list(), before.id(), &LogicMsg_pb::ItemInfo::id));
  tap("offer_" + std::to_string(before.item_id()));
  play(1);
  EXPECT_NE(read("jies_bg/item_name").find(before.custom_name()), std::string::npos);
  tap("panel_bg/btn");
  play(1);
  auto back = *std::prev(server.player("oldann").items().list().end());
  // The game comes back as the last row and may have another id. With the old id put in, comparing
  // the serialized bytes covers all the other fields at once.
  back.set_id(before.id());
  EXPECT_EQ(back.SerializeAsString(), before.SerializeAsString());
  EXPECT_TRUE(shows("Panel_main"));
}

TEST_F(TradingBank, TheShelvesStayWhenThePhoneIsTurned) {
  enterHub("oldann");
  toShelves();
  const float there = node("sale_panel")->position().x;
  for (const bool lying : {false, true}) {
    lying ? stage::fit(960, 640) : stage::fit(640, 960);
    play(0.5);
    EXPECT_FLOAT_EQ(node("sale_panel")->position().x, there);
    // After a turn the shelves must be where they were, and main_panel must not have taken their
    // place.
    EXPECT_NE(node("main_panel")->position().x, there);
  }
}

TEST_F(TradingBank, ATapOnThePurseLeavesItOpen) {
  enterHub("oldann");
  doors::tradingBankMain();
  play(1);
  tapAt({16, 170});
  play(1);
  EXPECT_TRUE(shows("main_panel"));
  tapAt({300, 20});  // beside all of it
  play(1);
  EXPECT_FALSE(shows("main_panel"));
}

TEST_F(TradingBank, NothingIsSoldBeforeItsPriceIsKnown) {
  enterHub("oldann");
  server.tell("give 22022 3");
  play(0.1);
  // The base price is refused and the offers handed over are empty, so the window has no price to
  // go by. The tap on btn_up must then send no sale.
  server.tell("refuse MARKET_ITEM_PRICE_BASE 1 busy");
  const auto& items = server.player("oldann").items().list();
  doors::tradingBankNewUp(*std::ranges::find(items, burger, &LogicMsg_pb::ItemInfo::item_id), Offers());
  play(1);
  tap("btn_up");
  play(0.5);
  EXPECT_EQ(heard(MARKET_ITEM_SALE), 0u);
  EXPECT_FALSE(shows("num_bg"));
}

TEST_F(TradingBank, AnotherShelfCostsPointsAndOpensAtOnce) {
  enterHub("oldann");
  server.tell("give 2 600");
  toShelves();
  EXPECT_EQ(read("shelf_4/txt"), "<*2>100");
  const int64_t points = global->player.point();
  // Shelf 6 is tapped, but shelf 4 is the one that opens, for 100 points; the price of the next,
  // 500, then stands on shelf 5.
  tap("shelf_6");  // always the next one
  play(1);
  tap("img_bg/btn2");
  play(1);
  EXPECT_EQ(global->player.point(), points - 100);
  EXPECT_EQ(read("shelf_4/txt"), LANG("TRADINGBANK_SALE_NO"));
  EXPECT_EQ(read("shelf_5/txt"), "<*2>500");
}

TEST_F(TradingBank, OthersBuyWhatIsntTooDear) {
  enterHub("oldann");
  server.tell("give 22301 9");
  app.net.send<MARKET_ITEM_SALE>([](auto& request) {
    request.set_item_id(candy);
    request.set_num(9);
    request.set_price(int32_t(csv::item(candy)->price));
  });
  play(0.2);
  // Read after the wait, when the sale has reached the server, so that the difference comes from
  // the shopper alone.
  const int64_t money = server.player("oldann").has(MONEY);
  server.tell("shopper");
  // A third of 9 candies is 3, and the seller gets nine tenths of their price. The product is
  // formed before the division, so rounding happens once, at the end.
  EXPECT_EQ(server.player("oldann").has(MONEY), money + 3 * csv::item(candy)->price * 9 / 10 + 2880)
      << "a third of them, and of the coffee that was there before";
}
