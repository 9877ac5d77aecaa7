// Windows that ask, explain or give.
#include <gtest/gtest.h>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/share_box.h"
#include "app/config/config.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/pop.h"
#include "app/net/commands/promotion.h"
#include "app/net/packet.h"
#include "proto/config.pb.h"
#include "proto/player.pb.h"
#include "stage/list.h"

using namespace stage;
namespace pop = helper::pop;

namespace {

struct Dialogs : testing::Test {
  Dialogs() {
    fit(960, 640);
    enter(make<Scene>());
    step(1);  // past the taps of the test before
  }
  // asks is static and the tests change it by ticking the box; left at false, it would keep the
  // questions of the next test from coming.
  ~Dialogs() override { GoldConfirm::asks = true; }
  static void play(double seconds) {
    // Half a frame is added before the cut to whole frames, so that a product just below 36 still
    // plays 36.
    for (int i = 0; i < int(seconds * 60 + 0.5); ++i) step(1 / 60.);
  }
  static void tap(std::string_view name) {
    const auto node = running()->seek(name);
    // ASSERT leaves only this function; the test that called it goes on.
    ASSERT_TRUE(node) << name;
    const Point at = node->worldCentre();
    touch(Touch::began, 0, at);
    touch(Touch::ended, 0, at);
    play(0.55);  // past the guard of the buttons
  }
  static bool open() { return !running()->children().empty(); }
};

}  // namespace

TEST_F(Dialogs, SpendingAsksOnceOrNotAtAll) {
  int spent = 0;
  const GoldConfirm::Offer offer{.title = "Finish?", .text = "<*2>20", .sure = "Do it", .func = [&] { ++spent; }};
  auto free = offer;
  free.cost = 0;
  // A cost of 0 needs no question: func runs at once and there is no window to return.
  EXPECT_EQ(pop::goldconfirm(free), nullptr);
  EXPECT_EQ(spent, 1);

  pop::goldconfirm(offer);
  // While one question is open a second one is refused.
  EXPECT_TRUE(pop::goldconfirm(offer)->refused());
  play(0.6);
  tap("chose");
  EXPECT_FALSE(GoldConfirm::asks);
  tap("chose");
  EXPECT_TRUE(GoldConfirm::asks);
  tap("chose");
  tap("btn1");
  // Three taps on the box leave asks at false, true, false. btn1 closes the window without
  // spending, yet the tick is kept.
  EXPECT_TRUE(!GoldConfirm::asks && !open());
  EXPECT_EQ(spent, 1);

  auto bare = offer;
  // asks is false by now, but with hide the question comes all the same, only without the box to
  // tick and its tip.
  bare.hide = true;
  auto& last = *pop::goldconfirm(bare);
  EXPECT_FALSE(last.main_node->child("img_bg/chose")->visible() || last.main_node->child("img_bg/tip")->visible());
  play(0.6);
  // Touched by hand, because tap() would play on and hide whether func runs before the next frame.
  const auto sure = running()->seek("btn2");
  touch(Touch::began, 0, sure->worldCentre());
  touch(Touch::ended, 0, sure->worldCentre());
  EXPECT_EQ(spent, 2);  // at once; the window goes meanwhile
  play(0.6);
  EXPECT_FALSE(open());
}

TEST_F(Dialogs, ASecondTapDoesntAnswerTheQuestionThatTheFirstHasBrought) {
  int spent = 0;
  const auto ask = [&] { return pop::goldconfirm({.title = "Unlock now?", .text = "<*2>20", .sure = "Do it", .func = [&] { ++spent; }}); };
  // The second caption is the same as that of the sure button, so the words on a button must make
  // no difference.
  for (const char* caption : {"Unlock now 20", "Do it"}) {
    const auto unlock = make<Button>("", caption);
    unlock->setName("unlock");
    // Opened once just to learn where btn2 will stand. The unlock button is then put on that very
    // spot, so that both taps land at one place.
    ask();
    play(0.6);
    unlock->setPosition(running()->seek("btn2")->worldCentre());
    running()->clear();
    running()->add(unlock);
    unlock->onTouch(app.commClickHandler(ask));
    spent = 0;
    tap("unlock");
    tap("btn2");
    // The first tap opens the question, the second hits btn2 about half a second later and is
    // dropped, and the third one spends.
    EXPECT_EQ(spent, 0) << caption;
    tap("btn2");
    EXPECT_EQ(spent, 1) << caption;
    running()->clear();
    play(1);
  }
}

TEST_F(Dialogs, ASecondTapDoesntCloseWhatTheFirstHasOpened) {
  const auto more = make<Button>("", "More");
  more->setName("more");
  more->setPosition(480, 320);
  running()->add(more);
  more->onTouch(app.commClickHandler([] {
    for (int i = 0; i < 2; ++i) ADD_TO_SCENE(make<PopupLayer>(PopupLayer::Options{.mask_closable = true, .pop_layer = 0}));
  }));
  // The first tap opens two windows, the second is dropped, and the third and fourth close one
  // window each. The 1 added below is the button itself.
  for (const size_t windows : {2, 2, 1, 0}) {  // and then one after the other
    tap("more");
    EXPECT_EQ(running()->children().size(), 1 + windows);
  }
}

