// From a finished game in the bag to its money.
#include "app/global/sale.h"

#include "app/global/doors.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/sale.h"
#include "app/module/studio/sale_doors.h"
#include "app/net/commands/sale.h"
#include "proto/logic.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"

using LogicMsg_pb::SaleInfo;
using LogicMsg_pb::SaleInfoList;

namespace {

// Follows finished games from the bag to the counters and their income into the player's money.
// The server holds the sales with their times and weekly amounts; the window shows what has come
// in so far, and a tap collects it. The tests let time pass by moving a sale's times back, not by
// waiting. Changes to the server's sales are made before the window opens, where the window is to
// show them.
OPENED_WITH(doors::saleStart.path, [](Player&) {
  auto games = global->item.getBagItems(ItemManager::GAME);
  // min keeps resize from filling up a short list: three games stay three.
  games.resize(std::min<size_t>(games.size(), 8));  // as many as fit on the counters
  return Args{games};
});
OPENED_WITH(doors::saleState.path, [](Player&) { return Args{SaleEnd::boom}; });

class Sales : public Hub {
 protected:
  auto& sales() { return *server.player("oldann").of<SaleInfoList>().mutable_list(); }
  // Both ends move together, so the sale keeps its length and only gets older. With the clock at
  // 1300, a sale from 1000 to 1600 has run 300 seconds; after goOn(sale, 97) it has run 397.
  static void goOn(SaleInfo& sale, int seconds) {
    sale.set_begin_time(sale.begin_time() - seconds);
    sale.set_end_time(sale.end_time() - seconds);
  }
  void open() {
    doors::saleLayer();
    play(1);
  }
  size_t games() { return global->item.getBagItems(ItemManager::GAME).size(); }
};

}  // namespace

