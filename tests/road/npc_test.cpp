// A visitor's order: what he wants is counted, and he is answered.
#include <algorithm>

#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/npc_mission_dialog.h"
#include "app/csv/tables/papa_mission_detail.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/guide.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/papa.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"
#include "app/module/npc/doors.h"
#include "app/module/npc/papa_doors.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/task.h"
#include "proto/calendar.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/list.h"

namespace {

using LogicMsg_pb::MissionInfo, LogicMsg_pb::MissionInfoList;

// The first visitor who wants a game, or one who wants something else.
MissionInfo orderOf(Player& me, bool game) {
  const auto& all = me.of<MissionInfoList>().list();
  const auto wants = [=](const MissionInfo& order) {
    // The type of mission is checked first, so the list of wanted things is read for visitors'
    // orders alone. The first thing wanted decides whether the order is for a game.
    return order.mission_type() == MissionManager::order && (csv::item(order.complete_list().list(0).type_id())->item_type == item_type::game) == game;
  };
  const auto found = std::ranges::find_if(all, wants);
  // Without a match the order comes back empty, with no wanted things in it, so callers that read
  // the first one rely on the player having such a visitor.
  return found == all.end() ? MissionInfo() : *found;
}

// Opens a visitor's order in its window and tells whether he is still waiting for an answer.
class Visitor : public Hub {
 protected:
  // The order is taken from the server's records and returned as a copy, so a test can alter it
  // and open it again without changing what the server holds.
  MissionInfo open(bool game) {
    enterHub("oldann");
    const auto order = orderOf(server.player("oldann"), game);
    doors::visitorsOrder("tourist_half", order);
    play(1);
    return order;
  }
  // Asks the client's own list by mission id, so it turns false once the answer has come back from
  // the server.
  bool waits(const MissionInfo& order) { return bool(global->mission.getMissionInfoById(order.mission_id())); }
};

}  // namespace

TEST_F(Visitor, IsOnHisWayWhereNobodyWaits) {
  enterHub("ann");
  ASSERT_FALSE(waitingVisitor());
  EXPECT_EQ(toastOf([this] { hub().main_city->scrollToBuild("panel_npc"); }), LANG("NPC_RES_TIME_DES"));
}

TEST_F(Visitor, IsWhereATaskAboutVisitorsLeads) {
  enterHub("oldann", false);
  play(30);  // until they sit
  const auto who = waitingVisitor();
  ASSERT_TRUE(who);
  // The map is moved to a corner first; otherwise he might be in the middle already and the scroll
  // would prove nothing.
  map().scrollToCenter({0, 0}, 0);
  hub().main_city->scrollToBuild("panel_npc");
  play(1);
  EXPECT_LT(stage::distance(who->parent()->toWorld(who->position()), stage::view().centre()), 20);
}

TEST_F(Visitor, IsFollowedWhileHeWalksIn) {
  auto& me = server.player("oldann");
  me.create(2);
  auto& orders = *me.of<MissionInfoList>().mutable_list();
  // Waiting visitors are removed before the hub is entered, so the one sent below is the one that
  // is found.
  orders.erase(std::remove_if(orders.begin(), orders.end(), [](const auto& one) { return one.mission_type() == MissionManager::order; }), orders.end());
  enterHub("oldann", false);
  ASSERT_FALSE(waitingVisitor());
  server.tell("visitor");
  play(1.5);
  const auto who = waitingVisitor();
  ASSERT_TRUE(who);
  // His place is noted before the scroll, so that the check below can tell he was walking while he
  // was followed.
  const auto from = who->position();
  hub().main_city->scrollToBuild("panel_npc");
  play(2.5);
  ASSERT_NE(who->position(), from);
  // The light was added last and so is the last child of the map. It has to stay within 30 of him
  // although he moves.
  const auto light = who->parent()->children().back();
  EXPECT_LT(stage::distance(light->position(), who->position()), 30);
  play(20);
  picture("seated");
  // Once he sits, the view must have come along to his seat and not stayed where he was first
  // seen.
  EXPECT_LT(stage::distance(who->worldCentre(), stage::view().centre()), 60);
}

