/*
 * Walks through the hub against a server that runs inside the test. A test logs in, changes the
 * server's side with text commands or through the player's record, lets time pass with play, and
 * then reads labels, nodes and the requests in server.heard. Nothing moves while play isn't
 * running, so the seconds between two checks are part of what is tested. "ann" comes with 50,000
 * coins, while accounts that begin with "old" get a full purse from enterHub. The later tests
 * change scenes or cut the link in the middle of something, and ask that the player still ends on
 * a screen that works.
 */
#include "road/hub.h"

#include "app/component/hub_buttons.h"
#include "app/config/lang.h"
#include "app/csv/tables/company_random_event.h"
#include "app/csv/tables/ranking.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/net/commands/announcement.h"
#include "app/net/commands/chat.h"
#include "app/net/commands/login.h"
#include "app/net/commands/promotion.h"
#include "app/net/commands/rank.h"
#include "app/net/commands/worldmission.h"
#include "app/scenes/main_scene.h"

using stage::Point;

// A push has no effect on the labels until play has run, hence the wait before the reading. The
// three pushes touch different counters and share one wait.
TEST_F(Hub, CountersFollowTheServer) {
  enterHub("ann");
  EXPECT_EQ(coins(), "50,000");
  EXPECT_EQ(read("img_level/text"), global->player.name());
  server.tell("push MONEY_CHANGE_NOTIFY money: 1250000");
  server.tell("push POINT_CHANGE_NOTIFY point: 320");
  server.tell("push PLAYER_INFO_CHANGE_NOTIFY level: 7 exp: 1240 next_exp: 2000 fame: 8600");
  play(0.2);
  EXPECT_EQ(coins(), "1,250,000");
  EXPECT_EQ(read("img_diamond_unlock/label_num"), "320");
  EXPECT_EQ(read("img_level/text_pr"), "1,240/2,000");
  EXPECT_EQ(read("img_level/level_num"), "7");
  EXPECT_EQ(read("img_level/sw_num"), "8,600");
  picture("hub");
  // Large fame is shortened. 1,250,000 / 10,000 gives 125; 99,999,999 / 10,000 is 9999.9999 and is
  // cut to 9999, for rounding would show 10000. From a hundred million on there are three rounded
  // decimals: 123,456,789 becomes 1.235.
  for (const auto& [fame, shown] :
       {std::pair{"1250000", "125" + LANG("ZONE_WAN")}, {"99999999", "9999" + LANG("ZONE_WAN")}, {"123456789", "1.235" + LANG("ZONE_YI")}}) {
    server.tell("push PLAYER_INFO_CHANGE_NOTIFY fame: " + std::string(fame));
    play(0.2);
    EXPECT_EQ(read("img_level/sw_num"), shown);
  }
}

// The type in the push makes the difference: without one the new sum shows within 0.2 seconds,
// with 110 it is still the old one after 2.2 and the new one by 2.3. Whoever changes the length of
// the reward's flight has to change both waits.
TEST_F(Hub, ACounterWaitsUntilTheRewardHasLanded) {
  enterHub("ann");
  server.tell("push MONEY_CHANGE_NOTIFY money: 90000 type: 110");
  play(2.2);
  EXPECT_EQ(coins(), "50,000");
  play(0.1);
  EXPECT_EQ(coins(), "90,000");
}

TEST_F(Hub, ADotFollowsWhatTheServerSays) {
  enterHub("ann");
  // Looks the dot up anew at each call, because it comes and goes as a child of the button. The
  // same mission goes from status 2 to 1, so both its coming and its going are tested.
  const auto dot = [this] { return bool(node("img_mission")->find("RedPoint")); };
  EXPECT_FALSE(dot());
  for (const int status : {2, 1}) {
    server.tell("push MISSION_LIST_CHANGE_NOTIFY list { mission_id: 1 mission_type: 3 status: " + std::to_string(status) + " }");
    play(0.05);
    EXPECT_EQ(dot(), status == 2);
  }
}

// The link to the other scene is asked for after the account was given up. Three seconds would be
// enough for that scene to come, and the login must still be there.
TEST_F(Hub, WhoIsSentToTheLoginStaysThere) {
  enterHub("ann");
  global->toggleAccount();
  helper::links::toLoading({.company = false});  // his last tap
  play(3);
  EXPECT_EQ(app.getCurSceneName(), "LoginScene");
}

