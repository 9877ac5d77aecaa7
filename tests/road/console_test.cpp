// The console workshop: from an idea to a console with a name, and licences for other companies.
#include "app/module/develop/console.h"

#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/studio.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/player.h"
#include "app/global/scope.h"
#include "app/module/develop/doors.h"
#include "app/module/develop/facts.h"
#include "app/module/develop/shelf.h"
#include "app/net/commands/console.h"
#include "proto/scope.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "server/games.h"

using LogicMsg_pb::ConsoleInfo, LogicMsg_pb::ConsoleInfoList, LogicMsg_pb::ConsoleDevInfoList, LogicMsg_pb::ConsoleDevFinishResp;

namespace {

// Plays the console workshop against the test server and checks the rules for sorting, filtering
// and pricing consoles directly. The Workshop tests enter as "oldann", open the workshop and act
// through taps, while server.tell changes the server's side and play() lets time pass for answers
// and animations. Results are compared in three places: on the screen, in the client's global
// state and in the server's record of the player. The Consoles tests need no server, as they build
// ConsoleInfo by hand. The last lines supply arguments for windows that are opened by themselves.
class Workshop : public Hub {
 protected:
  Player& me() { return server.player("oldann"); }
  // The points are given before the window opens, so that a design is not held up by a shortfall.
  // A test that wants one takes points away again or enters by enterHub instead.
  void enter(bool lying = true) {
    enterHub("oldann", lying);
    for (const int points : {9, 10, 11}) server.tell("give " + std::to_string(points) + " 100");
    play(0.2);
    open();
  }
  void open() {
    // A failed ASSERT leaves just this helper, not the test that called it, so the steps after it
    // still run and may fail as well.
    ASSERT_TRUE(doors::workshop());
    play(1.5);
  }
  void close() {
    tap("img_bg/btn_close");
    play(1.5);
  }
  // Counts since the server's list of requests was last cleared, so a test compares either with
  // zero or with a count it took earlier.
  int heardOf(int cmd) { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }
};

ConsoleInfo console(int source, int uses = 0, int licences = 0, int expires = 0) {
  ConsoleInfo made;
  made.set_source_type(source);
  made.set_use_times(uses);
  made.set_auth_times(licences);
  made.set_expire_time(expires);
  return made;
}

}  // namespace

