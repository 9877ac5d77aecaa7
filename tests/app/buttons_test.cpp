/*
 * Plays touches on a scene and checks which of them count. The fixture puts nodes on its scene,
 * sends touches at points and moves time with play(); handlers add to `taps`, and sounds collect
 * in `heard`. What a tap blocks outlasts a test, and so do the hooks for sound, log and bubbles,
 * so the fixture first lets time pass, and hooks that were changed are set again at the end.
 */
#include <gtest/gtest.h>

#include "app/app.h"
#include "app/system/calm.h"
#include "app/system/node_ext.h"
#include "stage/scene.h"

using namespace stage;

namespace {
struct Buttons : testing::Test {
  Buttons() {
    upward::sound = [this](std::string_view name) { heard += std::string(name) + " "; };
    play(2);  // past the taps of the test before
    enter(scene);
    step(0);
  }
  // The sound hook holds `this`, so it must be replaced before the fixture is gone.
  ~Buttons() override {
    upward::sound = [](std::string_view) {};
    enter(make<Scene>());
    step(0);
  }
  // Small steps, so that timers come due near their moment. Summing 0.01 is inexact and may add a
  // step, so times under test should keep clear of a limit. play(0) makes no step at all.
  static void play(double seconds) {
    for (double done = 0; done < seconds; done += 0.01) step(0.01);
  }
  Ref<Panel> button(Point at) {
    auto made = make<Panel>();
    made->setSize({100, 100});
    made->setPosition(at);
    scene->add(made);
    return made;
  }
  Ref<Panel> counting(Point at, int protect) {
    auto made = button(at);
    made->onTouch(app.commClickHandler([this] { ++taps; }, protect));
    return made;
  }
  void tap(Point at) {
    touch(Touch::began, 0, at);
    touch(Touch::ended, 0, at);
  }
  Ref<Scene> scene = make<Scene>();
  std::string heard;
  int taps = 0;
};
constexpr Point a{100, 100}, b{300, 100};
}  // namespace

TEST_F(Buttons, OneTapAtATime) {
  struct Case {
    int protect;
    Point second;
    double after;
    bool accepted;
  };
  // A tap blocks other buttons too: 0.2 s after a, b is refused, even with a `protect` of 0. The
  // times 0.3 and 0.6 enclose the 500 ms, 0.9 and 1.1 the 1000.
  for (const auto& [protect, second, after, accepted] : {Case{500, a, 0.3, false},
                                                         {500, a, 0.6, true},
                                                         {500, b, 0.2, false},
                                                         {0, b, 0.2, false},
                                                         {0, a, 0.6, true},
                                                         {ClientApp::each_tap, a, 0.1, true},
                                                         {1000, a, 0.9, false},
                                                         {1000, a, 1.1, true}}) {
    // Longer than the longest protection here, so the first tap of a case isn't refused because of
    // the case before.
    play(2);
    scene->clear();
    counting(a, protect);
    counting(b, protect);
    taps = 0;
    heard.clear();
    tap(a);
    play(after);
    tap(second);
    EXPECT_EQ(taps, accepted ? 2 : 1) << protect << " ms, the second after " << after;
    EXPECT_EQ(heard, accepted ? "button_click button_click " : "button_click ");
  }
}

// A tap that changes the title to another word holds off the next for longer: at 0.9 s "Delete" is
// refused, at 1.1 accepted. Where only the number changes, as from 900 to 1,200, 0.6 s is enough.
TEST_F(Buttons, ASecondTapIsMeantForWhatStoodThere) {
  struct Case {
    const char *first, *then;
    double after;
    bool accepted;
  };
  for (const auto& [first, then, after, accepted] :
       {Case{"Claim", "Delete", 0.9, false}, {"Claim", "Delete", 1.1, true}, {"Refresh 900", "Refresh 1,200", 0.6, true}}) {
    play(2);
    taps = 0;
    const auto widget = make<Button>("", first);
    widget->setPosition(a);
    widget->onTouch(app.commClickHandler([&, then = then] {
      ++taps;
      widget->setTitle(then);
    }));
    scene->add(widget);
    tap(a);
    play(after);
    tap(a);
    EXPECT_EQ(taps, accepted ? 2 : 1) << first << ", " << then << " after " << after;
    widget->remove();
  }
}