// However often it is taken, and whatever the client asks for.
TEST_F(Sales, WhatIsTakenOnTheWayAddsUpToTheWholeIncome) {
  enterHub("oldann");
  SaleInfo& sale = sales()[0];
  // The sale must still be running, or the first request would take everything and nothing would
  // be taken on the way.
  ASSERT_GT(sale.end_time(), server.now());
  int64_t taken = 0, weeks = 0;
  for (const auto& week : sale.amounts()) weeks += week.amount();
  EXPECT_EQ(weeks, sale.sale_price());
  // Each round makes the sale 97 seconds older until the server calls it collected. The limit of
  // 100 ends a loop in which it never does.
  for (int times = 0; !sale.is_collected(); ++times) {
    ASSERT_LT(times, 100);
    const int64_t before = server.player("oldann").info().money();
    app.net.send<SALE_COLLECT>([&](auto& request) {
      request.set_id(sale.id());
      // Far more than has come in, so the server must decide by itself how much is paid out.
      request.set_value(1'000'000'000);
    });
    play(0.1);
    const int64_t got = server.player("oldann").info().money() - before;
    EXPECT_GE(got, 0);
    taken += got;
    EXPECT_EQ(taken, sale.collect_amount());
    // Never more is paid than has been earned at this moment.
    EXPECT_GE(helper::sale::earned(sale, server.now()), taken);
    goOn(sale, 97);
  }
  // Parts rounded on the way must still add up to the exact price.
  EXPECT_EQ(taken, sale.sale_price());
}

TEST_F(Sales, AllIsTakenAtOnceAndThenTheButtonIsGrey) {
  enterHub("oldann");
  for (auto& sale : sales()) goOn(sale, 100'000);
  open();
  const auto grey = [this] { return node<stage::Button>("btn_get_all")->isGrey(); };
  EXPECT_FALSE(grey());
  tap("btn_get_all");
  // Read directly after the tap, before any time is played.
  EXPECT_GT(node<stage::List>("list_all")->items().size(), size_t(sales().size())) << "no game leaves its place";
  play(1);
  EXPECT_TRUE(grey());
  // Forgets the requests so far, so that the check below sees only the second tap: the grey button
  // shows no message, yet the server still hears from it.
  server.heard.clear();
  EXPECT_EQ(toastOf([this] { tap("btn_get_all"); }), "");
  EXPECT_FALSE(server.heard.empty());
}

TEST_F(Sales, ASlowFrameLeavesTheCountersBelowTheGames) {
  enterHub("oldann");
  doors::saleLayer();
  const auto list = node<stage::List>("list_all");
  // Small steps stop at the first moment the list has rows, while it may still be filling. The one
  // long frame then falls into that moment.
  for (int i = 0; i < 100 && list->items().empty(); ++i) play(0.01);
  stage::step(0.5);
  play(0.5);
  ASSERT_GT(list->items().size(), size_t(sales().size()));
  // The games come first and in order: item 0 holds panel_guide1, and the other rows follow below.
  for (int i = 0; i < sales().size(); ++i) EXPECT_TRUE(list->items()[size_t(i)]->find("panel_guide" + std::to_string(i + 1))) << i;
}

TEST_F(Sales, TheListShowsWhatComesInAndATapTakesIt) {
  enterHub("oldann");
  for (auto& sale : sales())
    if (sale.end_time() <= server.now()) sale.set_tag(LogicMsg_pb::SALE_TAG_SELL_WELL);
  const auto money = global->player.money();
  open();
  picture("sales");
  // The third sale of the client's list stands in the first row, and it is the one collected
  // below.
  const auto& over = global->sale.getSaleList()[2];
  const int64_t price = over->sale_price();
  EXPECT_TRUE(read("panel_guide1/txt_time").ends_with(LANG("SALE_ALREADY_GET"))) << read("panel_guide1/txt_time");
  // The second row is still selling, so its sum has to change within three seconds.
  const std::string earned = read("panel_guide2/txt_money");
  play(3);
  EXPECT_NE(read("panel_guide2/txt_money"), earned);
  tap("panel_guide1/btn_get_money");
  picture("sales_coins");
  play(1);
  picture("sales_boom");
  EXPECT_EQ(global->player.money(), money + price);
  EXPECT_TRUE(over->is_collected());
  EXPECT_TRUE(shows("txt"));
  tapAt({30, 30});
  play(1);
  tap("panel_guide1");
  play(1);
  picture("sales_report");
  EXPECT_TRUE(shows("img_detail"));
  // The first tap moves the report to the other game, the second on the same row closes it.
  tap("panel_guide2");
  play(1);
  tap("panel_guide2");
  play(1);
  EXPECT_FALSE(shows("img_detail"));
}

TEST_F(Sales, TheReportStandsInItsPlaceHoweverQuicklyThePhoneIsTurned) {
  enterHub("oldann");
  open();
  tap("panel_guide1");
  play(1);
  const auto places = [this] { return std::pair(node("list_all")->position(), node("img_detail")->position()); };
  const auto found = places();
  // In the first round the tap changes from one report to the other, in the second it closes the
  // one that is open.
  for (const char* what : {"another game's report", "none"}) {
    const auto row = node("panel_guide2");
    flick(row->worldCentre());
    // The screen is turned and turned back before any time is played, so the change is caught on
    // its way.
    stage::fit(640, 960);  // as it comes, or goes
    stage::fit(960, 640);
    play(1);
    // A report that was closed is opened again, since its place can be compared only while it
    // stands.
    if (!shows("img_detail")) tap("panel_guide1");
    play(1);
    EXPECT_EQ(found, places()) << what;
  }
}

TEST_F(Sales, AGameThatSellsNothingIsShownAllTheSame) {
  enterHub("oldann");
  sales()[0].set_sale_price(0);
  // Two kinds of nothing: weeks that all hold zero here, and no weeks at all in the next sale.
  for (auto& week : *sales()[0].mutable_amounts()) week.set_amount(0);
  sales()[1].clear_amounts();
  open();
  for (const char* row : {"panel_guide2", "panel_guide3"}) {
    tap(row);
    play(0.5);
  }
  EXPECT_TRUE(shows("img_detail"));
}

TEST_F(Sales, AsManyGamesGoOnSaleAsThereAreCounters) {
  enterHub("oldann");
  // Free counters: with 5 of them and 3 sales there is room for 2.
  const int room = global->player.flag_sale_pos_num() - global->sale.getSaleNum();
  // One game more than fits is needed, to be refused below.
  ASSERT_GT(games(), size_t(room));
  const size_t before = games();
  open();
  tap("btn_sale");
  play(1);
  picture("sale_new_game");
  tap("sale_guide_btn");
  const auto cells = node<stage::List>("img_bg/list_all")->items();
  // Starts at 1, because sale_guide_btn has already chosen the first game. With room for 2, only
  // cells[1] is tapped here, and cells[2] is one too many.
  for (int i = 1; i < room; ++i) tapAt(cells[size_t(i)]->worldCentre());
  const auto& last = cells[size_t(room)];
  EXPECT_EQ(toastOf([&] { tapAt(last->worldCentre()); }), LANG("SALE_MAX_NUM_1"));
  picture("sale_chosen");
  tap("btn_start");
  play(0.5);
  picture("sale_start");
  play(3.5);
  EXPECT_FALSE(shows("progress_bg"));
  EXPECT_EQ(games(), before - size_t(room));
  EXPECT_EQ(global->sale.getSaleNum(), global->player.flag_sale_pos_num());
}

TEST_F(Sales, OneMoreCounterCostsWhatTheTableSays) {
  enterHub("oldann");
  doors::saleLock();
  play(1);
  picture("sale_lock");
  const auto money = global->player.money();
  tap("btn_ok");
  play(1);
  EXPECT_EQ(global->player.money(), money - 5000);
  EXPECT_EQ(global->player.flag_sale_pos_num(), 6);
  // Takes all the money he has left, so the next counter can't be paid and the shop opens instead.
  server.tell("take 1 " + std::to_string(global->player.money()));
  doors::saleLock();
  play(1);
  tap("btn_ok");
  play(1);
  EXPECT_TRUE(shows("Shop_Enter"));  // 10,000 are missing
  EXPECT_EQ(global->player.flag_sale_pos_num(), 6);
}

TEST_F(Sales, NoCounterIsOfferedThatNobodySells) {
  enterHub("oldann");
  // With either number there is no further counter to buy: the locked row is missing, and the door
  // itself answers false.
  for (const int counters : {2, 30}) {
    server.player("oldann").flags().set_sale_pos_num(counters);
    open();
    EXPECT_TRUE(shows("now_pos") && !shows("panel_lock")) << counters;
    EXPECT_FALSE(doors::saleLock());
    tap("btn_close");
    play(1);
  }
}