TEST_F(Visitor, GetsWhatIsThereAndNothingElse) {
  const auto order = open(false);
  const auto& wanted = order.complete_list().list(0);
  picture("order");
  // Things are given just when there are too few, and the number held is read again after that,
  // right before the sale.
  if (global->item.getItemNum(wanted.type_id()) < wanted.num()) {
    server.tell("give " + std::to_string(wanted.type_id()) + " " + std::to_string(wanted.num()));
    play(0.2);
  }
  // Which row offers the thing depends on whether friends can give it.
  tap(shows("NPCBuy_Friend1") ? "NPCBuy_Friend1" : "NPCBuy_Index1");
  picture("order_ways");
  const auto held = global->item.getItemNum(wanted.type_id());
  tap("btn_sale");
  play(1.5);
  EXPECT_EQ(global->item.getItemNum(wanted.type_id()), held - wanted.num());
  EXPECT_FALSE(waits(order));
  EXPECT_FALSE(shows("npc_bg"));
}

TEST_F(Visitor, SpeaksOfWhatHeWants) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  for (int visit = 0; visit < 30; ++visit) {
    // The list is emptied for every visit, so entry 0 is the visitor who has just come.
    me.of<MissionInfoList>().clear_list();
    server.tell("visitor");
    const auto& order = me.see<MissionInfoList>().list(0);
    const bool of_games = csv::npc_mission_dialog(order.dialog_id())->sub_type == 1;
    // Dialogs of sub_type 1 speak of games. Visitors are drawn at random, hence thirty of them,
    // and the notice names the dialog that doesn't fit.
    EXPECT_EQ(of_games, csv::item(order.complete_list().list(0).type_id())->item_type == item_type::game) << csv::npc_mission_dialog(order.dialog_id())->notice;
  }
}

TEST_F(Visitor, IsSentAwayForNothingTenTimes) {
  const auto order = open(true);
  picture("order_game");
  tap("btn_sale");
  play(0.5);
  EXPECT_TRUE(waits(order)) << "without the game nothing is sold";
  tap("get_out");
  play(1.5);
  EXPECT_FALSE(waits(order));
  // Sending him away is counted, and this was the first time.
  EXPECT_EQ(global->player.flag_npc_mission_refuse_times(), 1);
}

TEST_F(Visitor, InAHurryTakesEverythingWithHim) {
  auto order = open(true);
  // The window is closed because the order is changed on this side and has to be opened anew to
  // show it.
  helper::logic::removeChildPop();
  play(1);
  constexpr int poster = 22016, in_a_hurry = 1;
  order.mutable_complete_list()->mutable_list(0)->set_type_id(poster);
  order.set_subtype(in_a_hurry);
  // He leaves 4 seconds from now. The waits up to the last look add up to 6.5, so his time runs
  // out while the shop's window is open above his own.
  order.set_expire_time(int32_t(global->comm.server_time) + 4);
  doors::visitorsOrder("tourist_half", order);
  play(1);
  tap("btn_sale");
  play(0.5);
  EXPECT_TRUE(shows("Shop_Enter"));
  play(5);
  EXPECT_FALSE(shows("Shop_Enter") || shows("npc_bg"));
}

