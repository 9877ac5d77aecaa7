/*
 * Drives actions and timers through step(), whose argument is the seconds that pass, and checks by
 * counts and positions what has run. The fixture enters a scene and hangs one node in it; a test
 * runs actions on that node, then takes short or long steps. Several tests end or stop something
 * from inside its own callback, while the step is still under way. The clock is shared between
 * tests, so timers set without a node must be cancelled or run out.
 */
#include "stage/action.h"

#include <gtest/gtest.h>

#include "stage/scene.h"

using namespace stage;

namespace {
struct Actions : testing::Test {
  Actions() {
    enter(scene);
    step(0);
    scene->add(node);
  }
  ~Actions() override { scene->clear(); }  // the scene stays on the stage, and the clock goes on
  Ref<Scene> scene = make<Scene>();
  Ref<Node> node = make<Node>();
};
}  // namespace

TEST_F(Actions, KeepPaceOverLongFrames) {
  int calls = 0;
  node->run(wait(0.01f).then(call([&] { ++calls; })).times(100));
  // 25 rounds of 0.01 fit in 0.255 seconds and must run in this one step. The next second has time
  // for 100 more, but times(100) ends the count at 100.
  step(0.255);
  EXPECT_EQ(calls, 25);
  step(1);
  EXPECT_EQ(calls, 100);
}

TEST_F(Actions, MovesOnOneNodeAddUp) {
  node->run(moveBy({100, 0}, 1).ease(backOut));
  node->run(moveBy({0, 50}, 0.5f).then(moveBy({0, -10}, 0.5f)));
  for (int i = 0; i < 70; ++i) step(1 / 60.);
  EXPECT_NEAR(node->position().x, 100, 0.01);
  EXPECT_NEAR(node->position().y, 40, 0.01);
}

TEST_F(Actions, ANodeMayEndInsideItsOwnCallback) {
  const Weak<Node> watch(node);
  int after_end = 0;
  const auto more = [&] { return call([&] { ++after_end; }); };
  // This clear drops the last hold on the node, as the fixture gives up its own below. The
  // partner, the follower, the second round and the separate action must then stay silent.
  node->run(call([&] { scene->clear(); }).with(more()).then(more()).times(2).then(more()));
  node->run(more());
  node = nullptr;
  step(0.1);
  step(0.1);
  EXPECT_FALSE(watch);
  EXPECT_EQ(after_end, 0);
}

TEST_F(Actions, AStepUnderWayMayEndItselfAndBeginOthers) {
  int begun = 0;
  const auto crowd = [&] {
    for (int i = 0; i < 100; ++i) scene->run(call([&] { ++begun; }));  // more than the list has room for
  };
  const auto other = make<Node>();
  scene->add(other);
  other->run(tween(1, [&](Node& self, float part) {
               if (part < 0.3f) return;
               self.stop();
               crowd();
             }).then(call([] { ADD_FAILURE() << "it had ended"; })));
  // Reading the text after clear() shows that the closure lives on while it runs, though its node
  // has ended. The parts go 0.2, 0.4, so the second step is the first to pass 0.3.
  node->run(tween(1, [&, kept = std::string(50, 'x')](Node&, float part) {
    if (part < 0.3f) return;
    scene->clear();
    crowd();
    EXPECT_EQ(kept.back(), 'x');
  }));
  node = nullptr;
  for (int i = 0; i < 10; ++i) step(0.2);
  EXPECT_EQ(begun, 200);
}

TEST_F(Actions, WhatACallbackEndsDoesNothingMoreInALongFrame) {
  int fired = 0, timer = 0;
  timer = node->every(0.1f, [&] {
    ++fired;
    node->unschedule(timer);
  });
  node->run(wait(0.1f).then(call([&] { node->stop(); })).then(call([&] { ++fired; })).forever());
  step(1);
  EXPECT_EQ(fired, 1);
}

TEST_F(Actions, ABounceBegunAnewEndsAtItsSize) {
  // A bounce takes 0.22 seconds and a new one begins each 0.05, so it starts from a scale between
  // 1 and 1.2. The end must still be exactly 1.
  for (int i = 0; i < 6; ++i, step(0.05)) node->run(scaleTo(1.2f, 0.08f).then(scaleTo(1, 0.14f)));
  step(1);
  EXPECT_EQ(node->scale(), (Point{1, 1}));
}

TEST_F(Actions, ATimerThatSetsItselfAgainAtOnceFiresOnceAStep) {
  int fired = 0;
  const std::function<void()> again = [&] {
    if (++fired < 100) after(0, again);
  };
  after(0, again);
  step(0.1);
  step(0.1);
  EXPECT_EQ(fired, 2);
  while (fired < 100) step(0.1);
}

TEST_F(Actions, ATimerMayHoldWhatEndsOthers) {
  int others[5];
  for (int& other : others) other = after(9, [] { ADD_FAILURE(); });
  // The deleter runs when the closure is destroyed, so cancelling this timer cancels others[1]
  // from within. The loop below then cancels that one a second time.
  cancel(after(9, [held = std::shared_ptr<int>(&others[1], [](const int* timer) { cancel(*timer); })] {}));
  for (const int other : others) cancel(other);
  step(10);
}

TEST_F(Actions, APollerThatEndsItselfCostsNobodyHisTurn) {
  int turns = 0, once = 0;
  once = poll([&] { cancel(once); });
  const int other = poll([&] { ++turns; });
  for (int i = 0; i < 3; ++i) step(0.1);
  cancel(other);
  step(0.1);
  EXPECT_EQ(turns, 3);
}

TEST_F(Actions, EndlessRoundsOfNoLengthRunOnceAFrame) {
  int calls = 0;
  node->run(call([&] { ++calls; }).forever());
  step(0.1);
  step(0.1);
  EXPECT_EQ(calls, 2);
}

TEST_F(Actions, StopSparesTimersAndTheNamedTag) {
  int timer = 0;
  node->every(0.1f, [&] { ++timer; });
  node->run(moveBy({10, 0}, 1).tagged(7));
  node->run(moveBy({0, 10}, 1).tagged(8));
  node->stopExcept(7);
  step(1);
  EXPECT_EQ(timer, 10);
  EXPECT_NEAR(node->position().x, 10, 0.01);
  EXPECT_EQ(node->position().y, 0);
}

TEST_F(Actions, NoTimerFiresAfterItsNodeHasGone) {
  int fired = 0;
  const auto inner = make<Node>();
  node->add(inner);
  for (const auto& n : {node, inner}) {
    n->after(0.5f, [&] { ++fired; });
    n->every(0.1f, [&] { ++fired; });
  }
  node->remove(false);  // carried elsewhere: they wait, and go on
  step(1);
  EXPECT_EQ(fired, 0);
  const auto carried = make<Node>();
  scene->add(carried);
  carried->every(0.1f, [&, self = carried.get()] {
    self->setTag(self->tag() + 1);
    self->remove(false);
  });
  step(1);
  EXPECT_EQ(carried->tag(), 1);
  scene->add(node);
  // The two repeating timers fire once each, which makes 2; the single shots of 0.5 have 0.4 still
  // to wait. A remove() without false then ends them for good.
  step(0.1);
  EXPECT_EQ(fired, 2);
  node->remove();
  scene->add(node);
  step(1);
  EXPECT_EQ(fired, 2);
  node->after(0.5f, [&] { ++fired; });
  node = nullptr;
  scene->clear();
  step(1);
  EXPECT_EQ(fired, 2);
}
