// Numbers that count, windows that slide, rewards that fly.
#include "app/helper/action.h"

#include <gtest/gtest.h>

#include "app/system/upward.h"
#include "bytes_in_use.h"
#include "stage/scene.h"

using namespace stage;
using namespace helper::action;

namespace {

// Runs the animations on a bare scene whose clock moves only when told to, and looks at the nodes
// between the steps. A test puts its nodes on the scene with put, starts an action and plays some
// seconds, if need be with a look after each step. Where rewards fly, hub tells the action how to
// find the counter or button they go to.
struct Moves : testing::Test {
  Moves() {
    fit(960, 640);
    enter(scene);
    step(0);
  }
  // The functions in hub refer to the scene and to a test's locals, so they may not outlive it.
  ~Moves() override { hub = {}; }
  template <class T>
  Ref<T> put(Ref<T> node, Size size = {100, 40}) {
    node->setSize(size);
    node->setPosition(view().centre());
    scene->add(node);
    return node;
  }
  static void play(double seconds, const std::function<void()>& look = {}) {
    // The half rounds to the nearest step: 2.3 * 100 comes out a little below 230 and would
    // otherwise lose the last one.
    for (int i = 0; i < int(seconds * 100 + 0.5); ++i) {
      step(0.01);
      if (look) look();
    }
  }
  Ref<Scene> scene = make<Scene>();
};

}  // namespace