// Friends give it, and anybody's studio leads there, if he is in and there is nothing else to do.
TEST_F(Visitor, DisturbsNobodyWhoIsAtWorkOrAway) {
  auto order = open(true);
  constexpr int poster = 22016;
  order.mutable_complete_list()->mutable_list(0)->set_type_id(poster);
  helper::logic::removeChildPop();
  auto& me = server.player("oldann");
  const auto staff = global->employee.getEmployeeList();
  // The first employee with status 2 is the busy one; the player must have at least one, as the
  // result is used at once.
  const auto busy = *std::ranges::find(staff, 2, [](const auto& who) { return who->status(); });
  const auto seated = global->company.studioEmployee(3);  // who have nothing to do
  me.employee(seated[0]->id()).set_is_in_travel(1);
  me.employee(seated[1]->id()).set_is_in_stall(true);
  // The changes are made in the server's records, so they have to be pushed before the client's
  // list can show them.
  for (int i = 0; i < 2; ++i) me.push<EMPLOYEE_CHANGE_NOTIFY>(me.employee(seated[size_t(i)]->id()));
  play(1);
  doors::visitorsOrder("tourist_half", order);
  play(1);
  tap("NPCBuy_Friend1");
  const auto list = node<stage::List>("pop_bg/list");
  // Finds the row that names this employee in this state, taps it and returns the toast.
  const auto told = [&](int kind, int state) {
    const auto wanted = plain(LANG("NPC_EMPL_STATE", state, {{"name", csv::employee(kind)->name}}));
    for (size_t i = 0; i < list->items().size(); ++i) {
      const auto& row = list->items()[i];
      // Colours and other marks are stripped from both sides, so the words alone have to agree.
      if (plain(richOf(*row->child<stage::Label>("name"))) != wanted) continue;
      // A row further down is outside the visible part, and a tap on it would miss until it is
      // scrolled into view.
      list->showItem(i);
      play(0.5);
      return toastOf([&] { tapAt(row->worldCentre()); });
    }
    // A missing row gives a sentence that no toast equals, so the failure says who wasn't found.
    return "there is no " + wanted;
  };
  EXPECT_EQ(told(busy->employee_id(), 1), LANG("NPC_STAFF_BUSY"));
  EXPECT_EQ(told(seated[0]->employee_id(), 0), LANG("HACK_CAN_NOT_CHOUSE"));
  EXPECT_EQ(told(seated[1]->employee_id(), 0), LANG("NPC_STAFF_BOOTH"));
  EXPECT_TRUE(shows("npc_bg"));
}

// The window makes way: there is nothing to be done in it before the studio has grown.
TEST_F(Visitor, WantsMoreThanAStudioCanMakeYet) {
  auto order = open(true);
  constexpr int casual = 15, from = 8;  // a type, and the level at which the first studio with free hands makes it
  const auto game = std::ranges::find_if(csv::game, [](const auto& one) { return one.scope == 1 && one.type == casual; });
  // The item wanted is the first of those listed for that type of game.
  order.mutable_complete_list()->mutable_list(0)->set_type_id(csv::numbers(game->text_item_ids)[0]);
  helper::logic::removeChildPop();
  auto& me = server.player("oldann");
  for (const auto& seat : global->company.studioEmployee(3)) {  // a wish of their own keeps nobody from it
    me.employee(seat->id()).set_event_id(1);
    me.push<EMPLOYEE_CHANGE_NOTIFY>(me.employee(seat->id()));
  }
  play(1);
  doors::visitorsOrder("tourist_half", order);
  play(1);
  tap("NPCBuy_Index1");
  // The toast names level 8, and the row closes the window by itself.
  EXPECT_EQ(plain(toastOf([this] { tap("NPCTaskRow1"); })), plain(LANG("NPC_STAFF_LEVEL", {{"num", from}})));
  play(1);
  EXPECT_FALSE(shows("npc_bg"));
}

// Somebody wants one of the games that the company has.
OPENED_WITH(doors::handIn.path, [](Player& me) {
  MissionInfo order;
  // A score above 0 marks a finished game among the items. A player without one gets an order for
  // item 0.
  const auto game = std::ranges::find_if(me.items().list(), [](const auto& item) { return item.score() > 0; });
  auto& wanted = *order.mutable_complete_list()->add_list();
  wanted.set_type_id(game == me.items().list().end() ? 0 : game->item_id());
  wanted.set_num(1);
  return Args{order};
});
OPENED_WITH(doors::salary.path, [](Player&) {
  LogicMsg_pb::SalaryPayNofity paid;
  paid.set_salary(1390);
  paid.set_days(1);
  return Args{paid};
});

