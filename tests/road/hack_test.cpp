// Hackers go out, come home, and stand guard.
#include "app/net/commands/hack.h"

#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/player.h"
#include "app/module/hack/doors.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "server/ranking.h"
#include "stage/list.h"

using namespace LogicMsg_pb;

namespace {

constexpr int hoodie = 191;

// Plays the company "oldann" from both ends: windows are worked by taps, while money, fans and
// staff are read from the server's own player, so an expectation on them tests what the server
// decided and not what the screen claims.
class Hack : public Hub {
 protected:
  Player& me() { return server.player("oldann"); }
  // Looks him up anew at each call and doesn't check that he was found, so he must have been hired
  // first, as enterWithHacker does.
  EmployeeInfo& hacker() { return *std::ranges::find(*me().employees().mutable_list(), hoodie, &EmployeeInfo::employee_id); }
  void dismissHackers() {
    auto& staff = *me().employees().mutable_list();
    staff.erase(std::remove_if(staff.begin(), staff.end(), [](const auto& one) { return EmployeeManager::isHacker(one.employee_id()); }), staff.end());
  }
  // The server's data is changed before the hub is entered. Other hackers are dismissed first,
  // which leaves the hoodie as the one to pick, and his level is fixed at 10.
  void enterWithHacker() {
    server.player("oldann").create(1);
    dismissHackers();
    me().hire(hoodie);
    hacker().set_level(10);
    *me().of<HackInfoList>().mutable_list(0) = {};  // whoever was at it has gone
    // Clearing the entry has wiped its type too, and the first place needs its 1 back.
    me().of<HackInfoList>().mutable_list(0)->set_type(1);
    enterHub("oldann");
  }
  // Expects that a place has just been tapped. The pauses let the list of staff open, and close
  // again after the choice.
  void pickHacker() {
    play(1.5);
    tap("caed_panel" + std::to_string(hoodie));
    tap("btn_gz");
    play(1.5);
  }
  Player& robot() { return *server.robots()[1]; }
};

OPENED_WITH(doors::hacker.path, [](Player&) { return Args{HackPlan{.account_id = Server::one().robots()[0]->id()}}; });

}  // namespace

// From a rival's row to his coins, and to his revenge.
TEST_F(Hack, ARivalPaysAndHitsBack) {
  enterWithHacker();
  tap("img_rank");
  play(3);
  node<stage::List>("list_rank")->jumpTo(0);  // it has come to the player's own place
  tap("place_2");
  picture("bubble");
  // The second tap on the same row closes the bubble and the third opens it again.
  tap("place_2");
  EXPECT_FALSE(shows("img_click"));
  tap("place_2");
  ASSERT_TRUE(shows("img_click"));
  tap("img_click/btn");
  play(1.5);
  picture("places");
  tap("slot_1");
  pickHacker();
  picture("preview");
  // Taken after the pick and before the start, so the difference of 1000 is the price of starting.
  const auto money = me().info().money();
  tap("slot_1/btn");
  play(1);
  picture("attack");
  EXPECT_EQ(me().info().money(), money - 1000);
  EXPECT_EQ(hacker().is_in_hack(), 1);
  EXPECT_EQ(read("slot_1/img_1/txt_des"), LANG("HACK_ATTACKING"));
  EXPECT_FALSE(node("slot_1/btn")->visible());

  // Ends the attack. He is free again, and the coins exceed what was there before the 1000 were
  // paid, so the loot more than covers the price.
  server.tell("hacked");
  play(1);
  EXPECT_EQ(hacker().is_in_hack(), 0);
  EXPECT_GT(me().info().money(), money);
  EXPECT_NE(toast().find("带回了"), std::string::npos) << "nobody says where the coins come from";
  tap("btn_change_2");
  play(1);
  picture("log");
  tap("btn_change_1");
  play(1);
  picture("protected");
  EXPECT_EQ(read("slot_1/img_1/txt_des"), LANG("HACK_ATTACHEND"));

  const auto rival = me().of<HackRecordList>().list().rbegin()->vs_id();
  // Time passes in ten jumps with half a second played after each, and the revenge may come in
  // whichever of them it likes.
  for (int i = 0; i < 10; ++i) {
    server.tell("jump 100");
    play(0.5);
  }
  const auto& hacks = me().of<HackInfoList>().list();
  EXPECT_TRUE(std::ranges::count(hacks, rival, &HackInfo::from_id));
}

