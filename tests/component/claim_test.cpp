// What every window does with a price, a claim and a wait.
#include "app/component/countdown.h"
#include "app/component/hold.h"
#include "app/component/spend.h"
#include "app/component/tabs.h"
#include "app/global/comm.h"
#include "app/net/commands/store.h"
#include "road/hub.h"

namespace {

// A window that sends one claim and writes down how it ended. "held" would mean that the hold
// still stood when the refusal was heard; it has to be let go before the listeners are told.
class Claims final : public PopupLayer {
 public:
  Claims() : PopupLayer(Options{.pop_layer = 60}) {
    listen<ITEM_USE>([this](const auto&) { heard += "answer"; }, [this] { heard += hold.holds() ? "held" : "refusal"; });
  }
  Hold hold{*this, {ITEM_USE}, {.level = true, .queue = true, .aim = PlayerEvent}};
  std::string heard;
  bool claim() {
    return hold.send<ITEM_USE>([](auto& request) { request.set_id(1); });
  }
};

class Claim : public Hub {
 protected:
  bool held() { return global->pop.holds(&Held::coins) && global->pop.holds(&Held::level); }
};

}  // namespace

TEST_F(Claim, LetsGoHoweverItEnds) {
  enterHub("oldann");
  auto& window = popUp<Claims>();
  EXPECT_TRUE(window.claim());
  EXPECT_TRUE(held());
  int shown = 0;  // counters that wait for what the claim brings
  global->pop.addLayerFunc([&] { ++shown; });
  EXPECT_TRUE(global->pop.getGetGameState());
  EXPECT_FALSE(window.claim()) << "the first is still under way, and this one never leaves";
  // The claim that was turned away must not let go of what the first one still holds.
  EXPECT_TRUE(held() && global->pop.getGetGameState());
  play(0.5);
  EXPECT_EQ(window.heard, "refusal");
  EXPECT_FALSE(held() || global->pop.getGetGameState());
  EXPECT_EQ(shown, 1);

  // A server that says nothing can't hold the player forever: the hold still stands after 9
  // seconds and is gone by 11, and the waiting counters go on.
  server.tell("silence 30");
  EXPECT_TRUE(window.claim());
  global->pop.addLayerFunc([&] { ++shown; });
  play(9);
  EXPECT_TRUE(held());
  EXPECT_EQ(shown, 1);
  play(2);
  EXPECT_FALSE(held() || global->pop.getGetGameState());
  EXPECT_EQ(shown, 2);

  auto& other = popUp<Claims>();
  EXPECT_TRUE(other.refused());
  // Here nothing was sent, so no answer can end the hold; closing the window has to.
  window.hold.take();
  window.remove();
  play(0.1);
  EXPECT_FALSE(held());
}

TEST_F(Claim, APriceIsPaidAskedForOrMissing) {
  enterHub("oldann");
  int sent = 0;
  const auto request = [&] { ++sent; };
  // An empty ask means no question: the request goes out at once.
  EXPECT_TRUE(spend({{ITEM_MONEY, 10}}, request, {.ask = {}}));
  EXPECT_EQ(sent, 1);
  EXPECT_TRUE(spend({{ITEM_POINT, 10}}, request, {.ask = {.title = "?", .text = "10?"}}));
  // With a title and a text the request waits for btn2, although spend has already returned true.
  play(0.5);
  EXPECT_EQ(sent, 1);
  tap("btn2");
  EXPECT_EQ(sent, 2);
  play(0.5);
  bool left = false;
  // One missing item fails the whole price. Nothing is sent; leave is called and the shop opens.
  EXPECT_FALSE(spend({{ITEM_MONEY, 10}, {22001, 1'000'000}}, request, {.leave = [&] { left = true; }}));
  play(0.6);
  EXPECT_TRUE(left && shows("Shop_Enter"));
  EXPECT_EQ(sent, 2);
}

TEST_F(Claim, AWaitEndsOnceAndCanBeCutShort) {
  enterHub("oldann");
  const auto label = stage::make<stage::Label>("", 20.f);
  const auto button = stage::make<stage::Node>();
  button->setName("early");
  button->setSize({80, 80});
  button->setPosition(480, 320);
  stage::running()->add(label, 1'000'000);
  stage::running()->add(button, 1'000'000);
  int ended = 0, sent = 0;
  const int64_t end = global->comm.server_time + 100;
  countdown(*label, end, {.ended = [&] { ++ended; }});
  // 100 seconds are 1 minute and 40 seconds.
  EXPECT_EQ(label->text(), "00:01:40");
  const auto price = stage::make<stage::Label>("", 20.f);
  button->add(price);
  finishEarly(*button, *price, end, [&] { ++sent; });
  tap("early");
  EXPECT_EQ(sent, 1);
  // Five seconds beyond the end, to see that ended isn't called again.
  play(105);
  EXPECT_EQ(ended, 1);
  // The wait is over, so there is nothing left to cut short and the tap sends nothing.
  tap("early");
  EXPECT_EQ(sent, 1);
}

TEST(Registered, TwiceEndsTheStartAndNamesBoth) {
  // The statement runs in a process of its own, so neither the exit nor the doubled name touches
  // the other tests.
  EXPECT_EXIT(
      {
        Registry<PopupLayer>::add<PopupLayer>("app.module.test.Twice", "here.cpp:1");
        Registry<PopupLayer>::add<PopupLayer>("app.module.test.Twice", "there.cpp:2");
      },
      testing::ExitedWithCode(1), "Twice is there twice: in here.cpp:1 and in there.cpp:2");
}
