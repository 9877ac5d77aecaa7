// What no button of the game leads to: the lucky bowl, a box by itself, halls with one window, panels at the lower edge.
#include "app/config/config.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/global/comm.h"
#include "app/global/employee.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/module/box/doors.h"
#include "app/module/company/doors.h"
#include "app/module/shop/doors.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/work_progress.h"
#include "app/module/welfare/doors.h"
#include "app/net/commands/booth.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "app/net/commands/unopened.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/list.h"

using LogicMsg_pb::TimeBoxInfo;

namespace {

// Opens windows and scenes by their doors or by name instead of walking to them through the game,
// and checks what a player can do there. The tests share the player "oldann", whose record on the
// server they change directly before or between taps. Such a change reaches the client through a
// request, a push or a little time in play(), so the order of these steps matters. Checks then
// compare the screen with the server's record. The lines before the tests give arguments for
// windows that are opened alone.
class Corners : public Hub {
 protected:
  Player& me() { return server.player("oldann"); }
  // Counts from zero. The item is scrolled into view before its centre is taken, because the tap
  // goes to a place on the screen and would miss an item outside the list's window.
  void tapTile(size_t at) {
    const auto list = node<stage::List>("list");  // of the upper panel, if there are two
    list->showItem(at);
    play(1);
    tapAt(list->items().at(at)->worldCentre());
    play(1);
  }
};

TimeBoxInfo boxOf(int kind) {
  TimeBoxInfo box;
  box.set_type(kind);
  return box;
}

ConfigMsg_pb::ConfigShop blueprint() {
  ConfigMsg_pb::ConfigShop offer;
  offer.set_item_id(22001);
  offer.set_item_num(1);
  // Kind and price of an offer are strings in this message, not numbers.
  offer.set_price_type("2");
  offer.set_price("110");
  offer.set_max_buy(1);
  return offer;
}

OPENED_WITH(doors::boxDetail.path, [](Player&) { return Args{boxOf(2)}; });
OPENED_WITH(doors::staffChoice.path, [](Player& me) { return Args{me.employees().list(0).id(), StaffWork::game, 1}; });
OPENED_WITH(doors::staffPanel.path, [](Player& me) { return Args{me.employees().list(0).id()}; });
// Wrapped in std::function on purpose, as a bare lambda would have a type of its own.
OPENED_WITH(doors::buyAtPanel.path, [](Player&) { return Args{blueprint(), std::function<void()>([] {})}; });

}  // namespace

TEST_F(Corners, TheBowlBeginsWithAGift) {
  enterHub("oldann");
  // All points are taken away before the bowl opens. The first pouring must work without them, and
  // the second must fail for want of them.
  me().take(POINT, me().has(POINT));
  play(0.5);
  ASSERT_TRUE(doors::bowl(true));
  play(1);
  const auto money = me().has(MONEY);
  tap("bowl_1/btn");
  EXPECT_GT(me().has(MONEY), money);
  EXPECT_FALSE(global->pop.holds(&Held::coins));
  play(1);
  // One second after the tap the next bowl is there, but it takes no finger yet.
  EXPECT_FALSE(node("bowl_2")->child("btn")->touchable()) << "it still pours";
  play(2);
  EXPECT_EQ(read("bowl_1/days"), LANG("WELFARE_BOWL_DAYS", {{"num1", 3}, {"num2", 4}}));

  tap("bowl_1/btn");  // two diamonds are missing
  play(1);
  EXPECT_FALSE(shows("bowl_1"));
  EXPECT_TRUE(shows("Shop_Enter")) << "that tells where there are some";
}

TEST_F(Corners, TheBowlMakesRoomForTheFirstGames) {
  enterHub("oldann");
  ASSERT_TRUE(doors::bowl(false));
  play(1);
  // Set after the window has opened, which puts the player back among the guided first games. The
  // ASSERT makes sure that this step counts as guided. The tap must then close both the bowl and
  // the welfare hall behind it.
  global->guide.now_guide = 1;
  ASSERT_FALSE(global->guide.isForceOver());
  tap("bowl_1/btn");
  play(3);
  EXPECT_FALSE(shows("bowl_1"));
  EXPECT_FALSE(shows("Welfare_name_1"));
}