TEST_F(Hub, AHeldCounterShowsTheRightFigureInTheEnd) {
  enterHub("ann");
  const auto money = [this](const std::string& push) {
    server.tell("push MONEY_CHANGE_NOTIFY " + push);
    play(0.2);
    return coins();
  };
  // While the claim is held, a rise is kept back but a fall shows: 60,000 leaves the label at
  // 50,000, and 40,000 is shown within the usual 0.2 seconds.
  const Held claim;
  global->pop.take(claim);
  EXPECT_EQ(money("money: 60000"), "50,000");  // its reward is still on its way
  EXPECT_EQ(money("money: 40000"), "40,000");  // a price is paid at once
  play(2.5);
  EXPECT_EQ(coins(), "40,000");
  // A second reason to hold the counter, put in before the claim is let go, so that there is no
  // gap between the two in which 70,000 could show.
  global->pop.addPopLayer(doors::levelUp.back());
  EXPECT_EQ(money("money: 70000 type: 100"), "40,000");
  play(3);
  EXPECT_EQ(coins(), "40,000");  // until the level has been celebrated
  global->pop.letGo(claim);
  // The label moves by the difference between two pushes: 70,500 - 70,000 = 500, and 40,000 + 500
  // = 40,500. The other 30,000 are still kept back.
  EXPECT_EQ(money("money: 70500"), "40,500");  // and what comes meanwhile is all that shows
  global->pop.linkLost();
  play(1.2);
  tapAt({20, 320});
  play(2.5);
  EXPECT_EQ(coins(), "70,500");
  // Unlike the claim, this flag keeps back a fall as well: 10 coins are there and 70,500 stay on
  // the label. Once the flag is down, the test has the bar read the sum again by itself.
  global->pop.salary_told = true;
  EXPECT_EQ(money("money: 10"), "70,500");
  global->pop.salary_told = false;
  hub().top_bar->moneyChangeNotify_old();
  EXPECT_EQ(coins(), "10");
}

TEST_F(Hub, TheFingerThatClosesAWindowDoesNotReachTheMap) {
  enterHub("ann");
  // The plot's position is in the map's own units and the finger needs a point on the screen,
  // hence toWorld. It has to be worked out before a window opens or the map moves.
  const Point studio = map().map().toWorld(hub().main_city->scroll_child->plot(1).position() - Point{0, 300});
  const auto opens = [&](Point at) {
    tapAt(at);
    play(1);
    return shows("StudioWork");
  };
  // The first tap proves that the point does open the studio; without it the last check would also
  // pass for a point that hits nothing.
  EXPECT_TRUE(opens(studio));
  EXPECT_FALSE(opens({200, 600}));  // beside the window
  helper::pop::alert({.title = "?", .text = "?"});
  play(0.5);
  EXPECT_FALSE(opens(studio));
}

TEST_F(Hub, ATapOnTheTopBarStaysThere) {
  enterHub("ann");
  tap("img_level/medal_bg");
  EXPECT_TRUE(shows("click_mask"));
  tapAt({480, 320});
  EXPECT_FALSE(shows("click_mask"));
  const auto coin = node("img_coin_unlock");
  // Moves the map so that the studio lies exactly beneath the coins. The distance on the screen is
  // divided by the zoom to get map units: with the coins 200 to the right of the centre and a zoom
  // of 0.5, the map is centred 400 to the left of the studio, which then appears 200 to the right.
  const Point away = coin->worldCentre() - stage::view().centre();
  map().scrollToCenter(hub().main_city->scroll_child->plot(1).position() - Point{0, 300} - away * (1 / map().zoom()), 0);
  EXPECT_EQ(toastOf([&] { tap("img_coin_unlock"); }), "");  // nor does a studio behind the money open
}