// The picture of the time follows from his level and all that he can do.
TEST_F(Hack, ThePreviewTellsTheTime) {
  enterHub("oldann");
  // A made-up employee goes straight into the window's arguments, so nobody has to be picked. He
  // borrows a real id, but his level and his six attributes are set here, which keeps the expected
  // time independent of the company's staff.
  EmployeeInfo who;
  who.set_id(me().employees().list(0).id());
  who.set_employee_id(me().employees().list(0).employee_id());
  who.set_level(10);
  auto& can = *who.mutable_final_attrs();
  for (auto set :
       {&Attributes::set_attr1, &Attributes::set_attr2, &Attributes::set_attr3, &Attributes::set_attr4, &Attributes::set_attr5, &Attributes::set_attr6})
    (can.*set)(100);
  doors::hacker({.account_id = robot().id(), .attack_type = 2, .staff_list = {who}});
  play(1.5);
  EXPECT_EQ(read("slot_2/time_bg/time"), "<w>55:00");
  EXPECT_FALSE(node("slot_1/btn")->visible());
}

TEST_F(Hack, AGuardStopsThree) {
  enterWithHacker();
  doors::defend({});
  play(1.5);
  tap("slot_2");
  pickHacker();
  picture("guard_preview");
  tap("slot_2/btn");
  play(1);
  picture("guard");
  EXPECT_EQ(hacker().is_in_hack(), 2);
  EXPECT_EQ(read("slot_2/img_times/txt"), LANG("HACK_DEFEND_TIMES", {{"now", 3}}));
  // Old records go, so that the log opened below holds just the attacks made here.
  me().of<HackRecordList>().Clear();
  const auto fans = me().info().fans();
  // Three attacks are repelled without the loss of a fan. The label reads 2 after the first and 1
  // after the second; after the third the guard has gone home and there is no label to read, hence
  // the condition.
  for (int left = 2; left >= 0; --left) {
    server.tell("hack 2");
    server.tell("hacked");
    play(1.5);
    EXPECT_EQ(me().info().fans(), fans);
    if (left) {
      EXPECT_EQ(read("slot_2/img_times/txt"), LANG("HACK_DEFEND_TIMES", {{"now", left}}));
    }
  }
  EXPECT_EQ(hacker().is_in_hack(), 0);
  EXPECT_TRUE(shows("txt_add"));
  // The fourth attack is the same as the three before, but the place is empty now and fans are
  // lost.
  server.tell("hack 2");
  server.tell("hacked");
  play(1);
  EXPECT_LT(me().info().fans(), fans);

  tap("btn_change_2");
  play(1);
  picture("received");
  tap("img_attack");
  play(1.5);
  EXPECT_EQ(read("img_bg/title"), LANG("HACK_TITLE_1"));
}

TEST_F(Hack, WithoutAHackerThePromptLeadsThereAndBack) {
  server.player("oldann").create(1);
  dismissHackers();
  enterHub("oldann");
  doors::defend({});
  play(1.5);
  tap("slot_1");
  play(1.5);
  picture("prompt");
  EXPECT_EQ(read("img_bg/title"), LANG("HACK_GET_HACKER"));
  // The first button goes back to the places, the second leaves for another scene, which takes
  // longer to load.
  tap("btn1");
  play(1.5);
  EXPECT_TRUE(shows("slot_1"));
  tap("slot_1");
  play(1.5);
  tap("btn2");
  play(5);
  EXPECT_EQ(app.getCurSceneName(), "ZoneScene");
}