TEST_F(Workshop, BuildsAConsoleWithANameOfOnesOwn) {
  enter();
  picture("workshop");
  tap("template_1");
  tap("stepper_1/right");
  tap("stepper_3/left");
  EXPECT_EQ(read("stepper_3/value"), LANG("DEVELOP_DETAIL_NEED", {{"num", -10}}));
  EXPECT_EQ(read("txt_rate"), LANG("DEVELOP_SUCCESS_RATE", {{"num", 71}}));
  // Both bad names are refused before a request goes out: first none at all, then "fifteen
  // letters", whose 15 characters are one more than the 14 allowed. The count of CONSOLE_DEV_START
  // must therefore still be 0.
  EXPECT_EQ(toastOf([&] { tap("btn_start"); }), plain(LANG("INPUT_ACCOUNT")));
  type("DevelopDetailNode/input", "fifteen letters");
  EXPECT_EQ(toastOf([&] { tap("btn_start"); }), plain(LANG("SET_NAME", {{"num", 14}})));
  EXPECT_EQ(heardOf(CONSOLE_DEV_START), 0);
  // The tag typed into the name has to be gone when the name is shown. The <bb> in the expected
  // label does not come from the player.
  type("DevelopDetailNode/input", "Box<r>四个大字");
  picture("design");
  // The link is cut while the finished design lies on the screen. After three seconds one tap must
  // still send it and cost exactly 294,000.
  server.tell("cut");
  play(3);
  const int64_t money = global->player.money();
  tap("btn_start");
  play(1);
  EXPECT_EQ(global->player.money(), money - 294'000);
  picture("building");
  ASSERT_TRUE(shows("DevelopingNode"));
  EXPECT_EQ(read("DevelopingNode/name"), "<bb>Box四个大字");

  close();  // it goes on without the player
  open();
  ASSERT_TRUE(shows("DevelopingNode"));
  EXPECT_FALSE(shows("btn_get"));
  close();
  // The outcome is set by command, since a chance of 71 would make the test succeed on some runs
  // and fail on others.
  server.tell("workshop works");
  play(2);
  open();
  tap("btn_get");
  play(1.5);
  picture("success");
  EXPECT_EQ(read("panel/name"), "<bb>Box四个大字");
  tapAt({4, 4});
  play(1);
  EXPECT_TRUE(shows("DevelopChooseLayer"));
  // An ASSERT, because list(0) is read below and needs an entry.
  ASSERT_EQ(me().of<ConsoleInfoList>().list_size(), 1);
  tap("img_choose2");
  play(1);
  picture("mine");
  EXPECT_TRUE(shows("console_" + std::to_string(me().of<ConsoleInfoList>().list(0).id())));
}

TEST_F(Workshop, SavesPartsOfWhatFails) {
  enter(false);
  picture("workshop_tall");
  tap("template_1");
  type("DevelopDetailNode/input", "Toaster");
  picture("design_tall");
  tap("btn_start");
  play(1);
  picture("building_tall");
  close();
  server.tell("workshop fails");
  play(2);
  open();
  // Read after the failure but before it is collected, so the 12 points must come from tapping
  // btn_get.
  const int64_t points = global->player.getPlayerFlag().scope_point_1();
  tap("btn_get");
  play(1.5);
  picture("failure_tall");
  EXPECT_EQ(global->player.getPlayerFlag().scope_point_1(), points + 12);
  EXPECT_EQ(me().of<ConsoleDevInfoList>().list_size(), 0);
}

TEST_F(Workshop, SendsTheSameDesignOnceWhatWasMissingIsPaid) {
  enter();
  // Of the 100 points given by enter(), 90 go again, which is too few for this design. The tap on
  // the start button then opens the shortfall window and sends nothing.
  server.tell("take 10 90");
  play(0.2);
  tap("template_1");
  type("DevelopDetailNode/input", "Cube");
  tap("btn_start");
  play(1);
  picture("shortfall");
  EXPECT_EQ(heardOf(CONSOLE_DEV_START), 0);
  tap("btn_all");
  play(0.5);
  tap("img_bg/btn2");
  play(1.5);
  // The start button is not tapped a second time: paying is enough to send the design, with the
  // name typed before.
  ASSERT_EQ(me().of<ConsoleDevInfoList>().list_size(), 1);
  EXPECT_EQ(me().of<ConsoleDevInfoList>().list(0).name(), "Cube");
  EXPECT_TRUE(shows("DevelopingNode"));
}

TEST_F(Workshop, LeadsToThePlatformsThatAreStillLockedAndBack) {
  enterHub("oldann");
  auto scopes = me().of<LogicMsg_pb::ScopeInfoList>();
  // The list is a copy, so the third platform runs out for the client alone. It is changed before
  // the workshop opens, which is why this test does not use enter().
  scopes.mutable_list(2)->set_expire_time(1);
  global->scope.setScopeList(scopes);
  open();
  tap("template_1");
  play(1.5);
  picture("locked");
  EXPECT_FALSE(shows("img_choose1"));
  tap("btn1");
  play(2);
  EXPECT_TRUE(shows("DevelopChooseLayer"));
}

TEST_F(Workshop, TradesLicencesWithOtherCompanies) {
  enter();
  server.tell("console 2 30");
  play(0.5);
  // A reference into the server's own list, so the number of licences is copied before the sale
  // changes it.
  auto& mine = *me().of<ConsoleInfoList>().mutable_list(0);
  const int licences = mine.auth_times();
  tap("img_choose2");
  play(1);
  tap("console_" + std::to_string(mine.id()));
  play(1);
  picture("my_console");
  // One tap raises the amount from one to two, hence the two licences fewer below.
  tap("amount/btn_more");
  tap("sale/btn");
  play(1);
  picture("confirm");
  tap("btn2");
  play(2);
  EXPECT_EQ(me().of<ConsoleInfoList>().list(0).auth_times(), licences - 2);
  tap("img_choose3");
  play(1);
  picture("market");

  auto& market = Server::one().world().of<ConsoleInfoList>();
  const auto own = std::ranges::find(*market.mutable_list(), me().id(), &ConsoleInfo::account_id);
  ASSERT_NE(own, market.mutable_list()->end());
  const std::string offer = "console_" + std::to_string(own->id());
  // The offer ends in three seconds. One passes before it is looked for and four more before it
  // must be gone. The requests are counted in between, to show that the client takes it away by
  // its own clock without asking for the market again.
  own->set_down_time(int32_t(server.now()) + 3);
  server.tell("push CONSOLE_CHANGE_NOTIFY");
  play(1);
  EXPECT_TRUE(shows(offer));
  const int asked = heardOf(CONSOLE_MARKET_LIST);
  play(4);
  EXPECT_FALSE(shows(offer)) << "its time is over";
  EXPECT_EQ(heardOf(CONSOLE_MARKET_LIST), asked) << "it goes alone";

  const auto theirs = std::ranges::find_if(market.list(), [&](const auto& row) { return row.account_id() != me().id(); });
  const int64_t money = global->player.money(), price = theirs->auth_price();
  tap("console_" + std::to_string(theirs->id()));
  play(1);
  picture("buy");
  tap("buy/btn");
  play(2);
  EXPECT_EQ(global->player.money(), money - price);
  EXPECT_EQ(me().of<ConsoleInfoList>().list_size(), 2);
}

TEST_F(Workshop, AConsoleChangesWhatItsGamesCostAndWhoMayMakeThem) {
  enterHub("oldann");
  server.tell("console 1 0");
  // A reference into the server's list, so that each change to the console counts in the next
  // quote.
  auto& own = *me().of<ConsoleInfoList>().mutable_list(0);
  own.set_use_lv(20);
  own.set_dev_cost_add(50);
  const auto& studio = me().studio(1);
  const auto types = csv::numbers(csv::studio(studio.decorate(), studio.lv())->game_type);
  // Type and subject are looked up from the studio's style and its first free employee, so the
  // quotes do not hang on fixed numbers that the tables may change.
  const auto subjects = csv::numbers(csv::employee(EmployeeManager::kindOf(freeStaff(me(), studio).at(0)->employee_id()))->game_subject);
  const auto made = [&](int64_t scope) { return quote(me(), studio, int(types.at(0)), int(subjects.at(0)), scope); };
  EXPECT_EQ(made(own.id()).cost, made(3).cost * 150 / 100);  // the third platform is the best portable one
  EXPECT_EQ(made(own.id()).seconds, own.dev_time());
  // The level of the player lies on the border: a console for level 20 can be used, one for level
  // 21 is refused.
  own.set_use_lv(21);
  EXPECT_THROW(made(own.id()), Refusal);
}

TEST(Consoles, AreFilteredByBandsThatShareTheirBorders) {
  ConsoleInfo info;
  info.set_use_lv(20);
  info.set_auth_hour(76);
  info.set_auth_price(300'000);
  const auto options = [&](bool (*fits)(const ConsoleInfo&, size_t)) {
    std::string all;
    for (size_t option = 0; option <= 6; ++option)
      if (fits(info, option)) all += std::to_string(option);
    return all;
  };
  // A value on a border fits the band below and the band above: level 20 fits options 1 and 2, and
  // 76 hours fit 5 and 6. Option 0 lets all three values through. For level and price just the
  // first three matches are compared.
  EXPECT_EQ(options(fitsLevel).substr(0, 3), "012");
  EXPECT_EQ(options(fitsHours), "056");
  EXPECT_EQ(options(fitsPrice).substr(0, 3), "012");
}

TEST(Consoles, ThatAreSpentComeLast) {
  constexpr int now = 1000;
  // A console with source 2 that expires at 1000 is spent when it is 1000, one that expires at
  // 1001 is not. Of the three with source 1 one is spent. The four usable ones come first, ordered
  // by source, then the two spent ones in the same order.
  std::vector<ConsoleInfo> all{console(1), console(2, 0, 0, now), console(3), console(2, 0, 0, now + 1), console(1, 0, 1), console(1, 2)};
  sortOwn(all, now);
  std::string order;
  for (const auto& one : all) order += std::to_string(one.source_type()) + (isSpent(one, now) ? "- " : " ");
  EXPECT_EQ(order, "1 1 2 3 1- 2- ");
}

TEST(Consoles, TellPricesAndTimesInShort) {
  const std::string wan = LANG("DEVELOP_MARKET_TEXT_WAN"), yi = LANG("DEVELOP_MARKET_TEXT_YI"), minutes = LANG("DEVELOP_MARKET_MY_MIN");
  EXPECT_EQ(shortPrice(9999), "9999");
  // Exactly half is rounded down and anything above it up: 15,000 gives 1 and 15,001 gives 2.
  // Times change their unit just after the full hour, so 3600 seconds are still 60 minutes.
  EXPECT_EQ(shortPrice(15'000), "1" + wan);
  EXPECT_EQ(shortPrice(15'001), "2" + wan);
  EXPECT_EQ(shortPrice(150'000'000), "1" + yi);
  EXPECT_EQ(licenceLeft(59), LANG("DEVELOP_MARKET_MY_ONE_MIN"));
  EXPECT_EQ(licenceLeft(3600), "<r>60" + minutes);
  EXPECT_EQ(licenceLeft(3601), "1" + LANG("DEVELOP_MARKET_MY_HOURS"));
}

TEST(Consoles, ShowTheirExtrasWhereBonusesLeaveRoom) {
  // Each case gives the number of bonuses, the two extras and the rows expected, "t" for the time
  // row and "s" for another. Four bonuses leave no room even for extras of 5 and 5, while a
  // console without bonuses or extras still gets one row.
  struct {
    int bonuses, time, sale;
    const char* shown;
  } const cases[] = {{4, 5, 5, ""}, {3, 5, 0, "ts"}, {1, 0, 5, "s"}, {1, 0, 0, ""}, {0, 0, 0, "s"}, {0, 5, 5, "ts"}, {0, 5, 0, "t"}, {0, -5, 5, "t"}};
  for (const auto& [bonuses, time, sale, shown] : cases) {
    ConsoleInfo info;
    info.set_time_add_ex(time);
    info.set_sale_add_ex(sale);
    auto& attributes = *info.mutable_attrs();
    if (bonuses > 0) attributes.set_attr1(1);
    if (bonuses > 1) attributes.set_attr2(1);
    if (bonuses > 2) attributes.set_attr3(1);
    // The fourth bonus goes into attribute 6, so the ones that are set do not lie side by side.
    // Room has to be reckoned from how many are set, not from the last position.
    if (bonuses > 3) attributes.set_attr6(1);
    std::string rows;
    for (const auto& row : extrasOf(info)) rows += row == LANG("DEVELOP_MARKET_MY_YAN_TIME", {{"num1", signedNumber(time)}}) ? "t" : "s";
    EXPECT_EQ(rows, shown) << bonuses << " bonuses, " << time << ", " << sale;
  }
}

namespace {
ConsoleDevFinishResp finished() {
  ConsoleDevFinishResp result;
  auto& made = *result.mutable_info();
  made.set_name("七个大字的名字");
  made.set_type(1);
  made.set_quality(30);
  made.mutable_attrs()->set_attr2(5);
  made.mutable_attrs()->set_attr4(12);
  made.set_dev_time(3600);
  for (const int item : {9, 10, 11}) {
    auto& saved = *result.mutable_items()->add_list();
    saved.set_type_id(item);
    saved.set_num(12);
  }
  return result;
}
// Builds on the finished console and adds what a console in use has: a source, a price, and 5
// licences out of at most 10.
ConsoleInfo ownConsole() {
  ConsoleInfo info = finished().info();
  info.set_source_type(1);
  info.set_auth_times(5);
  info.set_auth_times_max(10);
  info.set_cost(40'000);
  info.set_auth_price(240'000);
  info.set_left_times(5);
  return info;
}
}  // namespace

// Each of these lines ties a window's path to a function that makes its arguments. Their order and
// types must match what the window takes, which is why the id in the last one is written as
// int64_t.
OPENED_WITH(doors::developSuccess.path, [](Player&) { return Args{finished()}; });
OPENED_WITH(doors::developFailed.path, [](Player&) { return Args{finished()}; });
OPENED_WITH(doors::developGoLock.path, [](Player&) { return Args{{}, 2}; });
OPENED_WITH(doors::ownConsole.path, [](Player&) { return Args{ownConsole(), 1}; });
OPENED_WITH(doors::marketBuy.path, [](Player&) { return Args{ownConsole(), 2}; });
OPENED_WITH(doors::authConfirm.path, [](Player&) { return Args{int64_t(1), 240'000, 2}; });