TEST_F(Hub, AnAnsweredQuestionnaireStaysAway) {
  enterHub("ann");
  // The order of the rows matters. The second and the fourth pass the same arguments but expect
  // opposite results, because the third has told in between that the questionnaire is answered,
  // and that must be remembered.
  for (const auto& [open, answered, shown] : {std::tuple(1, 0, true), {0, 0, true}, {1, 1, false}, {0, 0, false}}) {
    hub().main_layout.btnQuestion(open, 7, answered);
    // A button that is put away keeps its node and goes to a place left of the screen, so its x
    // tells whether it is there.
    EXPECT_EQ(node("img_question")->position().x > 0, shown) << open << answered;
  }
}

TEST_F(Hub, WhoeverLeavesAQuestionOutIsShownWhichOne) {
  enterHub("oldann");
  tap("img_question");
  play(1);
  const auto list = node<stage::List>("bg/list");
  // Answers the first question alone, then goes to the last row, where the button to send is. That
  // scrolls the second question away, and the list has to bring it back.
  tap("option_1_1");
  list->showItem(list->items().size() - 1);
  play(0.1);
  tap("bnt");
  play(0.5);
  const auto second = node("option_2_1");
  const Point at = second->worldCentre();
  // Being inside the list's box isn't enough, since something could lie on top: an empty hindrance
  // means that a tap at this point would reach the option.
  EXPECT_EQ(hindrance(*second, at), "");
  EXPECT_TRUE(list->worldBox().holds(at));
}

TEST_F(Hub, AQuestionnaireIsPaidByTheServer) {
  enterHub("oldann");
  tap("img_question");
  play(1);
  const auto list = node<stage::List>("bg/list");
  // A row has to be scrolled into view and come to rest before its centre is a point that can be
  // tapped, hence the wait between the two.
  const auto press = [&](size_t row, const stage::Node& what) {
    list->showItem(row);
    play(0.6);
    tapAt(what.worldCentre());
  };
  const auto& rows = list->items();
  // Takes the first option of each question, by the end of its name. The rows are also searched by
  // index, since showItem wants one.
  for (size_t i = 0; i < rows.size(); ++i)
    if (rows[i]->name().ends_with("_1")) press(i, *rows[i]);
  const int points = global->player.point();
  press(rows.size() - 1, *rows.back()->child("bnt"));
  play(1);
  // One request, however many answers it carries; the 100 points are read from the client, so they
  // have come back from the server as well.
  EXPECT_EQ(std::ranges::count(server.heard, ASK_FINISH, &Server::Request::cmd), 1);
  EXPECT_EQ(global->player.point(), points + 100);
  EXPECT_FALSE(shows("bg/list"));
}

TEST_F(Hub, TheMapIsDraggedAndKeepsItsMiddleInATurn) {
  enterHub("ann");
  // Remembers which point of the map lies under the finger. Thirty steps of (-2, 1) take the
  // finger from (480, 330) to (420, 360), and the same point of the map must still be under it, to
  // within one unit.
  const Point finger{480, 330}, under = map().map().toLocal(finger);
  stage::touch(stage::Touch::began, 0, finger);
  for (int i = 1; i <= 30; ++i) {
    stage::touch(stage::Touch::moved, 0, finger + Point{-2.f * float(i), float(i)});
    play(0.02);
  }
  EXPECT_LT(distance(map().map().toWorld(under), {420, 360}), 1);
  EXPECT_EQ(toastOf([&] { stage::touch(stage::Touch::ended, 0, {420, 360}); }), "");  // slow, and no tap
  map().scrollToCenter({3200, 1750}, 0);
  const Point before = middle();
  // The event's id comes from the table, by its kind, so the test goes on working when the rows
  // get other ids.
  const auto news = std::ranges::find(csv::company_random_event, 1, &csv::CompanyRandomEvent::mission_type);
  server.tell(fmt::format("push PLAYER_FLAG_CHANGE_NOTIFY event_id: {} ask_open_status: 1 ask_id: 2", news->id));
  play(0.1);
  // Turns the view by swapping width and height. The map's middle was taken just before and may
  // shift by less than 2 units.
  stage::fit(640, 960);
  play(0.1);
  EXPECT_LT(distance(middle(), before), 2);
  EXPECT_TRUE(shows("img_event"));
  EXPECT_GT(node("img_question")->position().x, 0);
  tap("img_left");  // a button of the standing view alone
  picture("hub_turned");
  stage::fit(960, 640);
  map().scaleByPoint({}, 0);
  play(0.5);
  picture("hub_whole");
}