TEST_F(Corners, ABoxIsUnlockedAndHurriedOpen) {
  enterHub("oldann");
  auto& boxes = me().of<LogicMsg_pb::TimeBoxInfoList>();
  // The server gets exactly one box, of the same kind as the one handed to the window. Without it
  // there would be nothing to unlock when the button is tapped.
  boxes.Clear();
  *boxes.add_list() = boxOf(1);
  boxes.mutable_list(0)->set_num(1);
  ASSERT_TRUE(doors::boxDetail(boxOf(1)));
  play(1);
  tap("img_bg/btn");
  EXPECT_EQ(read("txt_state"), LANG("BOX_OPEN_TIME_DES_3"));
  // Taken between the two taps, so the difference measures the price of hurrying and nothing that
  // unlocking did.
  const auto points = me().has(POINT);
  play(0.4);  // the button says something else now
  tap("img_bg/btn");
  tap("btn2");
  play(2);
  EXPECT_LT(me().has(POINT), points);
  EXPECT_FALSE(shows("txt_state"));
  EXPECT_TRUE(shows("prizes"));
}

TEST_F(Corners, ABoxSaysWhenItsTimeIsUp) {
  enterHub("oldann");
  auto box = boxOf(3);
  // The box ends three seconds from now. After one second it must still be waiting and after five
  // it must be ready, with no news from the server in between: the open window has to notice by
  // itself.
  box.set_begin_time(int32_t(global->comm.server_time));
  box.set_end_time(box.begin_time() + 3);
  ASSERT_TRUE(doors::boxDetail(box));
  play(1);
  EXPECT_EQ(read("txt_state"), LANG("BOX_OPEN_TIME_DES_3"));
  play(4);
  EXPECT_EQ(read("txt_state"), LANG("BOX_OPEN_TIME_DES_4"));
}

TEST_F(Corners, AHallIsLeftWithItsWindow) {
  enterHub("oldann");
  bool left = false;
  // The callback handed to the scene is called when the hall is left. It must not run while the
  // window stands, and closing that window must be enough to run it.
  app.enterScene("WelfareScene", {std::function<void()>([&] { left = true; })});
  play(1);
  ASSERT_TRUE(shows("Welfare_name_1"));
  EXPECT_FALSE(left);
  tap("btn_close");
  play(1);
  EXPECT_TRUE(left);
}

TEST_F(Corners, APanelSellsAGameAndStopsThat) {
  enterHub("oldann");
  me().flags().set_sale_pos_num(20);
  ASSERT_TRUE(doors::staffPanel(me().employees().list(0).id()));
  EXPECT_FALSE(doors::staffPanel(me().employees().list(1).id())) << "one at a time";
  play(1);
  picture("staff_panel");
  tap("btn_yunying");
  play(1);
  picture("staff_sells");
  // The first tile chosen is the game, the second the way to promote it, and then comes the
  // confirmation.
  tapTile(0);
  picture("staff_promotes");
  // A reference to the server's list, which shows later changes by itself. The size is copied into
  // a plain int so that it stays as it was.
  const auto& sales = me().of<LogicMsg_pb::SaleInfoList>().list();
  const int before = sales.size();
  tapTile(0);  // for nothing
  picture("staff_confirms");
  tap("btn_1");
  play(1);
  EXPECT_FALSE(shows("btn_peiyang"));
  ASSERT_EQ(sales.size(), before + 1);

  ASSERT_TRUE(doors::staffPanel(me().employees().list(0).id()));
  play(1);
  picture("staff_stops");
  tap("btn_cancel");
  play(1);
  // A sale that is stopped stays in the list and is marked as collected. A game that is stopped is
  // taken out, as the next test shows.
  EXPECT_TRUE(sales.rbegin()->is_collected());
  EXPECT_FALSE(shows("btn_cancel"));
}

