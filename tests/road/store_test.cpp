// What lies in the bag, and what can be done with it.
#include "app/net/commands/store.h"

#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/net/commands/staff.h"
#include "road/hub.h"
#include "stage/list.h"

namespace {

class Store : public Hub {
 protected:
  // The ASSERT at the end leaves only this function, so a test goes on even when the bag did not
  // open.
  void openBag() {
    enterHub("oldann");
    tap("img_more");
    play(0.3);
    tap("panel_more_btn/img_store");
    play(3);
    ASSERT_TRUE(shows("_storelayout_"));
  }
};

}  // namespace

TEST_F(Store, APackGivesWhatIsInIt) {
  openBag();
  picture("bag");
  tap("tab_2");
  play(2);
  picture("bag_games");
  tap("tab_3");
  play(2);
  // Taken before the pack is used, because the checks at the end compare differences: one more
  // ticket and 5000 more money.
  const auto tickets = global->item.getItemNum(22024), money = int64_t(global->player.money());
  tap("item_60001");
  play(0.3);
  picture("bag_tip");
  stage::fit(640, 960);
  play(0.3);
  picture("bag_turned");
  tap("tab_1");
  play(2);
  picture("bag_turned_all");
  tap("tab_3");
  play(2);
  stage::fit(960, 640);
  play(0.3);
  tap("item_60001");
  play(0.3);
  // Refuses one ITEM_USE, so the first use must announce neither coins nor a level. The second one
  // goes through and uses up the pack.
  server.tell("refuse ITEM_USE 1 no");
  tap("btn_use");
  play(0.3);
  EXPECT_FALSE(global->pop.holds(&Held::coins) || global->pop.holds(&Held::level));
  tap("item_60001");
  tap("btn_use");
  play(1);
  picture("bag_rewards");
  EXPECT_EQ(global->item.getItemNum(60001), 0);
  EXPECT_EQ(global->item.getItemNum(22024), tickets + 1);
  EXPECT_EQ(global->player.money(), money + 5000);
}

TEST_F(Store, EnoughPiecesMakeAnEmployee) {
  constexpr int pieces = 50010;
  openBag();
  const auto staff = csv::employee(pieces);
  // One piece short of need_piece, so the button must be dead. The single piece given later
  // reaches the number exactly, and using them leaves 0.
  server.tell("give 50010 " + std::to_string(staff->need_piece - 1));
  tap("btn_close");
  play(1);
  // The panel that openBag() unfolded is still open, so img_more is not tapped again.
  tap("panel_more_btn/img_store");
  play(3);
  tap("item_50010");
  play(0.3);
  picture("bag_pieces");
  EXPECT_FALSE(node("btn_use")->touchable());
  server.tell("give 50010 1");
  play(0.2);
  tap("item_50010");
  play(0.3);
  tap("btn_use");
  play(1);
  EXPECT_TRUE(global->employee.getEmployeeBy32ID(int(staff->employee_id)));
  EXPECT_EQ(global->item.getItemNum(pieces), 0);
}
