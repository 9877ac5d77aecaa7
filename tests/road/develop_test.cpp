// From an idea to the critics: a studio makes its first games.
#include "app/global/develop.h"

#include "app/comm/staff_status.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/new_hint.h"
#include "app/global/company.h"
#include "app/global/dev_match.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"
#include "app/module/studio/making.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "app/system/profile.h"
#include "proto/console.pb.h"
#include "proto/develop.pb.h"
#include "proto/guide.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/bars.h"
#include "stage/list.h"

using namespace LogicMsg_pb;

namespace {

// Walks the way of a game from its subject to its review and disturbs it at each stage with lost
// links, late answers, refusals and quick fingers. The helpers build on each other: tapStudio
// opens a studio's menu, toSetup the subjects, toPlan the priced plan, toTeam the sharing out of
// talent and toBoast the bet. A test begins where one of them ends. It compares the windows with
// the server's record and with the order of the requests heard. News is pushed to the client with
// push and settle, after the record has been changed.
class Develop : public Hub {
 protected:
  void tapStudio(int no) {
    const auto& town = *hub().main_city->scroll_child;
    // The tap is aimed 230 below the plot's own position, on the studio's floor. The map is
    // scrolled there first, and the place on the screen is worked out after that, as it changes
    // with the scrolling.
    const stage::Point floor = hub().main_city->scroll_child->plot(no).position() + stage::Point{0, -230};
    map().scrollToCenter(floor, 0);
    play(0.1);
    tapAt(town.toWorld(floor));
    play(0.7);
  }
  void toSetup(int studio = 1) {
    tapStudio(studio);
    ASSERT_TRUE(shows("StudioWork"));
    tap("btn_develop");
    play(1.5);
    ASSERT_TRUE(shows("StudioType"));
  }
  void toPlan(int studio = 1) {
    toSetup(studio);
    tap("StudioSubjectItem_1");
    play(1.5);
    tap("StudioTypeItem_2");
    play(2);
  }
  void toTeam(const std::string& name = "", int studio = 1) {
    toPlan(studio);
    // Without a name the suggestion in the box stays and is used for the game.
    if (!name.empty()) type("StudioSetNameEditBox", name);
    tap("StudioGoFenPeiBtn");
    play(1);
  }
  void toBoast() {
    // Item 7 is what is staked in a bet, and "dare" makes somebody boast. Both must have arrived
    // before the game is started, because that is when he speaks up.
    server.tell("give 7 100");
    server.tell("dare");
    play(0.2);
    toTeam();
    tap("StudioBeginYanFa");
    play(2);
    ASSERT_TRUE(shows("StudioWorkChallenge"));
  }
  int bugs() {  // on the floors of all studios
    return int(std::ranges::count_if(hub().main_city->scroll_child->children(), [](const auto& child) { return child->name() == "bug_animate"; }));
  }
  int counted(const std::string& what) { return std::stoi(read("progress/img_progress/deail_bg/" + what)); }
  // A reference to the first game in the server's list, which must not be empty. Copy a value from
  // it before a step that takes the game out of the list.
  const DevelopInfo& made(const std::string& who) { return server.player(who).of<DevelopInfoList>().list(0); }
  // Keeps the order and the repetitions, so a test can compare a whole sequence or count how often
  // something was asked.
  std::vector<int> heard(std::initializer_list<int> wanted) {
    std::vector<int> all;
    for (const auto& request : server.heard)
      if (std::ranges::count(wanted, request.cmd)) all.push_back(request.cmd);
    return all;
  }
};

}  // namespace

TEST_F(Develop, StandingAStudioStaysInSightBesideItsMenu) {
  enterHub("topann", false);
  auto& town = *hub().main_city;
  const stage::Rect screen{0, 60, 640, 840};
  for (int no = 1; no <= Town::plots; ++no) {
    // Worked out anew at each call, since opening the menu may move the map. The floor of the
    // studio must end up on the screen and not behind the menu.
    const auto middle = [&] { return town.scroll_child->plot(no).toWorld({0, -230}); };
    town.scrollToCenter(no);
    play(0.5);
    ASSERT_TRUE(doors::studioWork(no));
    play(1);
    picture("studio_" + std::to_string(no));
    EXPECT_TRUE(screen.holds(middle())) << no;
    EXPECT_FALSE(node("img_studio")->worldBox().holds(middle())) << no;
    tapAt({320, 940});
    play(1);
  }
}

TEST_F(Develop, MakesAGameFromItsSubjectToItsReview) {
  enterHub("ann");
  picture("1_map");
  toSetup();
  picture("2_subjects");
  tap("StudioSubjectItem_1");
  play(1.5);
  picture("3_types");
  tap("StudioTypeItem_2");
  play(2);
  picture("4_quote");
  EXPECT_FALSE(read("StudioSetNameEditBox").empty());
  type("StudioSetNameEditBox", "Cake Guards");
  server.heard.clear();
  tap("StudioGoFenPeiBtn");
  play(1.2);
  ASSERT_TRUE(shows("StudioDistribution"));
  picture("5_team");
  const int64_t money = global->player.money();
  tap("StudioBeginYanFa");
  play(1.5);
  // The order is part of the check: the price is asked first, then whether somebody boasts, then
  // the person in charge is set, and the game starts last.
  EXPECT_EQ(heard({DEVELOP_COST, DEVELOP_CHALLENGE_CHECK, COMPANY_SET_IN_CHARGE, DEVELOP_START}),
            (std::vector<int>{DEVELOP_COST, DEVELOP_CHALLENGE_CHECK, COMPANY_SET_IN_CHARGE, DEVELOP_START}));
  EXPECT_FALSE(shows("StudioDistribution") || shows("StudioType"));
  EXPECT_LT(global->player.money(), money);
  EXPECT_EQ(made("ann").custom_name(), "Cake Guards");
  ASSERT_TRUE(shows("progress"));
  play(20);
  picture("6_working");
  // The end is taken from the server's record, so the wait fits however long this game takes. Two
  // seconds more let the news arrive.
  play(double(made("ann").debug_end_time() - server.now()) + 2);
  picture("7_finished");
  // The score and the number of items are noted before the studio is tapped, as collecting the
  // game changes both lists.
  const int score = made("ann").score(), games = int(server.player("ann").items().list_size());
  tapStudio(1);
  play(1);
  ASSERT_TRUE(shows("special_gamemark"));
  picture("8_critics");
  play(3);
  picture("9_review");
  EXPECT_EQ(read("all_mark"), std::to_string(score));
  EXPECT_EQ(server.player("ann").items().list_size(), games + 1);
  tap("game_mark_close");
  EXPECT_TRUE(shows("special_lv_up"));
  play(3);
  EXPECT_FALSE(shows("special_gamemark") || shows("progress"));
  EXPECT_EQ(global->devMatch.getPieceNum(1, 7).second, 2);
  EXPECT_GE(global->player.level(), 2);
}