TEST_F(Hack, WhoeverPicksNobodyAttacksNobody) {
  enterWithHacker();
  doors::hacker({.account_id = robot().id()});
  play(1.5);
  tap("slot_3");
  pickHacker();
  // Shows that the start was on offer before, otherwise the hidden buttons at the end would prove
  // nothing.
  ASSERT_TRUE(node("slot_3/btn")->visible());
  // Opening the list for another place and closing it without a choice also drops the earlier
  // choice for the third place.
  tap("slot_2");
  play(1.5);
  tap("btn_close");
  play(1.5);
  for (const char* start : {"slot_3/btn", "slot_2/btn"}) EXPECT_FALSE(node(start)->visible()) << start;
}

TEST_F(Hack, AnAttackWhoseAnswerWasLostIsSeenOnItsTargetsPlace) {
  enterWithHacker();
  doors::hacker({.account_id = robot().id()});
  play(1.5);
  tap("slot_1");
  pickHacker();
  server.tell("cut 5");
  tap("slot_1/btn");
  play(4);
  EXPECT_TRUE(shows("slot_1/img_1"));
  EXPECT_FALSE(shows("slot_1/btn")) << "it is offered again";
}

// What the server refuses costs nothing.
TEST_F(Hack, OnlyFreeHackersGetInAndOnlyOnce) {
  enterWithHacker();
  // Sends the request past the window, which wouldn't offer most of these attacks, and tells by
  // the money whether the server accepted it.
  const auto attack = [&](int64_t target, int type, int64_t who) {
    const auto money = me().info().money();
    app.net.send<HACK_ATK>([&](auto& request) {
      request.set_target_id(target);
      request.set_type(type);
      request.set_id_employee(who);
    });
    play(0.5);
    return me().info().money() != money;
  };
  const int64_t who = hacker().id(), target = robot().id();
  // The refusals come while the hacker is still free, so each has its own reason: a fourth place,
  // his own company, an unknown target, an employee who is no hacker. After the one success he is
  // busy, and even the free second place is refused.
  EXPECT_FALSE(attack(target, 4, who));
  EXPECT_FALSE(attack(me().id(), 1, who));
  EXPECT_FALSE(attack(12345, 1, who));
  EXPECT_FALSE(attack(target, 1, me().employees().list(0).id()));
  EXPECT_TRUE(attack(target, 1, who));
  EXPECT_FALSE(attack(target, 2, who));

  // Entry 1 of the list is the second place. Somebody else's attack shows there as a text, while
  // his own in the first place shows his hacker.
  robot().of<HackInfoList>().mutable_list(1)->set_from_id(server.robots()[2]->id());  // another client's
  doors::hacker({.account_id = target});
  play(1.5);
  EXPECT_EQ(read("slot_2/txt_attack"), LANG("HACK_IS_ATTACK"));
  EXPECT_TRUE(shows("slot_1") && node("slot_1")->seek("item_staff"));
}

TEST_F(Hack, TheTopBarTellsHowLongAnAttackIsFelt) {
  for (const bool lying : {true, false}) {
    enterHub("ann", lying);
    for (const char* attack : {"hack 1", "hack 2", "hack 3"}) server.tell(attack);
    play(2.5);
    const auto plates = node("img_level/panel_point")->children();
    EXPECT_EQ(plates.size(), 3u);
    for (const auto& plate : plates) {
      // The beginning "9m5" fits anything from 9m50 to 9m59, so the seconds played since the
      // attacks don't matter.
      EXPECT_NE(plain(plate->child<stage::Label>("rich")->text()).find("9m5"), std::string::npos);
      EXPECT_EQ(hindrance(*plate, plate->worldCentre()), "");
    }

    // Copies the coordinates, so the earlier ones can still be compared after the screen has been
    // laid out anew.
    const auto places = [this] {
      std::vector<std::pair<float, float>> all;
      for (const auto& plate : node("img_level/panel_point")->children()) all.emplace_back(plate->position().x, plate->position().y);
      return all;
    };
    const auto before = places();
    // Turns to the shape opposite to the one that the hub was entered with.
    lying ? stage::fit(640, 960) : stage::fit(960, 640);
    play(0.5);
    EXPECT_EQ(places(), before) << "the screen has turned";
  }
}
