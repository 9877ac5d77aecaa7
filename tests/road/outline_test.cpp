// Somebody is sent on a journey and comes home with presents.
#include "app/net/commands/outline.h"

#include "app/component/staff_picker.h"
#include "app/global/doors.h"
#include "app/global/item.h"
#include "app/module/outline/doors.h"
#include "app/system/popup_layer.h"
#include "app/system/top_window.h"
#include "proto/outline.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "server/staff.h"
#include "stage/list.h"

namespace {

// Sends staff on journeys, brings them home and counts what reaches the bag. The tests tap through
// the windows, but they also reach into the server's data by trip(), so that presents drawn by lot
// can be replaced with known ones before they are collected. Orders such as "give" and "home"
// spare the tests the earning and the waiting. Item counts are read before and after a step, and
// the difference is checked.
constexpr int voucher = 22201, sweets = 22301;

Staff anybody(Player& me) { return {me.employees().list(0)}; }
OPENED_WITH(doors::outlineDetail.path, [](Player& me) { return Args{1, anybody(me)}; });
OPENED_WITH(doors::rewards.path, [](Player& me) {
  ConfigMsg_pb::MissionRewardList gifts;
  for (int i = 0; i < 30; ++i) {  // more than fit: the rest is made later
    // Six kinds take turns while the number grows: the gift at i = 7 is 22302, eight times.
    auto& gift = *gifts.add_list();
    gift.set_type_id(22301 + i % 6);
    gift.set_num(i + 1);
  }
  return Args{gifts, LANG("OUT_COMM_DES1"), LANG("OUT_COMM_DES2")};
});

class Outline : public Hub {
 protected:
  // Places count from 1 and the list from 0, so trip(1) is entry 0. What is changed through the
  // reference is changed at the server itself, without word to the app.
  LogicMsg_pb::TravelInfo& trip(int place) { return *server.player("oldann").of<LogicMsg_pb::TravelInfoList>().mutable_list(place - 1); }
  int asked(int cmd) {
    return int(std::ranges::count(server.heard, cmd, [](const auto& request) { return request.cmd; }));
  }
};

}  // namespace

TEST_F(Outline, SomebodyGoesAndComesHomeWithPresents) {
  enterHub("oldann");
  server.tell("give 22201 20");
  doors::outline();
  play(2);
  // Nobody has come home yet, so the app itself says no and sends no request.
  EXPECT_EQ(toastOf([this] { tap("btn_all"); }), LANG("OUTLINE_NOT_MAN"));
  EXPECT_EQ(asked(TRAVEL_COLLECT_ALL), 0);
  tap("trip_1/free/btn_add");
  play(2);
  const auto& staff = server.player("oldann").employees().list();
  // The result is used unchecked, so at least one of the staff has to be idle.
  const auto free = std::ranges::find_if(staff, [](const auto& who) { return !isBusy(who); });
  const auto cards = node<stage::List>("list_all");
  const std::string card = "caed_panel" + std::to_string(free->employee_id());
  // The card may lie outside the visible part of the list, where a tap wouldn't reach it, so it is
  // scrolled into view first.
  for (size_t i = 0; i < cards->items().size(); ++i)
    if (cards->items()[i]->seek(card)) cards->showItem(i);
  play(0.2);
  tap(card);
  tap("btn_gz");
  play(1.5);
  const auto held = global->item.getItemNum(voucher);
  tap("star_3");
  tap("time_2");
  picture("travel_bags");
  tap("btn_start");
  play(2.5);
  // The chosen bags cost 20 vouchers, just as many as were given at the start.
  EXPECT_EQ(global->item.getItemNum(voucher), held - 20);
  ASSERT_TRUE(trip(1).is_start());
  // The time chosen with time_2 is eight hours, 28,800 seconds.
  EXPECT_EQ(trip(1).end_time() - trip(1).begin_time(), 8 * 3600);
  picture("travel_away");
  EXPECT_TRUE(shows("trip_1/away"));
  server.tell("home");
  play(0.5);
  picture("travel_home");
  auto& gifts = *trip(1).mutable_rewards()->mutable_list();
  ASSERT_GT(gifts.size(), 0);
  gifts.Clear();  // they are drawn by lot, and not all of them go into the bag
  gifts.Add()->set_type_id(sweets);
  gifts.begin()->set_num(3);
  const auto before = global->item.getItemNum(sweets);
  tap("trip_1/back");
  play(1);
  picture("travel_presents");
  EXPECT_EQ(global->item.getItemNum(sweets), before + 3);
  tap("btn_ok");
  play(1);
  EXPECT_TRUE(node("trip_1")->child("free")->visible());
}

TEST_F(Outline, PresentsOfSeveralAreAddedUp) {
  enterHub("oldann");
  doors::outline();
  play(2);
  // Both journeys are written straight into the server's data, with no windows and no vouchers.
  // Entries 1 and 2 of the staff make them two different people.
  for (const int place : {1, 2}) {
    trip(place).mutable_id_employees()->add_array(server.player("oldann").employees().list(place).id());
    trip(place).set_is_start(1);
  }
  server.tell("home");
  play(0.5);
  for (const int place : {1, 2}) {
    auto& gifts = *trip(place).mutable_rewards()->mutable_list();
    gifts.Clear();
    gifts.Add()->set_type_id(sweets);
    // One sweet from the first journey and two from the second make the 3 that are expected.
    gifts.begin()->set_num(place);
  }
  const auto before = global->item.getItemNum(sweets);
  tap("btn_all");
  play(1);
  EXPECT_EQ(global->item.getItemNum(sweets), before + 3);
  // The same kind from two journeys must appear as one row, not as two.
  EXPECT_EQ(dynamic_cast<stage::List&>(*topWindow()->seek("list")).items().size(), 1u);
}

TEST_F(Outline, WhoeverLacksVouchersComesBackToTheSameBags) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  // The vouchers are taken away at the server, and the app has to hear of it before the window
  // opens. Otherwise it would still count the old ones.
  me.take(voucher, me.has(voucher));
  me.tellChanges();
  me.settle(nullptr);
  play(0.2);
  doors::outlineDetail(1, anybody(me));
  play(1);
  tap("btn_start");
  play(1);
  // The lack is noticed before anything is sent: the shop opens, and no journey has been asked
  // for.
  ASSERT_TRUE(shows("Shop_Enter"));
  EXPECT_EQ(asked(TRAVEL_START), 0);
  tap("btn_close");
  play(1);
  EXPECT_TRUE(shows("btn_start"));
}