TEST_F(Develop, TalentAndTeamSurviveTheWayToTheDrinks) {
  enterHub("ann");
  server.tell("give 8 6");
  server.tell("give 22021 3");
  server.tell("tire");
  play(0.2);
  toTeam();
  node<stage::Slider>("slider4")->setPercent(50);
  const auto slider = node("slider4");
  const stage::Point at = slider->toWorld({slider->size().w / 2, slider->size().h / 2});
  tapAt(at);
  // The points are remembered because the tired staff send the player to the drinks before the
  // game can start. They must be the same when he comes back.
  const std::string points = read("num_change4");
  EXPECT_NE(points, "0");
  tap("StudioBeginYanFa");
  play(2);
  ASSERT_TRUE(shows("StudioStaffEnergy"));
  picture("energy");
  const int64_t before = global->item.getItemNum(22021);
  // The drink is used up on the server, but the client does not hear of it. After the link is back
  // exactly one may be gone: the request must neither be forgotten nor be carried out twice.
  server.tell("cut 5");  // its answer is lost
  tap("drink_22021");
  play(6);
  EXPECT_EQ(read("drink_22021/img_item/label_num"), std::to_string(before - 1));
  // Turns off the question before diamonds are spent, so the next tap pays at once.
  GoldConfirm::asks = false;
  tap("img_bg/btn");
  play(0.5);
  EXPECT_EQ(plain(read("btn/money")), LANG("STAFF_ENERGY_FULL"));
  tap("btn_close");
  play(1.5);
  ASSERT_TRUE(shows("StudioDistribution"));
  EXPECT_EQ(read("num_change4"), points);
  tap("StudioBeginYanFa");
  play(1.5);
  EXPECT_TRUE(shows("progress"));
}

TEST_F(Develop, WhoIsLetGoOnAnotherDeviceKeepsNobodyFromDrinking) {
  enterHub("oldann");
  server.tell("tire");
  server.tell("give 22021 3");
  play(0.2);
  ASSERT_TRUE(doors::studioStaffEnergy({.studio = 1, .subject = 1, .type = 1}, 50));
  play(1);
  auto& staff = *server.player("oldann").employees().mutable_list();
  // The employee is looked up in the client's state and erased from the server's, so the two
  // differ until the link has been cut and is up again. The open window must cope with one person
  // fewer and still send one request for the drink.
  staff.erase(std::ranges::find(staff, global->company.studioEmployee(1).at(0)->id(), &EmployeeInfo::id));
  server.tell("cut");
  play(6);
  tap("drink_22021");
  EXPECT_EQ(heard({EMPLOYEE_ENERGY_FILL_ITEM}).size(), 1u);
}

TEST_F(Develop, TalentStaysWhereTheLastGameHadIt) {
  enterHub("ann");
  auto& me = server.player("ann");
  me.studio(1).set_dev_point_set("1,0,0,0,0,0");  // as the last game had them
  // Changing the record is not enough. The push sends the studio to the client and settle lets the
  // change take effect before the window is opened.
  me.push<COMPANY_CHANGE_NOTIFY>(me.studio(1));
  me.settle(nullptr);
  toTeam();
  EXPECT_EQ(read("num_change1"), "1");
}

TEST_F(Develop, WhereTheOnlyOneWhoIsAwayIsStandsInTheWindow) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  auto& who = me.employee(me.studio(3).id_employees().array(0));
  who.set_is_in_travel(1);
  me.push<EMPLOYEE_CHANGE_NOTIFY>(who);
  toTeam("", 3);
  // When one person is away the window gives the name. With more it gives their number, as the
  // next test shows with three.
  EXPECT_EQ(read("away"), LANG("STUDIO_WORK_AWAY_", 4, {{"name", csv::employee(EmployeeManager::kindOf(who.employee_id()))->name}}));
}

// Those who are there do the work of those who travel, and may be too tired for it.
TEST_F(Develop, WhoeverTravelsDoesNotHelp) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  const auto& seats = me.studio(3).id_employees().array();
  // A seat that holds 0 is empty. The test needs all four taken, so that three can travel and one
  // is left to do the work.
  ASSERT_EQ(std::ranges::count(seats, 0), 0);
  for (const auto id : seats) {
    auto& who = me.employee(id);
    // With 25 each the energy would do if the work were shared. Left to one person it does not, so
    // the start must lead to the drinks.
    who.set_energy(25);  // enough for two
    who.set_is_in_travel(id != seats[0]);
    me.push<EMPLOYEE_CHANGE_NOTIFY>(who);
  }
  me.settle(nullptr);
  toTeam("", 3);
  EXPECT_EQ(read("away"), LANG("STUDIO_WORK_AWAY", {{"num", 3}}));
  picture("away");
  tap("StudioBeginYanFa");
  play(2);
  EXPECT_TRUE(shows("StudioStaffEnergy"));
}