// Nothing stays silent: a window, a message why not, or a word that it is still to come.
TEST_F(Hub, EveryButtonAnswers) {
  for (const bool lying : {true, false}) {
    enterHub("oldann", lying);
    // An answer is either a message or one more child in the hub. The children are counted before
    // the tap, and what has opened is removed afterwards, so that it neither covers the next
    // button nor counts as its answer.
    const auto answers = [this](const std::string& button) {
      const size_t before = hub().children().size();
      const std::string said = toastOf([&] { tap(button); });
      EXPECT_TRUE(!said.empty() || hub().children().size() > before) << button;
      helper::logic::removeChildPop();
      play(1);
    };
    // Buttons that are put away stand at a negative x and are passed over. The drawer's own button
    // is left out here because it is tapped below, where the drawer has to stay open for the whole
    // loop.
    for (const auto& button : hub().main_node->children())
      if (button->name().starts_with("img_") && button->name() != "img_more" && button->name() != "img_task" && button->name() != "img_zone" &&
          button->visible() && button->position().x > 0)
        answers(std::string(button->name()));
    tap("img_more");
    play(0.3);
    picture(lying ? "drawer" : "drawer_tall");
    // where is a set of bits, so a button can belong to the drawer and to other places at once.
    // The path is used instead of the name.
    for (const HubButton& button : hubButtons())
      if (button.where & HubButton::drawer) answers(button.path());
    tap("img_more");
    EXPECT_FALSE(hub().main_layout.drawerOpen());
  }
}

// Also those that wait until they have something to say.
TEST_F(Hub, NoTwoButtonsOverlap) {
  for (const bool lying : {true, false}) {
    enterHub("oldann", lying);
    for (const bool visiting : {false, true}) {
      hub().main_layout.reflashZoneInfor(visiting);
      std::vector<stage::Ref<stage::Node>> buttons;
      // Gathers the buttons that are on the screen in this state. A row with onHub() must have a
      // node of its name, for its position is read straight away.
      for (const HubButton& row : hubButtons())
        if (const auto button = hub().main_node->find(row.name); row.onHub() && button->position().x > 0) buttons.push_back(button);
      // Keeps the test from passing with nothing to compare, for instance if the buttons had all
      // gone off the screen.
      EXPECT_GE(buttons.size(), visiting ? 2u : 10u);
      // Comparing the addresses inside the vector takes a pair once and leaves out a button
      // against itself: of the 9 combinations of three buttons, 3 remain.
      for (const auto& one : buttons)
        for (const auto& other : buttons)
          if (&one < &other) EXPECT_FALSE(one->worldBox().meets(other->worldBox())) << one->name() << " and " << other->name();
    }
  }
}

TEST_F(Hub, OnlyDevelopersHaveALineToTheServer) {
  // The switch is set before entering, and the hub is entered again after it has changed, so both
  // halves look at a hub that was built with the setting they test.
  app.config.game.IS_OPEN_TEST = true;
  enterHub("ann");
  tap("img_chat");
  play(0.5);
  picture("line");
  type("Test_input/text", "hello");
  tap("Test_input/buttom");
  const auto& said = *std::ranges::find(server.heard, CHAT_SEND_MSG, &Server::Request::cmd);
  EXPECT_NE(said.body.find("hello"), std::string::npos);
  tap("img_chat");
  EXPECT_FALSE(shows("Test_input"));

  app.config.game.IS_OPEN_TEST = false;
  enterHub("ann");
  // The button is still a node and merely put away to the left, whereas the line for typing must
  // not exist at all.
  EXPECT_LT(node("img_chat")->position().x, 0);
  EXPECT_FALSE(hub().main_node->find("Test_input"));
}