TEST_F(Hub, TheChairmanWritesAgainOnceHisRewardHasBeenSeen) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  auto& story = me.of<LogicMsg_pb::PapaMissionInfoList>();
  const int first = story.list(0).id();
  // Status 2 makes the reward ready to be taken; the push brings it to the client before the
  // letter is opened.
  story.mutable_list(0)->set_status(2);
  me.push<PAPA_MISSION_CHANGE_NOTIFY>(story);
  play(0.2);
  doors::papaMission();
  play(1);
  tap("btn_get_big");
  play(1);
  EXPECT_TRUE(shows("btn_get_big")) << "the letter hides what he has given";
  play(3);
  EXPECT_TRUE(shows("NpcDialog"));
  // The next step of the story follows the one just rewarded, with an id one higher.
  EXPECT_EQ(global->papa.getPapaMission()->id(), first + 1);
  // The first tap on the dialog doesn't open the letter yet: it brings the sign to go on, and the
  // second tap opens it.
  tapAt(stage::view().centre());
  play(5);
  EXPECT_FALSE(shows("letter"));
  EXPECT_GT(node("papa_bg/next")->opacity(), 0) << "nothing tells him to go on";
  tapAt(stage::view().centre());
  EXPECT_TRUE(shows("letter"));
}

// What is sold or paid meanwhile counts at once, and the list stays where he has read to.
TEST_F(Hub, WhatTheChairmanWantsKeepsCountOfTheCoins) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  auto& step = *me.of<LogicMsg_pb::PapaMissionInfoList>().mutable_list(0);
  // The first kind of task that counts money is written over the first task of the step, with the
  // number that the table asks for.
  const auto kind = std::ranges::find(csv::papa_mission_detail, "money", &csv::PapaMissionDetail::co_type);
  auto& wanted = *step.mutable_subs(0);
  wanted.set_id(int32_t(kind->id));
  wanted.set_status(MissionManager::under_way);
  wanted.mutable_complete_list()->mutable_list(0)->set_num(int32_t(kind->co_num));
  server.act([&] {
    me.info().set_money(4321);
    me.push<PAPA_MISSION_CHANGE_NOTIFY>(me.see<LogicMsg_pb::PapaMissionInfoList>());
  });
  doors::papaMission();
  play(1);
  const std::string row = "sub_" + std::to_string(kind->id) + "/des";
  EXPECT_NE(read(row).find("4,321"), std::string::npos) << read(row);
  // The list is scrolled to its end, so that a jump back to the top would be noticed.
  node<stage::List>("list_mission")->jumpTo(100);
  server.act([&] {
    me.give(1, 1000);
    me.settle(nullptr);
  });
  play(0.5);
  // The 1000 given are added to 4321, and the open row must read 5,321 without being opened again.
  EXPECT_NE(read(row).find("5,321"), std::string::npos) << read(row);
  EXPECT_GT(node<stage::List>("list_mission")->percent(), 90);
}

TEST_F(Visitor, ComesAtOnceForPoints) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  auto& orders = *me.of<MissionInfoList>().mutable_list();
  const auto visitors = [&] { return std::ranges::count(orders, int(MissionManager::order), &MissionInfo::mission_type); };
  // One visitor is taken away to make room for another; there has to be one, since the result of
  // the search is erased unchecked.
  orders.erase(std::ranges::find(orders, int(MissionManager::order), &MissionInfo::mission_type));
  const auto before = visitors();
  const int points = global->player.point();
  ASSERT_TRUE(doors::newVisitor());
  play(2);
  picture("next_visitor");
  // The price is read before the tap, as the button goes with the window.
  const std::string price = read("btn_ref/fee");
  tap("btn_ref");
  picture("new_order");
  EXPECT_TRUE(shows("lg_bg"));
  EXPECT_EQ(visitors(), before + 1);
  // What was really paid is compared with what the button said, including the mark for points in
  // front of the number.
  EXPECT_EQ("<*2>" + std::to_string(points - global->player.point()), price);
  play(1);
  EXPECT_FALSE(shows("lg_bg"));
  EXPECT_FALSE(shows("panle_bg"));
}