TEST_F(Develop, ARefusedPlatformLeavesThePlanAsItWas) {
  enterHub("ann");
  toPlan();
  const std::string cost = read("pipei/Text_2");
  tap("btn_guimo");
  play(1.5);
  picture("platforms");
  // The refusal hits the quote for the new platform. The old price and the old platform must both
  // stay.
  server.tell("refuse DEVELOP_COST 1 closed for repairs");
  tap("platform_1");
  play(0.6);
  EXPECT_EQ(read("pipei/Text_2"), cost);
  tap("StudioGoFenPeiBtn");
  play(1.2);
  tap("StudioBeginYanFa");
  play(1.5);
  // The thousands of a game's item number hold its type, so 7003 gives 7.
  EXPECT_EQ(made("ann").item_id() / 1000, 7);
}

TEST_F(Develop, AHintPointsAtWhatItsTypeOfGameNeeds) {
  enterHub("oldann");
  doors::studioDistribution({.subject = 1, .type = 1});
  for (const auto& [wide, high] : {std::pair(960, 640), {640, 960}}) {
    stage::fit(wide, high);
    play(1);
    for (const auto& hint : csv::new_hint) {
      if (!hint.type) continue;
      showTip(*node("StudioDistribution"), hint);
      play(0.5);
      // The last child of the hint is its pointer, and 12 below its centre is where it points. The
      // loop looks for the row that holds this place and stops at the sixth if no earlier one
      // does.
      const stage::Point tip = node("dialog_node")->children().back()->worldCentre() - stage::Point{0, 12};
      int part = 1;
      while (part < 6 && !node("row" + std::to_string(part))->worldBox().holds(tip)) ++part;
      EXPECT_NE(hint.content_1.find(LANG("STUDIO_WORK_NAME_COLOR", part)), std::string_view::npos) << hint.content_1 << " " << part;
      picture(fmt::format("hint_{}_{}", hint.id, wide));
      // In both positions of the screen a hint must leave every plus button free to be tapped.
      for (part = 1; part <= 6; ++part)
        EXPECT_FALSE(node("dialog_node")->worldBox().meets(node("more" + std::to_string(part))->worldBox())) << hint.content_1 << " hides plus " << part;
    }
    csv::NewHint both_ways = *csv::new_hint.begin();
    // The first number after the semicolon moves the hint sideways from the middle of the screen,
    // here by 100.
    both_ways.pos_icon = "h,v;100,15";
    showTip(*node("StudioDistribution"), both_ways);
    EXPECT_FLOAT_EQ(node("dialog_node")->worldCentre().x, stage::view().centre().x + 100);
  }
}

TEST_F(Develop, TheLastConsoleIsShownAsItIs) {
  enterHub("oldann");
  server.tell("console 1 20");
  play(0.2);
  const auto& console = *server.player("oldann").of<ConsoleInfoList>().list().rbegin();
  auto& studio = server.player("oldann").studio(1);
  // A studio keeps the id of a console in the same field as that of an ordinary platform. The plan
  // must then show the icon for this console's type.
  studio.set_scope_set(console.id());
  server.player("oldann").push<COMPANY_CHANGE_NOTIFY>(studio);
  server.player("oldann").settle(nullptr);
  play(0.2);
  doors::studioType(1, {}, 0, 0, 0);
  play(1);
  tap("StudioSubjectItem_1");
  play(1.5);
  tap("StudioTypeItem_2");
  play(2);
  picture("own_console");
  EXPECT_EQ(node<stage::Sprite>("btn_guimo/platform")->picture(), consoleIcon(console.type()));
}

TEST_F(Develop, SomebodyBoastsAndIsTakenAtHisWord) {
  enterHub("ann");
  toBoast();
  picture("dare");
  tap("challenge");
  play(1.5);
  ASSERT_TRUE(shows("StudioWorkChallengeDetail"));
  // A step to the right adds one per cent and one point to the stake: 20% costs 30, as a later
  // test shows, and 21% costs 31.
  EXPECT_EQ(read("guide_bg/tex3"), "20%");
  tap("right_btn");
  EXPECT_EQ(read("guide_bg/tex3"), "21%");
  picture("stake");
  const auto points = global->player.flag_data_point();
  tap("challenge");
  play(1.5);
  ASSERT_TRUE(shows("StudioWorkChallengeHuaMian"));
  EXPECT_EQ(global->player.flag_data_point(), points - 31);
  play(2.5);
  picture("outcome");
  tap("btn_sure");
  play(1.5);
  EXPECT_TRUE(shows("progress"));
  // The bet changes either the bugs or one attribute, so one of the two must be set.
  EXPECT_TRUE(made("ann").cha_bug() > 0 || made("ann").cha_attr_value() > 0);
}

// They come from making games, which is what he is about to do.
TEST_F(Develop, WhoHasTooLittleForABetStillHasHisGame) {
  enterHub("ann");
  toBoast();
  tap("challenge");
  play(1.5);
  auto& me = server.player("ann");
  // Taken away after the window for the stake has opened, so the lack shows when the bet is made.
  // The shop that opens must lead back to where the player can still decline and begin his game.
  me.take(7, me.has(7));
  play(0.2);
  tap("challenge");
  play(1.5);
  ASSERT_TRUE(shows("Shop_Enter"));
  tapAt(node<stage::List>("window/list")->items()[0]->worldCentre());
  play(1.5);
  EXPECT_FALSE(shows("Shop_Enter"));
  tap("give_up");
  play(1.5);
  EXPECT_TRUE(shows("progress"));
}