TEST_F(Hub, EachNewLevelIsCelebratedUntilATapBesideIt) {
  enterHub("ann");
  // Both levels come before the first tap, so the second card has to wait for the first one to
  // close, and they must come in the order of the levels.
  for (const int level : {3, 4}) {  // two lines, and more than there is room for
    server.tell(fmt::format("set level: {}", level));
    play(1);
  }
  for (const int level : {3, 4}) {
    const auto window = node("special_lv_up");
    EXPECT_EQ(window->seek("level")->child<stage::Label>("num")->text(), std::to_string(level));
    tapAt(window->seek("list")->worldCentre());
    // The window is held here, so it outlives its closing, and a missing parent tells that it has
    // left the screen. Asking by name could find the next card, which has the same one.
    EXPECT_TRUE(window->parent()) << level;
    tapAt({4, 4});
    EXPECT_FALSE(window->parent()) << level;
    play(1);
  }
  EXPECT_FALSE(shows("special_lv_up"));
}

TEST_F(Hub, ANewLevelIsntTappedAwayByWhoeverPopsBugs) {
  enterHub("ann");
  // The card comes up right after a quick gesture. A tap at 0.4 seconds must not close it yet and
  // one at about a second must, so the pause during which it ignores taps has to end between the
  // two.
  flick({480, 90});
  doors::levelUp();
  play(0.4);
  tapAt({4, 4});
  EXPECT_TRUE(shows("special_lv_up"));
  play(0.6);
  tapAt({4, 4});
  EXPECT_FALSE(shows("special_lv_up"));
}

TEST_F(Hub, StandingWhoeverCompetesIsBehindMore) {
  enterHub("oldann", false);
  for (const char* button : {"img_rank", "img_market", "img_match", "img_investors"}) {
    // Opened anew in each round, because choosing a button closes this layer, as the check below
    // demands.
    tap("img_left");
    play(1);
    tap(button);
    play(1);
    EXPECT_FALSE(shows("_btnlayer_")) << "it closes for " << button;
    EXPECT_TRUE(std::ranges::any_of(hub().children(), [](const auto& child) { return dynamic_cast<PopupLayer*>(child.get()); })) << button;
    helper::logic::removeChildPop();
    play(1);
  }
  tap("img_left");
  play(1);
  picture("more");
  EXPECT_EQ(toastOf([this] { tap("img_talk"); }), LANG("MODULE_NOT_OPEN"));
}

TEST_F(Hub, GoToCodesOpenBehindTheirGates) {
  enterHub("ann");
  // Gives the message that a code brings up, or an empty text if it opens without a word. Older
  // messages are cleared first, so none of them is mistaken for the answer.
  const auto says = [this](int code) { return toastOf([=] { helper::logic::openNewLayer(code); }); };
  EXPECT_EQ(says(4), plain(LANG("SYSTEM_UNCLOCK_LV", {{"num", csv::system_unlock(feature::match)->lv}})));
  EXPECT_EQ(says(9), LANG("RANK_OPEN_FAIL", {{"num", csv::ranking(2)->direct_value}}));
  EXPECT_EQ(says(19), "");
  EXPECT_EQ(says(14), "");
  EXPECT_TRUE(shows("daily_tab"));
  server.tell("push PLAYER_INFO_CHANGE_NOTIFY level: 12 fame: 10");
  play(0.1);
  // Rules out the message about the level and nothing more, since at level 12 the code may have
  // something else to say. The fame of 10 in the same push is there for the next line, where
  // prestige is the gate.
  EXPECT_NE(says(4), plain(LANG("SYSTEM_UNCLOCK_LV", {{"num", csv::system_unlock(feature::match)->lv}})));
  EXPECT_EQ(says(22), plain(LANG("SYSTEM_UNCLOCK_P", {{"num", csv::system_unlock(feature::investors)->prestige}})));
  const Point before = middle();
  EXPECT_EQ(says(13), "");
  play(0.5);
  const Point shop = middle();
  EXPECT_GT(distance(shop, before), 100);  // the map went there
  EXPECT_EQ(says(19), "");
  play(0.5);
  EXPECT_GT(distance(middle(), shop), 100);  // to where games are made
}

TEST_F(Hub, ANewLevelBringsWhatItsCardSays) {
  enterHub("ann");
  for (const int level : {2, 3}) {  // the next is there before the first card closes
    server.tell(fmt::format("set level: {}", level));
    play(1);
  }
  tapAt({4, 4});
  play(0.5);
  // Looks for the sum among the scene's direct children, while it is on its way and not yet part
  // of a counter.
  EXPECT_TRUE(std::ranges::any_of(stage::running()->children(), [](const auto& node) {
    const auto* text = dynamic_cast<stage::Label*>(node.get());
    return text && text->text() == "+2,000";
  }));
}