TEST_F(Dialogs, AQuestionEndsWithItsOffer) {
  global.renew();
  global->comm.server_time = 1000;
  int spent = 0;
  pop::goldconfirm({.title = "Finish?", .text = "", .sure = "Do it", .func = [&] { ++spent; }, .close_time = 1003});
  play(2.5);
  EXPECT_TRUE(open());
  // The offer is over at close_time itself, not a second later: the window goes without an answer
  // and nothing is spent.
  global->comm.server_time = 1003;
  play(1.6);
  EXPECT_TRUE(!open() && spent == 0);
}

TEST_F(Dialogs, RulesListWhatTheBestWin) {
  // Gives each ranked row as its rank and the number of its rewards, such as "第1名 2; ". Rows
  // without a rank, like plain text, are passed over, and the window is removed so that the next
  // one can open.
  const auto rows = [](const Rule::Text& text) {
    auto& rule = pop::rule(text);
    std::string all;
    for (const auto& item : rule.main_node->child<List>("img_bg/list")->items())
      if (const auto rank = item->find<Label>("bg/rank")) all += richOf(*rank) + " " + std::to_string(item->child<List>("list_reward")->items().size()) + "; ";
    rule.remove();
    return all;
  };
  EXPECT_EQ(rows({.title = "Rules", .content = "Be kind."}), "");
  EXPECT_EQ(rows({.title = "Market", .table = Rule::market}), "");  // nobody is in the game, so he has no rank
  const std::string arena = rows({.title = "Arena", .content = "Win.", .table = Rule::arena});
  EXPECT_TRUE(arena.starts_with("第1名 2; 第2名 2; 第3名 2; 第4-10名 2; ")) << arena;
  // Each row ends with one semicolon, so this counts nine rows. Ranks that win the same share a
  // row, as 4 to 10 do above.
  EXPECT_EQ(std::ranges::count(arena, ';'), 9);
  EXPECT_TRUE(rows({.title = "World", .table = Rule::world_mission, .group = 1}).starts_with("第1名 "));
  pop::rule({.title = "Rules", .content = "Be kind.", .scale_in = true});
  play(0.5);
  tap("btn");
  EXPECT_FALSE(open());
}

TEST_F(Dialogs, WhatWasTypedIsTheAnswer) {
  std::string got = "nothing";
  pop::input("Your name?",
             {.press =
                  [&](const std::string& typed) {
                    got = typed;
                    pop::sure("Really?", {.press = [&] { got += "!"; }}, {.caption = "No"});
                  }},
             {}, "Ann");
  play(0.3);
  // The second button was given as {}, so it isn't shown.
  EXPECT_FALSE(running()->seek("btn_2"));
  tap("btn_1");
  // The text that stood there from the start counts as typed, though nobody has touched it.
  EXPECT_EQ(got, "Ann");
  // This btn_1 belongs to the box that the first answer has opened; the input is gone by now.
  tap("btn_1");
  EXPECT_TRUE(got == "Ann!" && !open());
}

TEST_F(Dialogs, RewardsOfAKindAreOne) {
  config_msg::MissionRewardList rewards;
  const auto add = [&](int item, int num) {
    auto& reward = *rewards.add_list();
    reward.set_type_id(item);
    reward.set_num(num);
  };
  add(1, 5);
  add(2, 1);
  add(1, 7);
  int closed = 0;
  auto& box = pop::item(rewards, [&] { ++closed; });
  const auto& cells = box.main_node->child<List>("listview")->items();
  ASSERT_EQ(cells.size(), 2u);
  // The two rewards of type 1 share a cell, 5 + 7 = 12, and type 2 has the other.
  EXPECT_EQ(cells[0]->child<Label>("label_num")->text(), "12");
  // The cells are made at once but appear bit by bit, so they are there before they can be seen.
  EXPECT_FALSE(cells[0]->visible());
  play(0.5);
  EXPECT_TRUE(cells[1]->visible());
  tap("btn_close");
  EXPECT_TRUE(closed == 1 && !open());
  // With true at the end the function is called as soon as the rewards are in, without waiting for
  // the button. Closing must then not call it a second time.
  pop::item(
      rewards, [&] { ++closed; }, true);
  play(0.6);
  EXPECT_EQ(closed, 2);  // they are in
  tap("btn_close");
  EXPECT_EQ(closed, 2);
}

TEST_F(Dialogs, ASharedGamePaysAndCloses) {
  global.renew();
  auto& flag = global->player.getPlayerFlag();
  EXPECT_FALSE(pop::share(1));  // switched off
  flag.set_is_share_open(1);
  flag.set_share_reward_flag(1);
  EXPECT_FALSE(pop::share(1));  // paid already
  flag.set_share_reward_flag(2);
  const auto* box = pop::share(1);
  ASSERT_TRUE(box);
  EXPECT_FALSE(static_cast<const ShareBox*>(box)->share_text.empty());
  config_msg::MissionRewardList rewards;
  rewards.add_list()->set_type_id(2);
  const std::string body = rewards.SerializeAsString();
  std::string answer;
  // An answer as the server sends it: three numbers, namely the command, the length of the body
  // and a zero, and then the body.
  for (const auto number : {int(SHARE_REWARD_GET), int(body.size()), 0}) packet::append(answer, uint32_t(number));
  app.net.onData(answer + body);
  // Once the reward has come there is nothing more to share, so only the way out is left.
  EXPECT_TRUE(running()->seek("btn_close") && !running()->seek("btn_share"));
}