// The answer to his "never mind" is lost with the link.
TEST_F(Develop, ABoasterHoldsNobodyUp) {
  enterHub("ann");
  toBoast();
  server.tell("cut 5");
  tap("give_up");
  play(3);
  // The first refusal went out on a link that was cut. When it is up again the window must not be
  // stuck: a second tap has to begin the game.
  tap("give_up");
  play(1.5);
  EXPECT_TRUE(shows("progress"));
  EXPECT_FALSE(shows("StudioWorkChallenge"));
}

TEST_F(Develop, ABetWhoseOutcomeIsLostCountsAndTheGameBegins) {
  enterHub("ann");
  toBoast();
  tap("challenge");
  play(1.5);
  const auto points = global->player.flag_data_point();
  server.tell("cut 5");
  tap("challenge");
  play(5);
  EXPECT_FALSE(shows("StudioWorkChallengeDetail") || shows("_waiting_"));
  EXPECT_TRUE(shows("progress"));
  // The stake is paid once at its first value of 30, although the player has never seen the
  // outcome. The game begins without a further tap.
  EXPECT_EQ(global->player.flag_data_point(), points - 30);
  EXPECT_TRUE(made("ann").cha_bug() > 0 || made("ann").cha_attr_value() > 0);
}

TEST_F(Develop, AfterABetThatNobodyHeardHeIsAskedAnew) {
  enterHub("ann");
  toBoast();
  tap("challenge");
  play(1.5);
  // The request itself is lost this time, not its answer, so the server knows of no bet. The
  // window has to give up waiting, and the player must be able to open the bet again.
  server.tell("lose DEVELOP_CHALLENGE");
  tap("challenge");
  play(16);
  tapAt({8, 8});
  play(1);
  tap("challenge");
  play(1.5);
  EXPECT_TRUE(shows("StudioWorkChallengeDetail"));
  EXPECT_FALSE(shows("progress")) << "the game has begun";
  // A new link must not bring the abandoned request back to life and begin a game that nobody
  // asked for any more.
  server.line().drop();
  play(6);
  EXPECT_FALSE(shows("progress")) << "the game has begun with the new link";
}

TEST_F(Develop, ABetIsNoPromiseToBegin) {
  enterHub("ann");
  toBoast();
  tap("challenge");
  play(1.5);
  tap("challenge");
  play(4);
  // A tap beside the outcome does not close it; the player has to confirm.
  tapAt({5, 5});
  ASSERT_TRUE(shows("StudioWorkChallengeHuaMian"));
  // The bet is settled, but the server refuses the game itself. The outcome window must go all the
  // same and not wait for a game that will not come.
  server.tell("refuse DEVELOP_START 1 too tired");
  tap("btn_sure");
  tapAt({5, 5});
  play(1);
  EXPECT_FALSE(shows("StudioWorkChallengeHuaMian"));
}