TEST_F(Hub, CloudsHideTheWayFromAnotherScene) {
  enterHub("ann");
  const auto asked = [this](int cmd) { return std::ranges::count(server.heard, cmd, &Server::Request::cmd); };
  EXPECT_EQ(asked(CLIENT_LOGIN_OK), 1);
  EXPECT_EQ(server.heard.back().cmd, NOTICE_INFO_LIST);
  // Puts an empty scene on the stage and clears the name that the app keeps, so that the hub is
  // entered from elsewhere although the player is still logged in.
  stage::enter(stage::make<stage::Scene>());
  app.cur_scene_name = "";
  play(0.1);
  // Forgets the requests of the first entry, which did contain both. What is counted at the end
  // then belongs to the return alone, and a sum of zero means neither was sent.
  server.heard.clear();
  helper::links::toLoading({.parent = "main_city", .child = "panel_npc"});
  play(0.5);
  EXPECT_TRUE(shows("qiehuan_yun"));
  picture("clouds");
  play(3);
  EXPECT_FALSE(shows("qiehuan_yun"));
  EXPECT_TRUE(shows("_top_bar_"));
  EXPECT_EQ(asked(CLIENT_LOGIN_OK) + asked(NOTICE_INFO_LIST), 0);  // once for each login
}

// Whatever happens on the way is shown by the scene that comes.
struct ChangeOfScene : Hub {
  // Raises the level on the server by one above what the client knows, and expects the card in the
  // given scene. The five seconds cover the rest of the change. The card is closed at the end so
  // that the next round starts without one. A failed ASSERT leaves this function, not the test
  // that called it.
  void expectLevelUp(std::string_view scene) {
    server.tell(fmt::format("set level: {}", global->player.level() + 1));
    play(5);
    EXPECT_EQ(app.getCurSceneName(), scene);
    ASSERT_TRUE(shows("special_lv_up"));
    tapAt({3, 3});
    play(2);
  }
};

TEST_F(ChangeOfScene, LosesNothingInWhicheverSecondItHappens) {
  enterHub("oldann");
  bool company = true;
  // The seconds after the start of the change at which the level rises. The target flips first, so
  // the rounds lead to the zone, the hub, the zone and the hub, and each is a real change.
  for (const double moment : {0.05, 0.6, 1.2, 1.8}) {
    SCOPED_TRACE(moment);
    helper::links::toLoading({.company = company = !company});
    play(moment);
    expectLevelUp(company ? "MainScene" : "ZoneScene");
  }
}

TEST_F(ChangeOfScene, LosesNothingWhenTheNextOneBeginsBeforeItHasEnded) {
  enterHub("oldann");
  // The way to the zone has just begun when the hub is asked for, once with no time between them
  // and once a moment later. The later wish must win.
  for (const double moment : {0., 0.05}) {
    SCOPED_TRACE(moment);
    helper::links::toLoading({.company = false}, true);
    play(moment);
    helper::links::toLoading({});
    play(0.6);
    expectLevelUp("MainScene");
  }
}

// Whoever asks twice, or for a scene that can't be made, has a screen that he can use in the end.
TEST_F(Hub, CloudsAlwaysOpen) {
  // A scene whose making fails, to show what the clouds do when there is nothing behind them.
  Registry<GameScene>::all()["BrokenScene"] = [](const Args&) -> stage::Ref<GameScene> { throw std::runtime_error("no such building"); };
  // The stage and the app each know a current scene, and the two must agree; otherwise taps and
  // links would work on different ones.
  const auto usable = [this] { return !shows("qiehuan_yun") && !shows("_waiting_") && stage::running() == app.getCurScene(); };
  enterHub("ann");
  const stage::Ref<stage::Node> first(stage::running());  // held, so that no other scene takes its address
  helper::links::toReplaySence("MainScene");
  play(0.3);
  helper::links::toReplaySence("MainScene");
  play(3);
  EXPECT_TRUE(usable());
  EXPECT_NE(stage::running(), first.get());
  helper::links::toReplaySence("BrokenScene");
  play(3);
  EXPECT_TRUE(usable());
  EXPECT_EQ(app.getCurSceneName(), "MainScene");
  const auto* second = stage::running();
  // With the last argument the scene is made during the call, so the error reaches the caller.
  // Without it, as above, the call returns and the failure has to be dealt with behind the clouds.
  EXPECT_THROW(helper::links::toReplaySence("BrokenScene", {}, true), std::runtime_error);
  play(0.1);
  EXPECT_TRUE(usable());
  EXPECT_EQ(stage::running(), second);
  helper::links::toReplaySence("MainScene");
  play(0.2);
  global->toggleAccount();  // the clouds were on their way to the hub
  play(3);
  EXPECT_TRUE(usable());
  EXPECT_EQ(app.getCurSceneName(), "LoginScene");
}