TEST_F(Corners, APanelBeginsAGameAndStopsIt) {
  enterHub("oldann");
  const int64_t maker = me().studio(1).id_employees().array(0);
  // Takes the first subject that this employee knows. Tiles count from zero and subjects from one,
  // so subject 3 would be tile 2.
  const auto subject = csv::numbers(csv::employee(EmployeeManager::kindOf(me().employee(maker).employee_id()))->game_subject).front();
  ASSERT_TRUE(doors::staffPanel(maker));
  play(1);
  tap("btn_youxi");
  play(1);
  tapTile(size_t(subject) - 1);
  // A tap above the panel goes back one step and does not close it, so the same subject can be
  // chosen again.
  tapAt({480, 620});  // back to the subjects
  play(1);
  tapTile(size_t(subject) - 1);
  tapTile(0);
  picture("staff_begins");
  const auto& games = me().of<LogicMsg_pb::DevelopInfoList>().list();
  const int before = games.size();
  tap("btn_1");
  play(1);
  ASSERT_EQ(games.size(), before + 1);
  ASSERT_TRUE(doors::staffPanel(maker));
  play(1);
  EXPECT_EQ(read("layer_cancel/name"), games.rbegin()->custom_name());
  tap("btn_cancel");
  play(1);
  EXPECT_EQ(games.size(), before);
}

TEST_F(Corners, APanelGivesWhatAGameWaitsFor) {
  enterHub("oldann");
  auto& game = *me().of<LogicMsg_pb::DevelopInfoList>().mutable_list(0);
  game.set_need_id(3);  // two mints
  const int64_t maker = me().studio(game.company_no()).id_employees().array(0);
  const auto wish = csv::employee_random_event(game.need_id());
  me().take(int(wish->need_item), me().has(int(wish->need_item)));
  // The game was changed in the server's record behind the client's back. Asking for the list
  // brings the new wish over before the panel opens.
  app.net.send<DEVELOP_LIST>();
  play(0.5);
  doors::staffPanel(maker);
  play(1);
  picture("staff_asks");
  tapAt(node("btn_give")->worldCentre());
  EXPECT_TRUE(shows("btn_give")) << "there is none";
  tapAt({480, 620});
  // Five are given where the game asks for two, so three must be left: the giving takes the amount
  // in the table, not all there is.
  me().give(int(wish->need_item), 5);
  play(0.5);
  doors::staffPanel(maker);
  play(1);
  tap("btn_give");
  play(1);
  EXPECT_EQ(game.need_status(), 1);
  EXPECT_EQ(me().has(int(wish->need_item)), 5 - wish->item_count);
}