TEST_F(Develop, AStudioOutlivesItsConsole) {
  enterHub("ann");
  auto& studio = server.player("ann").studio(1);
  // No console with this number belongs to the player. The studio must fall back to platform 1 and
  // still make its game.
  studio.set_scope_set(10'001);
  server.player("ann").push<COMPANY_CHANGE_NOTIFY>(studio);
  play(0.2);
  toTeam();
  tap("StudioBeginYanFa");
  play(1.5);
  EXPECT_TRUE(shows("progress"));
  EXPECT_EQ(studio.scope_set(), 1);
}

TEST_F(Develop, AQuoteIsForWhatIsChosenWhenItComes) {
  enterHub("ann");
  toSetup();
  tap("StudioSubjectItem_1");
  play(1.5);
  // Answers now take 0.9 seconds. Going back after 0.5 means the quote arrives when its type is no
  // longer chosen, and it must not open the plan.
  server.tell("delay 900");
  tap("StudioTypeItem_2");
  play(0.5);
  tap("left_layout");
  play(3);
  EXPECT_FALSE(shows("pipei")) << "he is among the subjects again";
  tap("StudioSubjectItem_1");
  play(1.5);
  tap("StudioTypeItem_2");
  play(0.5);
  // A second type is chosen while the quote for the first is on its way. The plan must wait for
  // the later one.
  tap("StudioTypeItem_1");
  play(5);
  ASSERT_TRUE(shows("pipei"));
  LogicMsg_pb::DevelopCostReq last;
  for (const auto& request : server.heard)
    if (request.cmd == DEVELOP_COST) last.ParseFromString(request.body);
  // The loop leaves the last request in the variable. Items are numbered by their place in the
  // list, not by type: item 1 is type 4, while item 2 is type 7.
  EXPECT_EQ(last.type(), 4);
  tap("StudioGoFenPeiBtn");
  tap("left_layout");
  play(3);
  EXPECT_FALSE(shows("pipei")) << "the name's answer doesn't bring them back";
}

TEST_F(Develop, AQuickFingerLeavesEverythingInItsPlace) {
  enterHub("ann");
  toSetup();
  const auto subject = node("StudioSubjectItem_1");
  const stage::Point middle = node("left_bg")->position(), on_subject = subject->worldCentre();
  // Each round chooses the subject and goes back at once, while the papers are still moving.
  // Afterwards they must stand where they stood, with no shift left over from a movement that was
  // broken off.
  for (int times = 0; times < 3; ++times) {
    flick(on_subject);
    flick({8, 8});  // back at once
    play(0.5);
  }
  EXPECT_EQ(node("left_bg")->position(), middle);
  flick(on_subject);
  flick(on_subject);  // twice on one thing is once
  play(1);
  tap("StudioTypeItem_2");
  // Looks every 0.02 seconds, to catch the plan as soon as it appears. The screen is then turned
  // while the papers are still sliding in, and once they are at rest a turn there and back must
  // leave the same places.
  for (int i = 0; i < 100 && !shows("pipei"); ++i) play(0.02);
  stage::fit(640, 960);  // as it comes
  play(1);
  const auto places = [this] { return std::pair(node("pipei")->position(), node("name_and_guimo")->position()); };
  const auto found = places();
  stage::fit(960, 640);
  stage::fit(640, 960);
  EXPECT_EQ(found, places());
  picture("turned");
}

TEST_F(Develop, AGameThatSomebodyOrderedIsPricedWhateverIsTappedMeanwhile) {
  enterHub("ann");
  doors::studioType(1, {}, 1, 7, 1);
  play(0.5);
  // The subject and type came with the order and their quote is still awaited, so this tap must
  // not lead back. Once the plan is there, the same tap goes back one step at a time.
  flick({8, 8});
  play(3);
  picture("ordered");
  EXPECT_EQ(read("right_item/name"), read("StudioTypeItem_2/child/name"));
  EXPECT_TRUE(shows("pipei"));
  tapAt({8, 8});  // now he may change his mind
  EXPECT_FALSE(shows("pipei"));
  tapAt({8, 8});
  EXPECT_FALSE(shows("right_bg"));
  tap("StudioSubjectItem_1");
  play(1);
  EXPECT_TRUE(shows("right_bg"));
}

TEST_F(Develop, OnlyAFingerBesideThePlanLeadsBack) {
  enterHub("ann");
  toPlan();
  type("StudioSetNameEditBox", "Cake Guards");
  const auto tapOn = [this](const char* paper, stage::Point at) {
    tapAt(node(paper)->toWorld(at));
    play(1);
  };
  // These places lie on the paper but on none of its buttons. A tap there must neither close the
  // plan nor lose the name that was typed.
  for (const stage::Point at : {stage::Point{168, 104}, {295, 8}, {582, 98}}) tapOn("name_and_guimo", at);  // between its buttons, and on its frame
  tapOn("pipei", {165, 80});
  EXPECT_TRUE(shows("pipei"));
  EXPECT_EQ(read("StudioSetNameEditBox"), "Cake Guards");
  tapOn("btn_guimo", {118, 22});  // its little arrow
  ASSERT_TRUE(shows("platform_1"));
  tapOn("gine_bg", {8, 8});
  EXPECT_TRUE(shows("platform_1"));
  // Beside the papers each tap takes away one layer: first the platforms, then the plan.
  tapAt({8, 8});
  play(1);
  EXPECT_FALSE(shows("platform_1"));
  tapAt({8, 8});
  EXPECT_FALSE(shows("pipei"));
}

TEST_F(Develop, ALostLinkCostsNoQuote) {
  enterHub("ann");
  toSetup();
  tap("StudioSubjectItem_1");
  play(1.5);
  // The link goes just before the type is chosen, so the quote has to be asked for once more when
  // it is back. The same is then done with the platform.
  server.tell("cut 5");
  tap("StudioTypeItem_2");
  play(6);
  EXPECT_TRUE(shows("pipei"));
  tap("btn_guimo");
  play(1.5);
  server.tell("cut 5");
  tap("platform_1");
  play(6);
  tap("StudioGoFenPeiBtn");
  play(1.2);
  EXPECT_TRUE(shows("StudioDistribution"));

  // Two losses in turn. First the request to begin never arrives, so no game may show. Then it
  // arrives and its answer is lost, so the game must show though nobody confirmed it.
  server.tell("lose DEVELOP_START");
  tap("StudioBeginYanFa");
  server.tell("cut");
  play(6);
  EXPECT_FALSE(shows("progress"));
  server.tell("delay 300");
  tap("StudioBeginYanFa");
  // Waits until the server has heard the second request and cuts the link within the 0.3 seconds
  // before its answer. Cutting earlier would lose the request instead.
  for (int i = 0; i < 60 && heard({DEVELOP_START}).size() < 2; ++i) play(0.05);
  server.tell("cut 5");  // it begins, and the answer is lost
  server.tell("delay 0");
  play(6);
  EXPECT_TRUE(shows("progress"));
  EXPECT_FALSE(shows("StudioDistribution"));
}

TEST_F(Develop, PlatformsMayGoWhileTheirListFills) {
  enterHub("oldann");
  toPlan();
  tap("btn_guimo");
  // Short enough that the list of platforms is still filling when the new list of consoles
  // arrives.
  play(0.15);
  server.tell("push CONSOLE_LIST");
  play(2);
  EXPECT_TRUE(shows("platform_2"));
}

TEST_F(Develop, AQuoteThatNobodyWaitsForBeginsNoGame) {
  enterHub("ann");
  toTeam();
  // A price that the team's window has not asked for must not be taken as the first step of a
  // start.
  server.tell("push DEVELOP_COST temp_cost: 5");
  play(1.5);
  EXPECT_TRUE(shows("StudioDistribution"));
  EXPECT_FALSE(shows("progress"));
  server.heard.clear();
  tapAt({5, 5});  // back to the plan, which has heard it
  play(1);
  EXPECT_EQ(plain(read("pipei/Text_2")), plain(LANG("STUDIO_WORK_PIPEI_TEXT2", {{"text", 5}})));
  // The plan took the price from the push, so going back to it needs no new request.
  EXPECT_TRUE(heard({DEVELOP_COST}).empty());
}

TEST_F(Develop, NewsOfAnotherStudioDoesNotStopTheWrongGame) {
  enterHub("oldann");
  ASSERT_TRUE(shows("progress"));
  const auto game = global->develop.getDevelop(2);
  ASSERT_TRUE(game);
  app.net.send<DEVELOP_CANCEL>([&](auto& request) { request.set_id(game->id()); });
  // The news concerns studio 1 and is pushed while the answer for studio 2 is awaited. The stop
  // must still reach the right studio, free it and take the waiting sign away.
  server.player("oldann").push<COMPANY_CHANGE_NOTIFY>(server.player("oldann").studio(1));
  play(2);
  EXPECT_FALSE(shows("progress"));
  EXPECT_EQ(global->company.getCompany(2)->status(), 0);
  EXPECT_FALSE(shows("_waiting_"));
}

TEST_F(Develop, WhoIsOutWhenTheWorkEndsIsFreeAsWell) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  const int64_t id = me.studio(2).id_employees().array(0);
  // Sends one of the people at work on an errand, which the ASSERT confirms. When the game is
  // stopped he must be idle like the others, though he was not at his desk.
  server.tell("errand 3 " + std::to_string(me.employee(id).employee_id()));
  ASSERT_GT(me.employee(id).event_id(), 0);
  app.net.send<DEVELOP_CANCEL>([&](auto& request) { request.set_id(global->develop.getDevelop(2)->id()); });
  play(1);
  EXPECT_EQ(global->employee.getEmployee(id)->status(), staff_status::idle);
  EXPECT_FALSE(global->employee.getEmployee(id)->is_in_work());
}

