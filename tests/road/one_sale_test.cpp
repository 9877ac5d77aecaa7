// One game by itself goes on sale: which one, how it is promoted, a last look. And a platform by itself.
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/studio.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/sale.h"
#include "app/module/studio/platform_picker.h"
#include "app/module/studio/sale_doors.h"
#include "proto/logic.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/list.h"

using LogicMsg_pb::SaleInfo;
using LogicMsg_pb::SaleInfoList;

namespace {

// Three weeks of a minute each, in the middle of the last one.
SaleInfo running(int left = 30) {
  // The times are counted from the server time that the app holds at the moment of the call, so
  // call this once somebody has logged in.
  SaleInfo sale;
  sale.set_item_id(1001);
  sale.set_custom_name("Cake Guards");
  sale.set_score(92);
  sale.set_type(1);
  sale.set_subject(1);
  sale.set_scope(1);
  sale.set_end_time(int32_t(global->comm.server_time) + left);
  // The beginning is worked out from the end: with 30 seconds left, 150 of the 180 have passed,
  // and the third minute runs from 120 to 180.
  sale.set_begin_time(sale.end_time() - 180);
  for (const int amount : {1200, 3000, 600}) sale.add_amounts()->set_amount(amount);
  return sale;
}
// at() throws if the bag holds no game, so the player has to own one. The id is looked up when the
// window is opened, not when the lines below are registered.
int64_t game() { return global->item.getBagItems(ItemManager::GAME).at(0)->id(); }

OPENED_WITH(doors::studioChoose.path, [](Player&) { return Args{1}; });
OPENED_WITH(doors::studioTui.path, [](Player&) { return Args{1, doors::studioChoose.back(1), game()}; });
OPENED_WITH(doors::studioSaleSure.path, [](Player&) { return Args{1, {}, game(), 1, PriceList{0, 63, 30}}; });
// Nobody wants to hear of the end here, so the function is empty.
OPENED_WITH(doors::saleDetailLayer.path, [](Player&) { return Args{running(), std::function<void(const SaleInfo&)>()}; });
OPENED_WITH(doors::studioSaleCancel.path, [](Player&) { return Args{running(600)}; });
OPENED_WITH(doors::studioWorkGuiChose.path, [](Player&) { return Args{Quoted(), 1, 1, 1, int64_t(1)}; });

struct OneSale : Hub {
  // Finds the first sale whose end is still ahead of the server's clock. It returns a reference
  // into the server's own list, so a test sees later changes in it without asking again. With no
  // such sale it throws, as there is nothing to refer to.
  const SaleInfo& onSale() {
    for (const SaleInfo& one : server.player("oldann").of<SaleInfoList>().list())
      if (one.end_time() > server.now()) return one;
    throw std::runtime_error("nothing is on sale");
  }
};

}  // namespace

TEST_F(OneSale, LeadsFromTheBagToTheCounter) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  // Plenty of places for sales, so the ones that are taken already can't stand in the way of a new
  // one.
  me.flags().set_sale_pos_num(20);
  const int before = me.of<SaleInfoList>().list_size();
  ASSERT_TRUE(doors::studioChoose(1));
  play(2);
  tap("StudioChooseItem_1");
  tap("btn_next");
  play(1.5);
  // No promotion is picked on the way, so this step and the last look show fixed words in place of
  // a price.
  EXPECT_EQ(read("img_price/price"), LANG("YUNYING_GAME_TUI4"));
  tap("btn_next");
  play(1.5);
  EXPECT_EQ(read("text_price"), LANG("YUNYING_SURE_3_NO"));
  tap("btn_sure");
  play(2);
  EXPECT_EQ(me.of<SaleInfoList>().list_size(), before + 1);
  EXPECT_FALSE(shows("btn_sure"));
}