TEST_F(Buttons, WhateverHasComeUnderAFingerWaitsUntilItIsMeant) {
  const std::function<void(Node&)> kinds[] = {
      [this](Node& card) { tapAnywhere(card, [this] { ++taps; }); },
      [this](Node& cell) { bubble(cell, {.bubble = {.text = "?"}, .release = [this](const Touch& touch, bool) { taps += touch.phase == Touch::ended; }}); }};
  for (const auto& wire : kinds) {
    play(2);
    counting(a, 0);
    tap(a);
    taps = 0;
    const auto fresh = button(a);
    fresh->setName("fresh");
    wire(*fresh);
    // The first tap comes 0.6 s after the new node and is refused; the next two, at 1.2 and 1.8 s,
    // count.
    for (const int heard : {0, 1, 2}) {
      play(0.6);
      tap(a);
      EXPECT_EQ(taps, heard);
    }
  }
}

TEST_F(Buttons, TwoQuickTapsAreMeantForOneThing) {
  const auto cell = button(a);
  for (const auto& [after, quick] : {std::pair(0.45, true), {0.55, false}}) {
    play(1);
    tap(a);
    tappedTwice(*cell);
    play(after);
    tap(a);
    EXPECT_EQ(tappedTwice(*cell), quick) << after;
  }
}

TEST_F(Buttons, AreTappedAtTheirRimThoughTheyGiveWay) {
  const auto widget = counting(a, 0);
  // A pressed button shrinks to 0.9. About its middle that draws the edge in by 5, past a finger 2
  // from the rim, and the tap must count all the same.
  const Point rim = widget->toWorld({2, 50});
  touch(Touch::began, 0, rim);
  play(0.2);
  touch(Touch::ended, 0, rim);
  EXPECT_EQ(taps, 1);
  play(1);
  touch(Touch::began, 0, rim);
  touch(Touch::moved, 0, rim - Point{40, 0});
  touch(Touch::ended, 0, rim - Point{40, 0});
  EXPECT_EQ(taps, 1) << "he thought better of it";
}

TEST_F(Buttons, APressComesUpAgainWhoeverElseWasTapped) {
  const auto first = counting(a, 500);
  counting(b, 500);
  touch(Touch::began, 0, a);
  play(0.1);
  EXPECT_FLOAT_EQ(first->scale().x, 0.9f);
  // A second finger taps b while the first holds a. One tap counts in all, but a must grow back to
  // full size.
  touch(Touch::began, 1, b);
  touch(Touch::ended, 1, b);
  touch(Touch::ended, 0, a);
  play(0.3);
  EXPECT_EQ(taps, 1);
  EXPECT_FLOAT_EQ(first->scale().x, 1);
  play(1);
  touch(Touch::began, 0, a);  // slides off
  touch(Touch::ended, 0, {600, 600});
  play(0.3);
  EXPECT_EQ(taps, 1);
  EXPECT_FLOAT_EQ(first->scale().x, 1);
}

TEST_F(Buttons, AnErrorInAHandlerIsToldAndTheNextTapWorks) {
  std::string log;
  const auto before = std::exchange(onLog, [&](std::string_view line) { log += std::string(line) + "\n"; });
  button(a)->onTouch(app.commClickHandler([&] { throw std::runtime_error(taps++ ? "again" : "no row 7"); }));
  tap(a);
  play(0.6);
  tap(a);
  const int failing = poll([] { throw std::runtime_error("in every frame"); });
  play(2);
  cancel(failing);
  onLog = before;
  // play(2) makes some 200 steps, yet the poller's fault may be logged only once, so the first and
  // the last place found must be the same.
  EXPECT_EQ(log.find("in every frame"), log.rfind("in every frame"));
  const std::string line(40, '-');
  EXPECT_TRUE(log.starts_with(line + "\nSCRIPT ERROR: no row 7\n\nin touch")) << log;
  EXPECT_NE(log.find("again"), log.npos);
}