TEST_F(Develop, AGameIsHurriedAndItsBugsPay) {
  enterHub("oldann");
  auto& game = *server.player("oldann").of<DevelopInfoList>().mutable_list(0);
  // A new id makes this another game for the client, and 400 bugs make sure that some soon appear
  // on the floor.
  game.set_id(server.newId());
  game.set_bug(400);  // nobody waits long for the first two
  app.net.send<DEVELOP_LIST>();
  for (int i = 0; i < 60 && bugs() < 2; ++i) play(5);
  ASSERT_GE(bugs(), 2);
  doors::studioWorkCancel(made("oldann"), false);
  play(0.7);
  picture("running");
  const int points = global->player.point();
  tap("btn_speed");
  play(0.8);
  tap("btn2");
  play(1);
  EXPECT_LT(global->player.point(), points);
  const int sat = bugs();
  // Half of the time for fixing has passed here, and the bugs on the floor must still be as many
  // as right after the hurrying.
  play(double(made("oldann").debug_end_time() - server.now()) / 2);
  helper::logic::removeChildPop();  // his league may have ended meanwhile
  play(1);
  picture("bugs");
  EXPECT_EQ(bugs(), sat) << "they stay until the last is fixed";
  const int64_t money = global->player.money();
  while (bugs()) tapStudio(2);
  EXPECT_GT(global->player.money(), money);
  // While bugs lie on the floor a tap collects them. With the last one gone the same tap opens the
  // menu, which offers no stop while the game is being fixed.
  tapStudio(2);
  ASSERT_TRUE(shows("xiaoshoumiaoshijian"));
  EXPECT_FALSE(shows("btn_cancel"));
  play(600);
  EXPECT_FALSE(shows("xiaoshoumiaoshijian"));
  EXPECT_TRUE(shows("progress/img_item") || shows("img_item"));
}

TEST_F(Develop, TheFrameAroundAStudiosBarStandsAndGoesWithItsMenu) {
  enterHub("oldann");
  constexpr auto bar = "progress/img_progress", frame = "progress/img_progress/img_choose", menu = "xiaoshoumiaoshijian";
  tapStudio(2);
  EXPECT_TRUE(shows(frame));
  // News of the same game makes the client draw a new bar. The frame belongs to the open menu, so
  // it must be there on the new bar too.
  server.player("oldann").push<DEVELOP_CHANGE_NOTIFY>(made("oldann"));
  server.player("oldann").settle(nullptr);
  play(0.1);  // the bar is another one now
  ASSERT_TRUE(shows(menu));
  EXPECT_TRUE(shows(frame));
  // At the end of the work the fixing begins: the bar stays, while the menu and its frame go.
  play(double(made("oldann").end_time() - server.now()) + 1.5);
  ASSERT_TRUE(shows(bar));  // its bugs are being fixed
  EXPECT_FALSE(shows(menu));
  EXPECT_FALSE(shows(frame));
}

TEST_F(Develop, AGameThatTheServerTellsOfIsDrawnAtOnce) {
  enterHub("ann");
  // The client has asked for nothing here. The studio, the begin and the end in the server's news
  // must be enough to draw the bar.
  DevelopInfo game;
  game.set_id(server.newId());
  game.set_company_no(1);
  game.set_begin_time(int32_t(server.now()));
  game.set_debug_end_time(int32_t(server.now()) + 100);
  server.player("ann").push<DEVELOP_CHANGE_NOTIFY>(game);
  server.player("ann").settle(nullptr);
  play(0.1);
  EXPECT_TRUE(shows("progress/img_progress"));
}

// What he wants is paid for in diamonds, and nobody offers it again before the answer.
TEST_F(Develop, WhoIsGivenWhatHeWantsAsksNoSecondTime) {
  enterHub("oldann");
  GoldConfirm::asks = false;
  auto& me = server.player("oldann");
  me.take(22019, me.has(22019));
  server.tell("errand 3");
  play(0.2);
  const auto staff = global->employee.getEmployeeList();
  const auto he = *std::ranges::find(staff, 3, [](const auto& one) { return one->event_id(); });
  ASSERT_TRUE(doors::studioWorkTask(he->id()));
  play(1);
  server.tell("give 22019");
  play(0.2);
  // One of two is there, so the icon can still be touched. With the second it no longer can, and
  // taking one away again brings the shortfall back for the payment below.
  EXPECT_EQ(read("img_num/num"), "<r>1/2");
  EXPECT_TRUE(node("img_icon")->touchable());
  server.tell("give 22019");
  play(0.2);
  EXPECT_FALSE(node("img_icon")->touchable()) << "only the button gives";
  server.tell("take 22019 1");
  play(0.2);
  tap("btn_give");
  play(1);
  server.tell("delay 900");
  const auto coins = this->coins();
  tap("btn_all");
  // The answer takes 0.9 seconds, and meanwhile the player taps where the giving button is. That
  // must not open the shop again.
  tapAt(node("btn_give")->worldCentre());
  EXPECT_FALSE(shows("Shop_Enter"));
  play(1.5);
  EXPECT_FALSE(shows("StudioWorkTask"));
  EXPECT_EQ(this->coins(), coins) << "they are still on their way";
  server.tell("delay 0");
  // This switch is shared by the whole program, so it is turned on again for the tests that
  // follow.
  GoldConfirm::asks = true;
}