TEST_F(OneSale, AChartClosesWithItsSaleAndTellsIt) {
  enterHub("oldann");
  int64_t told = 0;
  // Five seconds are left: after play(2) the chart must still be open, and after 6 more the sale
  // is over and the chart has closed without a tap.
  auto sale = running(5);
  // running() sets no id. This one shows that the callback was given this very sale, as told
  // begins at 0.
  sale.set_id(77);
  ASSERT_TRUE(doors::saleDetailLayer(sale, [&](const SaleInfo& ended) { told = ended.id(); }));
  play(2);
  EXPECT_TRUE(shows("txt_game_name"));
  // Row 1 is the second week, whose amount is 3000.
  EXPECT_EQ(richOf(*node<stage::List>("list")->items().at(1)->child<stage::Label>("txt_money")), "<bb>3,000");
  EXPECT_EQ(told, 0);
  play(6);
  EXPECT_EQ(told, 77);
  EXPECT_FALSE(shows("txt_game_name"));
}

TEST_F(OneSale, EndsAtOnceForDiamonds) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  const SaleInfo& sale = onSale();
  const auto points = me.has(POINT);
  ASSERT_TRUE(doors::studioSaleCancel(sale));
  play(1);
  tap("btn_speed");
  play(1);
  // sale refers to the server's record, so the end that was brought forward can be read from it
  // directly.
  EXPECT_LE(sale.end_time(), server.now());
  EXPECT_LT(me.has(POINT), points);
}

TEST_F(OneSale, IsStoppedForWhatItHasEarned) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  const SaleInfo& sale = onSale();
  const auto money = me.has(MONEY);
  ASSERT_TRUE(doors::studioSaleCancel(sale));
  play(1);
  tap("btn_cancel");
  play(1);
  // The first button only asks. This one says yes.
  tap("btn_2");
  play(1);
  EXPECT_TRUE(sale.is_collected());
  EXPECT_GT(me.has(MONEY), money);
  // The gain has to lie between nothing and a million, so a wildly wrong sum fails as well as
  // none.
  EXPECT_LT(me.has(MONEY), money + 1'000'000);
}

// A stand costs coins, and more is sold.
TEST_F(OneSale, SellsMoreWhenTheWorldHearsOfIt) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  me.flags().set_sale_pos_num(20);
  ASSERT_TRUE(doors::studioTui(1, {}, game()));
  play(1.5);
  // One tap leads from no promotion to the first one, which the finished sale carries as expand 1.
  tap("arrow2");
  play(1);
  // Read before the windows that lead to the sale, so the difference covers the price wherever on
  // the way it is taken.
  const auto money = me.has(MONEY);
  tap("btn_next");
  play(1.5);
  tap("btn_sure");
  play(2);
  // The new sale is the last in the list.
  const auto& sale = *me.of<SaleInfoList>().list().rbegin();
  EXPECT_EQ(sale.expand(), 1);
  EXPECT_EQ(me.has(MONEY), money - helper::sale::promotion(sale.item_id(), 1));
}

TEST_F(OneSale, APlatformTellsWhatAGameCostsThere) {
  enterHub("oldann");
  const auto& studio = server.player("oldann").studio(1);
  const auto& maker = server.player("oldann").employee(studio.id_employees().array(0));
  // Subject and type are read from the tables: the first subject that the studio's first employee
  // can do, and the first type that the studio allows with its decoration and level. So the
  // question fits this player whatever the tables hold.
  const int subject = int(csv::numbers(csv::employee(EmployeeManager::kindOf(maker.employee_id()))->game_subject).front());
  const int type = int(csv::numbers(csv::studio(studio.decorate(), studio.lv())->game_type).front());
  int64_t chosen = 0, cost = 0;
  ASSERT_TRUE(doors::studioWorkGuiChose(
      [&](const LogicMsg_pb::DevelopCostResp& quote, const platforms::Console& platform) {
        cost = quote.temp_cost();
        chosen = platform.scope_id();
      },
      1, subject, type, 0));
  play(1);
  // The picker begins at the first platform, so nothing lies to the left. One step to the right
  // leads to the second, hence the 2 that is expected at the end.
  EXPECT_FALSE(shows("left_btn"));
  tap("right_btn");
  EXPECT_TRUE(shows("left_btn"));
  tap("img_bg/btn");
  play(1);
  EXPECT_EQ(chosen, 2);
  EXPECT_GT(cost, 0);
}