TEST_F(Moves, NumbersCountToTheirEndAndNoFurther) {
  const auto label = put(make<Label>(""));
  const auto seen = [&](auto&& start, double seconds) {
    std::string texts;
    // Only a text that differs from the last one is noted, so the steps between two numbers leave
    // no trace.
    const auto note = [&, last = std::string()]() mutable {
      if (label->text() != last) texts += (last = label->text()) + " ";
    };
    auto look = note;
    start();
    // Looked at once before any time passes, or the first number could be missed.
    look();
    play(seconds, std::ref(look));
    return texts;
  };
  EXPECT_EQ(seen([&] { rollNum(*label, 0, 3, {.time = 1, .prefix = "+"}); }, 1.1), "+0 +1 +2 +3 ");
  EXPECT_EQ(seen([&] { rollNum(*label, 2, -1, {.time = 1}); }, 1.1), "2 1 0 -1 ");
  EXPECT_EQ(seen([&] { rollNum(*label, 5, 5); }, 2.1), "5 ");
  EXPECT_EQ(seen([&] { rollNumMark(*label, 12, 12.5, {.time = 1}); }, 1.1), "12.0 12.1 12.2 12.3 12.4 12.5 ");
  // Counting to 12.5 shows tenths, but counting to 12 shows whole numbers, even from 10.5.
  EXPECT_EQ(seen([&] { rollNumMark(*label, 10.5, 12, {.time = 1}); }, 1.1), "10 11 12 ");
  rollNum(*label, 0, 9'000'000'000'000'001);
  play(1);
  rollNum(*label, 0, 1'000, {.time = 0.5f});  // takes over
  play(0.1);
  // Had the first count gone on beside the new one, a far longer number would stand here.
  EXPECT_LT(label->text().size(), 5u);
  play(2);
  EXPECT_EQ(label->text(), "1,000");
}

TEST_F(Moves, ANumberThatChangesEachFrameKeepsNothing) {
  const auto label = put(make<Label>("", 24.f));
  const auto second = [&] {
    rollNum(*label, 100'000, 999'999, {.time = 1, .rich = true});
    // Seventy frames are about 1.17 seconds, so the count of one second is over before the next
    // begins.
    for (int i = 0; i < 70; ++i) step(1 / 60.);
  };
  // Run once before measuring, so that what is set up on first use and then stays isn't taken for
  // a leak.
  second();
  const size_t before = bytesInUse();
  for (int i = 0; i < 10; ++i) second();
  EXPECT_LE(bytesInUse(), before + 2'000);
}

TEST_F(Moves, ABarStaysWithinItsEnds) {
  const auto bar = put(make<Bar>("#ui/bar_go"));
  int done = 0;
  changePercent(*bar, 50, 120, 1, [&] { done += 1; });
  play(0.9);
  EXPECT_EQ(bar->percent(), 100);
  // Starts at 0.9 seconds, before the first change has ended, so that one's callback must not come
  // any more.
  changePercent(*bar, 100, 30, 1, [&] { done += 10; });
  play(1.1);
  EXPECT_EQ(bar->percent(), 30);
  changePercent(*bar, 30, 30, 1, [&] { done += 100; });
  play(1.1);
  EXPECT_EQ(done, 10);  // the first change was replaced, the last one was none
}

TEST_F(Moves, WhatIsShakenEndsWhereItWas) {
  const auto node = put(make<Panel>());
  const Point place = node->position();
  float far = 0;
  shakeNode(*node);
  play(0.23, [&] { far = std::max(far, std::abs(node->position().x - place.x)); });
  EXPECT_GT(far, 8);
  EXPECT_LT(distance(node->position(), place), 0.01f);
  fit(640, 960);
  node->setSize({400, 100});
  panelComeIn(*node);
  EXPECT_EQ(node->position().x, place.x - 720);
  play(0.6);
  EXPECT_LT(distance(node->position(), place), 0.01f);
  EXPECT_EQ(node->scale(), (Point{1, 1}));
}

TEST_F(Moves, MoneyFliesToItsCounter) {
  const auto counter = make<Node>();
  counter->setName("img_coin_unlock");
  const auto icon = make<Node>();
  icon->setName("icon");
  icon->setPosition(20, 20);
  counter->add(icon);
  put(counter)->setPosition(900, 600);
  // The goal is the icon inside the counter, not the counter's own position.
  const Point home = counter->toWorld({20, 20});
  hub.part = [&](std::string_view path) { return scene->find(path); };
  // Item, amount and how many nodes fly at once: the number follows small amounts but is held back
  // for larger ones, with 5 for 10 coins and 20 for 100,000.
  const std::tuple<int64_t, int64_t, size_t> flights[] = {{1, 100'000, 20}, {1, 10, 5}, {22006, 3, 3}, {22006, 1, 1}};
  for (const auto& [item, amount, count] : flights) {
    playRewardAnimNew({300, 200}, item, amount, {.flash = true});
    size_t most = 0;
    float near = 1000;
    play(2.15, [&] {
      size_t flying = 0;
      for (const auto& node : scene->children())
        if (node->z() > 0 && node->scale().x == 0.5f) {
          ++flying;
          near = std::min(near, distance(node->position(), home));
        }
      most = std::max(most, flying);
    });
    EXPECT_EQ(most, count) << item << " x " << amount;
    if (item == 1) EXPECT_LT(near, 40);
    // Gives the last ones time to be taken away; anything left behind would add up on the scene.
    play(0.7);
    EXPECT_EQ(scene->children().size(), 1u);  // the counter alone
  }
}

TEST_F(Moves, WhatTheModelHandsOutFlies) {
  upward::flyReward(1, 100, true, 1);
  EXPECT_TRUE(scene->find("reward_tx_special"));
  play(3);
  EXPECT_TRUE(scene->children().empty());
}

TEST_F(Moves, ABoxWaitsForATapAndAlwaysArrives) {
  const auto button = put(make<Panel>());
  button->setName("img_box");
  int landed = 0;
  hub = {.part = [&](std::string_view path) { return scene->find(path); }, .pulse = [&](std::string_view) { ++landed; }};
  playBoxAnim({300, 300}, 1, "img_box");
  // Five seconds without a tap: the box must still be waiting.
  play(5);
  EXPECT_EQ(landed, 0);
  // The tap is far from both box and button, so a touch anywhere near them isn't needed.
  touch(Touch::began, 0, {5, 5});
  touch(Touch::ended, 0, {5, 5});
  play(2.3);
  EXPECT_EQ(landed, 1);
  EXPECT_EQ(scene->children().size(), 1u);
  const auto there = put(make<Panel>());
  // Start and goal are the same point, and even so the flight must end, call back once and take
  // the node off the scene.
  ellipseAction(*there, there->position(), [&] { ++landed; });
  play(2.3);
  EXPECT_TRUE(landed == 2 && !there->parent());
}