TEST_F(Develop, WhoeverHasItAllAtOnceCalmsDownWhenTheGameIsHurried) {
  enterHub("oldann");
  const auto brilliant = [this] {
    // The map's children are of several kinds. The cast picks out the people and passes over the
    // rest.
    return std::ranges::any_of(hub().main_city->scroll_child->children(), [](const auto& child) {
      const auto* one = dynamic_cast<const StaffWalker*>(child.get());
      return one && one->state_baoji;
    });
  };
  auto& game = *server.player("oldann").of<DevelopInfoList>().mutable_list(0);
  // The end of the work and both ends of the fixing move by the same 1200 seconds, so the work
  // gets longer and the fixing does not. The loop then looks four times a second for up to that
  // long.
  constexpr int32_t longer = 1200;  // a short game may have nobody who does
  game.set_id(server.newId());
  game.set_end_time(game.end_time() + longer);
  game.set_debug_begin_time(game.debug_begin_time() + longer);
  game.set_debug_end_time(game.debug_end_time() + longer);
  app.net.send<DEVELOP_LIST>();
  for (int i = 0; i < 4 * longer && !brilliant(); ++i) play(0.25);
  ASSERT_TRUE(brilliant());
  app.net.send<DEVELOP_SPEED_UP>([&](auto& request) { request.set_id(game.id()); });
  play(1.5);  // the clock of the game ticks once a second
  EXPECT_FALSE(brilliant());
}

TEST_F(Develop, ThePanelCountsWhatRisesThenWhatCameOutAndWhatIsStillToFix) {
  enterHub("ann");
  toTeam();
  tap("StudioBeginYanFa");
  play(40);
  ASSERT_GT(bugs(), 3);
  const int risen = counted("bug_text");
  // Some bugs may have been squashed already, so the panel's count can be higher than what lies on
  // the floor, but not lower.
  EXPECT_GE(risen, bugs());
  tapStudio(1);
  EXPECT_GE(counted("bug_text"), risen) << "also those that were squashed";
  EXPECT_EQ(counted("text1") % 10, 0);
  DevelopInfo game = made("ann");
  game.set_bug(8);
  game.mutable_attrs()->set_attr1(0.84f);
  game.set_end_time(int32_t(server.now()) - 55);
  game.set_debug_begin_time(game.end_time());
  game.set_debug_end_time(game.end_time() + 100);
  server.player("ann").push<DEVELOP_CHANGE_NOTIFY>(game);
  server.player("ann").settle(nullptr);
  play(0.1);
  EXPECT_EQ(counted("text1"), 84);
  // Of the 100 seconds for fixing 55 have passed. With 8 bugs that is one in 12.5 seconds, so 4
  // are done and 4 are left.
  EXPECT_EQ(counted("bug_text"), 4);
}

TEST_F(Develop, WhoComesBackToAGameFindsItsFloorCleanAndItsPointsReckonedAnew) {
  enterHub("ann");
  toTeam();
  tap("StudioBeginYanFa");
  play(40);
  ASSERT_GT(bugs(), 3);
  app.enterScene("ChatScene", {std::string(), std::string("MainScene"), false, std::function<void()>()});
  play(1);
  app.enterScene("MainScene");
  // Kept short, so that no new bug has risen when the floor is looked at. The points must be there
  // already, as they are worked out from the time that has passed.
  play(0.4);
  EXPECT_EQ(bugs(), 0);
  EXPECT_GT(counted("text1"), 0);
}

TEST_F(Develop, APlusThatHasNothingToGiveHoldsNobodyUp) {
  enterHub("ann");
  toTeam();
  while (!node<stage::Button>("more4")->isGrey()) tap("more4");
  // The plus is grey now. A tap on it must not block the start button, which is tapped right after
  // it with no pause.
  flick(node("more4")->worldCentre());
  server.heard.clear();
  flick(node("StudioBeginYanFa")->worldCentre());
  play(0.5);
  EXPECT_FALSE(heard({DEVELOP_COST}).empty());
}

TEST_F(Develop, WhatSuitsASubjectIsSaidBelowItWhileTheStudioCannotMakeIt) {
  constexpr int runner = 151;
  // The player and his second employee are made before the client enters, so it finds them there
  // when it loads.
  auto& me = server.player("ann");
  me.create(2);
  auto& who = me.hire(runner);
  who.set_company_no(1);
  me.studio(1).mutable_id_employees()->set_array(1, who.id());
  enterHub("ann");
  toSetup();
  // The flag says on which side the tip must stand: right of the middle for the first subject, not
  // for the third. It must leave the button for more types free.
  for (const auto& [subject, there] : {std::pair("StudioSubjectItem_1", true), {"StudioSubjectItem_3", false}}) {
    tap(subject);
    play(1);
    ASSERT_TRUE(shows("dialog_node")) << subject;
    const auto tip = node("dialog_node");
    EXPECT_EQ(tip->worldCentre().x > stage::view().centre().x, there) << subject;
    picture(std::string("tip_") + subject);
    EXPECT_FALSE(tip->worldBox().meets(node("add_type")->worldBox())) << subject;
    // A tap on the tip itself closes nothing, while one at the corner of the screen does.
    tapAt(tip->worldCentre());
    EXPECT_TRUE(shows("dialog_node")) << "the tap has gone through it";
    tapAt({8, 8});
    play(1);
  }
}