TEST_F(Hub, CloudsOpenForWhoeverTurnsBackBehindThem) {
  enterHub("ann");
  helper::links::toLoading({.company = false});
  while (app.getCurSceneName() != "ZoneScene" || stage::running() != app.getCurScene()) play(0.02);
  // Makes sure that the loop has stopped in the short time when the new scene is there and the
  // clouds still cover it; the tap has to fall into just that time.
  EXPECT_TRUE(shows("armature_qiehuan"));
  tap("img_zone");
  play(5);
  EXPECT_EQ(app.getCurSceneName(), "MainScene");
  EXPECT_FALSE(shows("armature_qiehuan"));
}

TEST_F(Hub, ALinkThatComesBackBehindCloudsIsLoggedInOnce) {
  enterHub("ann");
  for (const double moment : {0.3, 0.6, 0.9}) {
    SCOPED_TRACE(moment);
    server.heard.clear();
    server.tell("cut");
    play(moment);
    // Heads for the other scene, whichever one the last round ended in, so that a change is under
    // way in each round while the link comes back.
    helper::links::toLoading({.company = app.getCurSceneName() == "ZoneScene"});
    play(8);
    EXPECT_EQ(std::ranges::count(server.heard, LOGIN, &Server::Request::cmd), 1);
    EXPECT_TRUE(upward::logined());
    EXPECT_FALSE(shows("_net_status_node_"));
  }
}

TEST_F(Hub, IsFreshAfterTheLinkWasLost) {
  enterHub("ann");
  server.tell("cut");
  play(0.05);
  // These changes are made in the server's record while the link is down, so the client has to
  // fetch them when it logs in again. The checks below cover labels, data and the buildings on the
  // map.
  server.player("ann").info().set_money(777);
  server.player("ann").studio(1).set_decorate(2);
  server.player("ann").flags().set_data_point(31);
  server.player("ann").flags().set_company_zone_open(2);
  play(10);
  EXPECT_EQ(coins(), "777");
  EXPECT_EQ(read("img_scope_point/label_num"), "31");
  EXPECT_EQ(global->company.getCompany(1)->decorate(), 2);
  EXPECT_TRUE(hub().main_city->scroll_child->find("barrel"));  // the pirates' office
  EXPECT_TRUE(hub().main_city->scroll_child->plot(5).visible());
}

// What a window had asked for is lost with the link.
TEST_F(Hub, AWindowAsksAgainWhenTheLinkIsBack) {
  enterHub("oldann");
  for (const auto& [window, list] : {std::pair(doors::rankings, RANK_GET_LIST), {doors::market, RANK_COMPANY_LIST}, {doors::worldMission, WORLD_TASK_LIST}}) {
    bool filled = false;
    // The listener writes to a local variable of this round, so it has to be removed before the
    // round ends. It is set before the window opens, and a reply with an error doesn't count as
    // filled.
    app.net.addListen(list, this, [&](int, std::string_view, int error) { filled = !error; });
    // The window opens while the link is down, and the wait is long enough for it to return. The
    // list can then arrive only if it is asked for once more.
    server.tell("cut 5");
    ASSERT_TRUE(window());
    play(6);
    EXPECT_TRUE(filled) << window.path;
    app.net.removeListen(list, this);
    tapAt({5, 5});
    play(1);
  }
}