TEST_F(Buttons, ThreeFaultsInOneStepAreThreeBlocksThatSayWhere) {
  std::string log;
  const auto before = std::exchange(onLog, [&](std::string_view line) { log += std::string(line) + "\n"; });
  const std::map<int, int> none;
  after(0, [&] { none.at(1); });
  after(0, [&] { none.at(1); });
  after(0, [] { throw std::runtime_error("map::at"); });
  // The line of the first after(0), three above. The check looks for that line and the two below
  // it, so these four must stay together. Faults with equal text must not melt into one block.
  const int line = __LINE__ - 3;
  play(0.1);
  onLog = before;
  for (int i = 0; i < 3; ++i) EXPECT_NE(log.find(fmt::format("\n  tests/app/buttons_test.cpp:{} ", line + i)), log.npos) << log;
}

TEST_F(Buttons, AHeldButtonRepeatsAndATooltipKnowsALongTouch) {
  const auto more = button(a);
  longTouch(*more, {.press = [this] { ++taps; }});
  touch(Touch::began, 0, a);
  EXPECT_EQ(taps, 1);
  play(0.45);
  EXPECT_EQ(taps, 1);
  play(0.3);  // at 0.5, 0.6 and 0.7
  EXPECT_EQ(taps, 4);
  touch(Touch::ended, 0, a);
  play(1);
  EXPECT_EQ(taps, 4);

  std::string told;
  upward::showBubble = [&](Node&, Point, const upward::Bubble& bubble) { told += "+" + bubble.text; };
  upward::hideBubble = [&] { told += "-"; };
  bubble(*button(b), {.bubble = {.text = "tip"}, .release = [&](const Touch&, bool held) { told += held ? "long " : "short "; }});
  for (const double held : {0.6, 0.1, 0.0}) {
    touch(Touch::began, 0, b);
    play(held);
    touch(Touch::ended, 0, b);
    play(0.1);
  }
  // The touch held for 0.0 s gets no step, so its bubble never came up, yet hiding and release are
  // still reported.
  EXPECT_EQ(told, "+tip-long +tip-short -short ");

  // A list that is filled anew wires its rows while one of them is held.
  told.clear();
  const auto row = button(b);
  const auto wire = [&](const std::string& text) {
    bubble(*row, {.bubble = {.text = text}, .release = [&](const Touch&, bool held) { told += held ? "long " : "short "; }});
  };
  wire("a text that is longer than what a string keeps in itself");
  touch(Touch::began, 0, b);
  // The finger went down under the old wiring, so the old text must still be there to be shown a
  // moment later.
  wire("new");
  play(0.1);
  touch(Touch::ended, 0, b);
  EXPECT_EQ(told, "+a text that is longer than what a string keeps in itself-short ");
  upward::showBubble = [](Node&, Point, const upward::Bubble&) {};
  upward::hideBubble = [] {};
}

TEST_F(Buttons, ActionsOnNodes) {
  const auto node = button(a);
  const auto count = [this](Node&) { ++taps; };
  perform(*node, count, 0, 5, 7);  // at once, and once
  EXPECT_TRUE(taps == 1 && !node->running(7));
  perform(*node, count, 1, -1, 7);
  perform(*node, count, 1, -1, GUIDE_SPECIAL_ACTION_TAG);
  // Two timers of 1 s add 4 in 2.5 s, which makes 5 with the first call.
  play(2.5);
  EXPECT_EQ(taps, 5);
  stopAll(*node);
  play(1);
  EXPECT_EQ(taps, 6);  // the tutorial's goes on
  // Paths that lead nowhere keep their place as null, so the results line up with the list.
  const auto found = children(*scene, "no/such,  , x");
  EXPECT_TRUE(found.size() == 3 && !found[0] && !found[2]);
}
