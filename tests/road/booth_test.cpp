// Somebody at a booth in the street, and home again.
#include "app/net/commands/booth.h"

#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/player.h"
#include "app/global/stall.h"
#include "app/helper/go_to.h"
#include "app/module/booth/doors.h"
#include "road/hub.h"
#include "road/window_arguments.h"

namespace {

// The window gets the first record of the player's own stall list, so that list must hold at least
// one entry when it opens.
OPENED_WITH(doors::booth.path, [](Player& me) { return Args{me.of<LogicMsg_pb::StallInfoList>().list(0)}; });
OPENED_WITH(doors::boothRecord.path, [](Player&) { return Args{1}; });

class Booth : public Hub {
 protected:
  LogicMsg_pb::StallInfoList& stalls() { return server.player("oldann").of<LogicMsg_pb::StallInfoList>(); }
};

}  // namespace

TEST_F(Booth, WhoLendsTheCompanyMoneySaysHowMuch) {
  enterHub("oldann");
  // The amount is shown grouped by thousands, so 7500 is looked for as 7,500. Told again without
  // an amount, the same command leads to the other button text.
  server.tell("stall 7500");
  play(1);
  picture("booth");
  EXPECT_NE(read("img_bg/txt").find("7,500"), std::string::npos) << read("img_bg/txt");
  EXPECT_EQ(read("img_bg/btn"), LANG("BOOTH_AGREE"));
  server.tell("stall");
  play(1);
  EXPECT_EQ(read("img_bg/btn"), LANG("BOOTH_AGREE_1"));
}

TEST_F(Booth, PaidBackHeComesHomeAndTheOtherOneStays) {
  enterHub("oldann");
  ASSERT_EQ(stalls().list_size(), 2);  // both at the first booth
  // Written straight into the server's record, so the client learns of the sum only after
  // STALL_LIST has been sent.
  stalls().mutable_list(0)->set_recall_money(7500);
  app.net.send<STALL_LIST>();
  play(0.2);
  // Kept as a value, because the list may have lost this record by the time the employee is looked
  // up after the payment.
  const int64_t first = stalls().list(0).id_employee();
  server.tell("push STALL_CHANGE_NOTIFY pos: 2 money: 70");
  doors::boothRecord(1);
  play(1);
  picture("booth_record");
  const auto money = global->player.money();
  tap("img_bg/btn");
  play(1);
  EXPECT_EQ(global->player.money(), money - 7500);
  EXPECT_FALSE(global->employee.getEmployee(first)->is_in_stall());
  EXPECT_FALSE(shows("btn_left") || shows("btn_right"));
  EXPECT_TRUE(shows("booth_anim"));
  tap("img_bg/btn");
  play(1);
  EXPECT_EQ(stalls().list_size(), 0);
  EXPECT_FALSE(shows("panel_staff") || shows("booth_anim"));
}

TEST_F(Booth, IsTappedWhereverOneSeesIt) {
  enterHub("oldann");
  const stage::Point at = hub().main_city->scroll_child->booth(1);
  map().scrollToCenter(at, 0);
  play(0.5);
  for (const stage::Point part : {stage::Point{0, 40}, {0, 140}, {100, 40}}) {
    tapAt(map().map().toWorld(at + part));
    play(1);
    EXPECT_TRUE(shows("panel_staff")) << part.x << "," << part.y;
    // Closed before the next point is tried; a panel left open would make shows() true without the
    // tap having hit the booth.
    helper::logic::removeChildPop();
    play(1);
  }
}