TEST_F(Develop, ARefusedStopFreesTheScreen) {
  enterHub("oldann");
  // The refused stop comes first and must leave the game running and the screen free. The second
  // round then shows that the same game can still be stopped.
  for (const bool refused : {true, false}) {
    tapStudio(2);
    tap("btn_cancel");
    play(1);
    if (refused) server.tell("refuse DEVELOP_CANCEL 1 not now");
    tap("bg/btn");
    play(2);
    EXPECT_FALSE(shows("_waiting_"));
    EXPECT_EQ(shows("progress"), refused);
  }
}

TEST_F(Develop, ADoubleTapOpensAStudiosMenuAndNothingMore) {
  enterHub("oldann");
  tapStudio(1);
  const auto button = node("btn_develop")->worldCentre();
  tapAt({8, 8});
  play(1);
  // Scrolls so that the studio's floor lies exactly where its menu will put the button for a new
  // game. The distance on the screen is divided by the zoom to get the distance on the map. Two
  // taps in the same place then hit the floor first and the button's place second.
  map().scrollToCenter(hub().main_city->scroll_child->plot(1).position() + stage::Point{0, -230} + (stage::view().centre() - button) * (1 / map().zoom()), 0);
  for (int taps = 0; taps < 2; ++taps) {
    flick(button);
    play(0.5);
  }
  play(1);
  EXPECT_TRUE(shows("StudioWork"));
}

TEST_F(Develop, ASkippedReviewStillPaysOut) {
  enterHub("oldann");  // who reaches no new level by it
  // With this setting on the review is skipped, but tapping the studio must still bring the points
  // in.
  app.profile.setMarkOn(true);
  server.tell("develop 1 7 79");
  play(1.5);
  const int64_t data = global->player.flag_data_point();
  tapStudio(1);
  play(3);
  EXPECT_FALSE(shows("special_gamemark"));
  EXPECT_GT(global->player.flag_data_point(), data);
  server.tell("develop 1 7 80");
  play(1.5);
  tapStudio(1);
  play(1.5);
  tapAt(node("Text_8")->worldCentre());  // the words beside the box do what the box does
  play(0.5);
  EXPECT_FALSE(app.profile.getMarkOn());
  EXPECT_TRUE(shows("special_gamemark"));
}

TEST_F(Develop, ALegendHasOneScoreOnItsCard) {
  enterHub("oldann");
  DevelopFinishResp legend;
  // The message is pushed without any such game in the server's list, since the card is drawn from
  // the message alone. The score must be on it once, not a second time as the usual mark.
  legend.set_is_legend(1);
  legend.mutable_dev_info()->set_company_no(1);
  legend.mutable_dev_info()->set_item_id(7003);
  legend.mutable_dev_info()->set_subject(1);
  legend.mutable_dev_info()->set_type(7);
  legend.mutable_dev_info()->set_score(101);
  server.player("oldann").push<DEVELOP_FINISH>(legend);
  play(4);
  picture("legend");
  EXPECT_TRUE(shows("legend"));
  EXPECT_FALSE(shows("all_mark"));
}

// ---- How the windows on this way are opened alone ----

namespace {

Plan plan() { return {.subject = 1, .type = 7, .name = "Cake Guards", .cost = 1300}; }
DevelopStart start(Player&) {
  DevelopStart game;
  game.set_company_no(1);
  game.set_custom_name("Cake Guards");
  return game;
}
DevelopInfo running(Player& me) {
  // Takes a game with more than a minute left, so that it does not end while its window is open.
  // If there is none, one is made up that runs for ten minutes.
  for (const auto& game : me.of<DevelopInfoList>().list())
    if (game.end_time() > Server::one().now() + 60) return game;
  DevelopInfo game;
  game.set_company_no(2);
  game.set_item_id(7003);
  game.set_end_time(int32_t(Server::one().now()) + 600);
  return game;
}

}  // namespace

OPENED_WITH(doors::studioWork.path, [](Player&) { return Args{1}; });
// The second argument is the way back to the studio's menu. The last 0 is written as int64_t, so
// that it does not pass as a plain int like the others.
OPENED_WITH(doors::studioType.path, [](Player&) { return Args{1, doors::studioWork.back(1), 0, 0, int64_t(0)}; });
OPENED_WITH(doors::subAdd.path, [](Player&) { return Args{1, std::vector<int>{1, 2, 3}, Aspect::subject}; });
OPENED_WITH(doors::studioDistribution.path, [](Player&) { return Args{plan()}; });
OPENED_WITH(doors::studioStaffEnergy.path, [](Player&) { return Args{plan(), 7.5}; });
OPENED_WITH(doors::studioWorkChallenge.path, [](Player& me) { return Args{me.employees().list(0).id(), 4, start(me)}; });
OPENED_WITH(doors::studioWorkChallengeDetail.path, [](Player& me) { return Args{me.employees().list(0).id(), 4, start(me)}; });
OPENED_WITH(doors::studioWorkChallengeHope.path, [](Player& me) {
  DevelopChallengeResp won;
  won.set_is_success(true);
  won.set_type(4);
  won.set_value(3);
  return Args{me.employees().list(0).id(), won, start(me)};
});
OPENED_WITH(doors::studioWorkCancel.path, [](Player& me) { return Args{running(me), false}; });
OPENED_WITH(doors::studioWorkCancelConfirm.path, [](Player& me) { return Args{running(me)}; });
OPENED_WITH(doors::studioMax.path, [](Player&) { return Args{7005, std::string("Cake Guards")}; });
OPENED_WITH(doors::studioWorkTask.path, [](Player& me) {
  // The wish is set in the server's record and then handed to the client's state, because the
  // window gets nothing but the employee's id and has to find the rest there.
  me.employees().mutable_list(0)->set_event_id(2);
  global->employee.changeEmplEventInfo(me.employees().list(0));
  return Args{me.employees().list(0).id()};
});
