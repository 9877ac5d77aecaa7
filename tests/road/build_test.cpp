// Studios: built, raised, done up in another style.
#include "app/csv/tables/studio.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/module/studio/build_doors.h"
#include "app/net/commands/studio.h"
#include "proto/studio.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"

namespace {

OPENED_WITH(doors::studioBuildNew.path, [](Player&) { return Args{5}; });
// Looks up the row for the studio's present style, one level higher, and gives the player each
// item it names. Studio 2 must therefore have a next level.
OPENED_WITH(doors::studioBuildLevel.path, [](Player& me) {
  const auto next = csv::studio(me.studio(2).decorate(), me.studio(2).lv() + 1);  // what it takes is there
  for (const auto& [item, count] : csv::pairs(next->up_item, next->up_item_count)) me.give(int(item), count);
  return Args{2};
});
OPENED_WITH(doors::studioBuildSure.path, [](Player&) { return Args{4}; });
OPENED_WITH(doors::studioBuildType.path, [](Player&) { return Args{doors::studioBuildLevel.back(3), 3}; });

class Build : public Hub {
 protected:
  // A reference into the server's own record: what a test writes here changes the server at once,
  // but the client has to be told by a message.
  LogicMsg_pb::CompanyInfo& studio(int no) { return server.player("oldann").studio(no); }
};

}  // namespace

TEST_F(Build, AnEmptyPlotBecomesAStudio) {
  enterHub("oldann");
  server.tell("set fame: 5000");
  app.net.send<COMPANY_ZONE_OPEN>();
  play(4);
  const auto money = global->player.money();
  const auto plot = hub().main_city->scroll_child->plot(5).position() - stage::Point{0, 200};
  // The map is scrolled first and the point converted afterwards, because tapAt wants the place
  // where the plot is after the scrolling.
  const auto tapPlot = [&] {
    map().scrollToCenter(plot, 0);
    play(0.1);
    tapAt(map().map().toWorld(plot));
    play(1);
  };
  tapPlot();
  picture("build_new");
  tap("img_bg/btn");
  play(1);
  EXPECT_FALSE(shows("img_bg/btn"));
  // The 3000 are gone while the level is still 0: building is paid for at its start, and the level
  // comes when it ends.
  EXPECT_EQ(global->player.money(), money - 3000);
  EXPECT_EQ(studio(5).lv(), 0);

  picture("build_site");
  tapPlot();
  picture("build_sure");
  play(20);
  picture("build_stands");
  EXPECT_FALSE(shows("panel_anima"));
  EXPECT_EQ(studio(5).lv(), 1);
  EXPECT_FALSE(studio(5).is_lv_up());
}

TEST_F(Build, TheBuildersMayBeDoneBeforeTheirTime) {
  enterHub("oldann");
  doors::studioBuildSure(4);
  play(1);
  ASSERT_TRUE(shows("panel_anima"));
  // A copy, since auto drops the reference. The server's record stays under construction, and just
  // the pushed message says that the work is done.
  auto built = studio(4);
  built.set_lv(1);
  built.set_is_lv_up(0);
  built.set_lv_up_finish(int32_t(global->comm.server_time));
  server.player("oldann").push<COMPANY_CHANGE_NOTIFY>(built);
  play(1);
  EXPECT_FALSE(shows("panel_anima"));
}

TEST_F(Build, TheNextLevelSaysWhatIsMissingAndWhatItCostsNotToWait) {
  enterHub("oldann");
  // With this off, btn_finish below spends the points at the first tap.
  GoldConfirm::asks = false;
  doors::studioBuildLevel(1);
  play(1);
  picture("level_short");
  tap("btn_up");
  play(1);
  EXPECT_TRUE(shows("Shop_Enter"));
  tap("btn_close");
  play(1);
  for (const char* item : {"give 22501 30", "give 22502 30"}) server.tell(item);
  play(0.2);
  // The second tap comes before any time is played, so before an answer can have been handled. It
  // must not be taken for a lack of items and open the shop.
  tap("btn_up");
  tap("btn_up");
  EXPECT_FALSE(shows("Shop_Enter"));
  play(2);
  picture("level_works");
  EXPECT_TRUE(studio(1).is_lv_up());
  // Read once the work has begun, so that the difference is the price of finishing early and
  // nothing else.
  const int points = global->player.point();
  tap("btn_finish");
  play(1);
  EXPECT_EQ(studio(1).lv(), 2);
  EXPECT_EQ(global->player.point(), points - 3);  // 60 seconds
  EXPECT_FALSE(shows("panel_level"));
}

TEST_F(Build, BuildersWhoComeAsTheLinkBreaksAreShown) {
  enterHub("oldann");
  for (const char* item : {"give 22501 30", "give 22502 30"}) server.tell(item);
  doors::studioBuildLevel(1);
  play(1);
  server.tell("cut 5");
  tap("btn_up");
  play(6);
  EXPECT_TRUE(shows("btn_finish"));
}

TEST_F(Build, AStyleCostsWhatTheListSays) {
  enterHub("oldann");
  // Style n has bit n - 1: 0b111 holds styles 1 to 3, and bit 30 holds style 31. Style 4 is not
  // among them, so it has to be bought below.
  studio(3).set_decorate_buy(1 << 30 | 0b111);  // white walls, and the first three
  studio(3).set_decorate(3);
  studio(3).set_lv(6);
  app.net.send<COMPANY_LIST>();
  play(0.2);
  doors::studioBuildType({}, 3);
  play(1.5);
  picture("styles");
  const auto icon = [this](int row) { return node<stage::Sprite>("studio_build_type_" + std::to_string(row) + "/icon_bg/icon")->picture(); };
  EXPECT_EQ(icon(1), "#studio/studio_3");
  EXPECT_EQ(toastOf([this] { tap("btn_next"); }), LANG("COMPANY_WORK_TYPE"));
  const auto list = node<stage::List>("img_stuio/list");
  // Rows are not style numbers: row 1 shows style 3, which the studio has now, and row 5 leads to
  // style 4. The row is brought into view before it is tapped.
  list->showItem(4);
  play(0.2);
  const auto price = csv::studio(4, 1)->up_price;
  tap("studio_build_type_5");
  tap("btn_next");
  play(1);
  picture("style_confirm");
  EXPECT_NE(read("bg/text").find(std::to_string(price)), std::string::npos) << read("bg/text");
  const auto points = global->player.point();
  tap("btn2");
  play(1);
  EXPECT_EQ(global->player.point(), points - price);
  EXPECT_EQ(studio(3).decorate(), 4);
}

// Whatever the client shows, the server keeps to the rules.
TEST_F(Build, TheServerRefusesWhatIsTooEarly) {
  enterHub("ann");
  // Studio 1 exists already, 2 and 11 come too early, and 0 and -1 are no plots. After each
  // request the list must still hold one studio.
  for (const int no : {1, 2, 11, 0, -1}) {
    app.net.send<COMPANY_CREATE>([=](auto& request) {
      request.set_id(no);
      request.set_value(31);
    });
    play(0.3);
    EXPECT_EQ(server.player("ann").of<LogicMsg_pb::CompanyInfoList>().list_size(), 1) << no;
  }
  app.net.send<COMPANY_LV_UP>([](auto& request) { request.set_id(1); });
  play(0.3);
  EXPECT_FALSE(server.player("ann").studio(1).is_lv_up());  // needs level 4
}