TEST_F(Corners, APlotIsDoneUpInASmallPanel) {
  enterHub("oldann");
  me().give(MONEY, 1'000'000);
  me().give(POINT, 10'000);
  play(0.5);
  ASSERT_TRUE(doors::plots());
  play(1);
  tapTile(0);
  picture("styles");
  const int before = me().studio(1).decorate();
  // Tries up to three styles and stops at the first that changes the studio, since a tap on the
  // style it already has would change nothing. Some ask for a confirmation, others do not.
  for (size_t style = 0; style < 3 && me().studio(1).decorate() == before; ++style) {
    tapTile(style);
    if (shows("btn2")) tap("btn2");  // yes, for diamonds
    play(1);
  }
  EXPECT_NE(me().studio(1).decorate(), before);
}

TEST_F(Corners, TheShopsPanelSellsWhatOneCanPayFor) {
  enterHub("oldann");
  ASSERT_TRUE(doors::shopPanel());
  play(1);
  picture("shop_panel");
  auto& shelf = me().of<ConfigMsg_pb::ConfigShopList>("shop1");
  // Finds the first offer that is paid in coins. The iterator points into the server's list, so
  // max_buy read through it later is the new value, while item and left are copies from before.
  const auto offer = std::ranges::find(shelf.list(), "1", &ConfigMsg_pb::ConfigShop::price_type);
  const int item = offer->item_id(), left = offer->max_buy();
  const auto held = me().has(item), money = me().has(MONEY);
  const auto buy = [&] {
    node<stage::List>("list_1")->showItem(size_t(offer - shelf.list().begin()));
    tap("offer_" + std::to_string(offer->id()));
    play(0.3);
    tap("btn_buy");
  };
  // The same purchase is tried twice, first without a coin and then with the old sum back. The
  // refusal leaves the offer's window open, so it is closed before the second try.
  me().take(MONEY, money);
  play(0.2);
  EXPECT_EQ(toastOf(buy), LANG("ZONE_COIN"));
  tap("window/btn_close");
  me().give(MONEY, money);
  play(0.2);
  buy();
  play(1);
  EXPECT_EQ(me().has(item), held + offer->item_num());
  EXPECT_EQ(offer->max_buy(), left - 1);
  EXPECT_FALSE(shows("btn_buy"));
  EXPECT_TRUE(shows("tab_3"));
}

TEST_F(Corners, AGameIsHurriedByTheSecondTapAndCollectedWhenItIsDone) {
  enterHub("oldann");
  const auto work = stage::make<WorkProgress>();
  work->setPosition(480, 640);
  stage::running()->add(work, 100'000);
  play(0.5);
  LogicMsg_pb::DevelopInfoList games;
  // The first game has 600 seconds left and the second none. The sales below are made the same
  // way: the second has no end time and so counts as over. Together they give one running and one
  // finished entry of each kind.
  for (const int left : {600, 0}) {
    auto& game = *games.add_list();
    game.set_id(left + 1);
    game.set_item_id(1001);
    game.set_begin_time(int32_t(global->comm.server_time) - 60);
    game.set_end_time(int32_t(global->comm.server_time) + left);
  }
  LogicMsg_pb::SaleInfoList sales;
  auto& sale = *sales.add_list();
  sale.set_item_id(1001);
  sale.set_end_time(int32_t(global->comm.server_time) + 600);
  auto& sold = *sales.add_list();
  sold.set_item_id(1001);
  work->show(games);
  work->show(sales);
  const auto asked = [this](int cmd) { return std::ranges::count(server.heard, cmd, &Server::Request::cmd); };
  // The sales take the first two buttons and the games the next two. On a running entry the first
  // tap must send nothing and the second exactly one request.
  for (const auto& [button, hurry] : {std::pair("btn1", SALE_SPEED_UP), {"btn3", DEVELOP_SPEED_UP}}) {
    tap(button);
    EXPECT_EQ(asked(hurry), 0) << button;
    tap(button);
    EXPECT_EQ(asked(hurry), 1) << button;
  }
  // A finished entry is asked for once even when it is tapped again a second later.
  for (const auto& [button, collect] : {std::pair("btn2", SALE_FINISH), {"btn4", DEVELOP_FINISH}}) {
    tap(button);
    play(1);
    tap(button);
    play(1);
    EXPECT_EQ(asked(collect), 1) << button;
  }
}

TEST_F(Corners, TheFirstOnesComeToTheOldOffice) {
  enterHub("oldann");
  app.enterScene("MainCity", {std::function<void()>()});
  // The people need time to walk in before one of them can be found by name and tapped.
  play(20);
  ASSERT_TRUE(shows("1 -- 3"));
  const auto who = node("1 -- 3");
  tapAt(who->worldCentre());
  play(1);
  EXPECT_TRUE(shows("PopOne")) << "his panel";
}

// As a server may tell that has grown since this client was made.
TEST_F(Corners, WhatTheMapHasNoPlaceForIsLeftOut) {
  enterHub("oldann");
  auto seller = me().employees().list(0);
  seller.set_is_in_stall(1);
  me().push<EMPLOYEE_CHANGE_NOTIFY>(seller);
  LogicMsg_pb::StallInfoList stalls;
  stalls.add_list()->set_pos(99);
  stalls.mutable_list(0)->set_id_employee(seller.id());
  me().push<STALL_LIST>(stalls);
  auto studio = me().studio(1);
  // Plots count from 1, so 0 lies below the first, and 11 is the other number without a place. The
  // news of a finished game must still open its review and let it be closed, though there is no
  // studio to draw it at.
  for (const int no : {0, 11}) {
    studio.set_no(no);
    me().push<COMPANY_CHANGE_NOTIFY>(studio);
    LogicMsg_pb::DevelopFinishResp made;
    made.mutable_dev_info()->set_company_no(no);
    made.mutable_dev_info()->set_item_id(162);
    made.mutable_dev_info()->set_subject(1);
    made.mutable_dev_info()->set_type(1);
    me().push<DEVELOP_FINISH>(made);
    play(5);
    ASSERT_TRUE(shows("special_gamemark")) << no;
    tap("game_mark_close");
    play(3);
    EXPECT_FALSE(shows("special_gamemark")) << no;
  }
}
