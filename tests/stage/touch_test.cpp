/*
 * Sends made-up fingers to a running scene and checks who hears them, in which order and how each
 * touch ends. Panels made by box() add their name and a letter for the phase to one string, so a
 * single comparison covers both the receivers and the order. Further tests cover fingers that no
 * node has taken, changes of scene or tree in the middle of a touch, and events sent by name. A
 * finger stays down between calls until it is ended.
 */
#include <gtest/gtest.h>

#include "stage/bars.h"
#include "stage/list.h"
#include "stage/scene.h"
#include "stage/shape.h"

using namespace stage;

namespace {
struct Touches : testing::Test {
  Touches() {
    enter(scene);
    step(0);
  }
  // Adds a panel of 100 by 100 with its middle at the given point: at {100, 100} it reaches from
  // 50 to 150. The letters b, m, e and c follow the order of the phases in Touch.
  Ref<Panel> box(Point at, std::string name, int z = 0) {
    auto panel = make<Panel>();
    panel->setSize({100, 100});
    panel->setPosition(at);
    panel->onTouch([this, name](Node&, const Touch& t) { heard += name + "bmec"[t.phase]; });
    scene->add(panel, z);
    return panel;
  }
  void tap(Point at) {
    touch(Touch::began, 0, at);
    touch(Touch::ended, 0, at);
  }
  Ref<Scene> scene = make<Scene>();
  std::string heard;
};
}  // namespace

TEST_F(Touches, TheTopmostSwallowsUnlessToldOtherwise) {
  box({100, 100}, "low");
  const auto high = box({120, 100}, "high", 5);
  // 110 lies in both boxes, as low reaches from 50 to 150 and high from 70 to 170.
  tap({110, 100});
  EXPECT_EQ(heard, "highbhighe");
  heard.clear();
  high->setSwallow(false);
  tap({110, 100});
  EXPECT_EQ(heard, "highblowbhighelowe");
  heard.clear();
  high->setVisible(false);
  tap({110, 100});
  EXPECT_EQ(heard, "lowblowe");
}

TEST_F(Touches, SlidingOffCancels) {
  box({100, 100}, "a");
  touch(Touch::began, 0, {100, 100});
  // The box ends at 150, so the finger is now off it. The box still hears the move, but the
  // lifting reaches it as a cancel.
  touch(Touch::moved, 0, {300, 100});
  touch(Touch::ended, 0, {300, 100});
  EXPECT_EQ(heard, "abamac");
}

TEST_F(Touches, HitsFollowMirroringTurningAndClipping) {
  const auto window = make<Panel>();
  window->setSize({50, 200});
  window->setPosition(200, 200);
  window->setClipping(true);
  scene->add(window);
  const auto inside = box({0, 0}, "x");
  // Moves the box out of the scene and into the window, whose lower left corner is at 175, 100.
  // Its position of 50, 100 is therefore 225, 200 in the scene, just on the window's right edge.
  window->add(inside);
  inside->setPosition(50, 100);  // half of it stands out of the window
  inside->setScale(Point{-1, 1});
  inside->setRotation(90);
  tap({215, 200});
  EXPECT_EQ(heard, "xbxe");
  // 240 is still within the turned box but beyond the window's edge at 225, so clipping keeps the
  // touch away.
  tap({240, 200});
  EXPECT_EQ(heard, "xbxe");
}

TEST_F(Touches, FingersGoToThoseWhoFollowAllOnlyWhereNoneIsSwallowed) {
  size_t most = 0;
  scene->onFingers([&](std::span<const Touch> all) {
    most = std::max(most, all.size());
    return false;
  });
  box({100, 100}, "a");
  touch(Touch::began, 0, {100, 100});
  // The box has swallowed finger 0, so the scene isn't told of it. Fingers 1 and 2 come down on
  // nothing and are counted.
  EXPECT_EQ(most, 0u);
  touch(Touch::began, 1, {400, 300});
  touch(Touch::began, 2, {500, 300});
  EXPECT_EQ(most, 2u);
  Point way;
  scene->onFingers([&](std::span<const Touch> all) {
    for (const Touch& finger : all) way = way + finger.at - finger.last;
    return false;
  });
  touch(Touch::moved, 1, {410, 320});
  touch(Touch::moved, 2, {500, 310});
  // Finger 1 adds {10, 20} and finger 2 adds {0, 10}. The sum is right only if the way of finger 1
  // isn't counted again when finger 2 moves.
  EXPECT_EQ(way, (Point{10, 30}));
  for (int finger : {0, 1, 2}) touch(Touch::ended, finger, {400, 300});
}

TEST_F(Touches, TheSceneMayChangeInsideACallback) {
  const auto button = make<Panel>();
  button->setSize({100, 100});
  scene->add(button);
  button->onTouch([&](Node& self, const Touch&) {
    self.remove();
    enter(make<Scene>());
    step(0);
  });
  // Gives up the fixture's hold on the scene, so the scene may vanish inside the callback while
  // the touch is still being handed out.
  scene = nullptr;
  tap({10, 10});
  EXPECT_TRUE(running());
}

TEST_F(Touches, WhatIsScaledToNothingTakesNothing) {
  box({100, 100}, "a");
  // This one lies on top, but with a scale of 0 it has no area to hit, so the box below gets the
  // touch.
  box({100, 100}, "gone")->setScale(0);
  tap({100, 100});
  EXPECT_EQ(heard, "abae");
}

TEST_F(Touches, ASmallButtonIsTouchedFromAround) {
  const auto button = make<Button>();
  button->setSize({20, 20});
  button->setPosition(100, 100);
  button->onTouch([this](Node&, const Touch&) { heard += "x"; });
  scene->add(button);
  // The button ends at 110. A touch at 134 still counts, one at 138 is too far; the two letters
  // are the beginning and end of the first tap.
  tap({134, 100});
  tap({138, 100});
  EXPECT_EQ(heard, "xx");
  const auto next = make<Button>();  // below the first, and as near
  next->setSize({30, 30});
  next->setPosition(130, 100);
  next->onTouch([this](Node&, const Touch&) { heard += "y"; });
  scene->add(next, -1);
  // 120 lies within next, which reaches from 115 to 145, but only near the first button. A direct
  // hit wins, even from further below.
  tap({120, 100});
  EXPECT_EQ(heard, "xxyy");
}

TEST_F(Touches, WhateverIsSmallIsTouchedFromAroundButNeverThroughAnother) {
  const auto ground = box({100, 100}, "ground"), small = box({100, 100}, "small"), row = box({200, 100}, "row", -1);
  small->setSize({100, 30});
  small->setScale(0.5f);  // a finger stays as large as it is
  // Returns the name of whoever hears first, by cutting at the b of began; so no name here may
  // contain a b.
  const auto hears = [&](Point at) {
    heard.clear();
    tap(at);
    return heard.substr(0, heard.find('b'));
  };
  // At half its scale, small is 15 high and ends at 107.5. 135 is 27.5 above that and still
  // counts, 140 is 32.5 above and falls to the ground.
  EXPECT_EQ(hears({100, 135}), "small");
  EXPECT_EQ(hears({100, 140}), "ground");
  small->setPosition(140, 100);
  EXPECT_EQ(hears({148, 100}), "small");
  // small ends at 165, only 5 away, but 170 lies within row itself, which therefore hears it
  // although it is lower.
  EXPECT_EQ(hears({170, 100}), "row");
}

TEST_F(Touches, HoldingAFingerTakesNoneFromTheChildren) {
  const auto below = box({100, 100}, "p"), child = box({50, 50}, "c");
  below->holdTouch(true);
  // Within below, the child's position of 50, 50 is the middle, so both are under the same finger
  // at 100, 100.
  below->add(child);
  child->setSize({20, 20});
  tap({100, 100});
  EXPECT_EQ(heard, "cbce");
}

TEST_F(Touches, EachHearsOneEndAlsoWhoLeavesMeanwhile) {
  const auto list = make<List>();
  list->setSize({100, 100});
  list->setPosition(100, 100);
  scene->add(list);
  for (int i = 0; i < 2; ++i) {
    const auto row = make<Panel>();
    row->setSize({100, 100});
    row->setSwallow(false);
    row->onTouch([this](Node&, const Touch& t) {
      heard += "bmec"[t.phase];
      // The first row to be cancelled empties the scene. The other one must still get its own
      // cancel, and neither may hear the lifting after that.
      if (t.phase == Touch::cancelled) scene->clear();
    });
    if (i) {
      list->items()[0]->add(row);
      row->setPosition(50, 50);
    } else
      list->append(row);
  }
  touch(Touch::began, 0, {100, 80});
  touch(Touch::moved, 0, {100, 120});  // the list takes the finger from both
  touch(Touch::ended, 0, {100, 120});
  EXPECT_EQ(heard, "bbcc");
}

TEST_F(Touches, WhatLeavesUnderAFingerHearsOfIt) {
  const auto window = make<Node>();
  scene->add(window);
  window->add(box({100, 100}, "a"));
  touch(Touch::began, 0, {100, 100});
  window->remove();
  touch(Touch::ended, 0, {100, 100});
  EXPECT_EQ(heard, "abac");
  heard.clear();
  const auto closes = box({100, 100}, "x");
  // Takes the place of the callback set by box(), so only the bare letters are noted.
  closes->onTouch([this](Node& self, const Touch& t) {
    heard += "bmec"[t.phase];
    if (t.phase == Touch::ended) self.remove();
  });
  tap({100, 100});
  EXPECT_EQ(heard, "be") << "it has heard the end already";
}

TEST_F(Touches, WhoFollowsFingersHearsWhenAWindowTakesThem) {
  scene->onFingers([this](std::span<const Touch> all) {
    for (const Touch& t : all) heard += std::to_string(t.finger) + "bmec"[t.phase];
    return true;
  });
  touch(Touch::began, 1, {400, 300});
  touch(Touch::began, 2, {500, 300});
  heard.clear();
  const auto window = make<Node>();
  window->onFingers([](std::span<const Touch>) { return true; });
  scene->add(window, 1);
  // The window stands above the scene and takes all fingers, so the scene hears a cancel for both,
  // also for finger 2, which hasn't moved.
  touch(Touch::moved, 1, {410, 300});
  touch(Touch::ended, 1, {410, 300});
  EXPECT_EQ(heard, "1c2c");
  window->remove();
  // With the window gone, the scene is the one to hear the end of finger 2 again.
  touch(Touch::ended, 2, {500, 300});
  EXPECT_EQ(heard, "1c2c2e");
}

TEST_F(Touches, AFingerBelongsToTheSceneItCameDownOn) {
  auto next = make<Scene>();
  int fingers = 0;
  next->onFingers([&](std::span<const Touch> all) {
    fingers += int(all.size());
    return false;
  });
  touch(Touch::began, 0, {400, 300});
  enter(next, {Transition::fade, 0.5f});
  step(0.1);
  box({100, 100}, "old");
  tap({100, 100});  // nobody can be touched between two scenes
  // Together with the 0.1 before, this goes past the fade of 0.5, so next is now the running
  // scene. It still mustn't hear of finger 0, which came down before it.
  step(0.5);
  touch(Touch::moved, 0, {410, 300});
  touch(Touch::ended, 0, {410, 300});
  EXPECT_EQ(heard, "");
  EXPECT_EQ(fingers, 0);
}

TEST_F(Touches, OnlyTheHoleOfACoverLetsThrough) {
  box({100, 100}, "a");
  box({300, 100}, "b");
  const auto cover = make<Cover>();
  cover->setSize({960, 640});
  cover->setPosition(480, 320);
  // The cover's corner is at 0, 0, so the hole reaches from 50 to 150 both ways, exactly over the
  // first box.
  cover->setHole({50, 50, 100, 100});
  scene->add(cover, 9);
  tap({100, 100});
  tap({300, 100});
  EXPECT_EQ(heard, "abae");
}

TEST_F(Touches, ASliderKeepsItsFingerFromTheListAndMayBeSetBack) {
  const auto list = make<List>();
  list->setSize({300, 100});
  list->setPosition(200, 200);
  scene->add(list);
  Slider* slider = nullptr;
  for (int i = 0; i < 5; ++i) {
    auto made = make<Slider>();
    // Keeps the first of the five. Together they are 220 high in a list of 100, so there is
    // something to scroll.
    slider = i ? slider : made.get();
    made->setPictures("#ui/bar", "#ui/bar_go", "#ui/knob");
    made->setSize({244, 44});
    list->append(made);
  }
  Slider::Event last{};
  slider->onChange([&](Slider& self, Slider::Event event) {
    last = event;
    // Setting the value inside its own callback must not go round for ever: 80 is no longer above
    // 80.
    if (self.percent() > 80) self.setPercent(80);
  });
  touch(Touch::began, 0, {200, 228});
  EXPECT_NEAR(slider->percent(), 50, 0.01);
  // Out of the list and 72 upwards, a way that would scroll it if the slider didn't keep the
  // finger.
  touch(Touch::moved, 0, {200, 300});
  // The slider ends at 322, so 330 would mean the full value, which the callback sets back to 80.
  touch(Touch::moved, 0, {330, 300});
  touch(Touch::ended, 0, {330, 300});  // beside it, but lifted: the value counts
  EXPECT_EQ(slider->percent(), 80);
  EXPECT_EQ(last, Slider::released);
  EXPECT_EQ(list->percent(), 0);
  wheel({200, 200}, -1);
  step(1);
  EXPECT_GT(list->percent(), 0);
}

TEST_F(Touches, EventsGoToANodeByName) {
  const auto node = box({100, 100}, "a");
  std::vector<int> tabs;
  const int first = node->on<int>("TAB_CHANGED", [&](int tab) { tabs.push_back(tab); });
  node->on("CLOSE", [&](const std::any&) { scene->clear(); });
  node->emit("TAB_CHANGED", 2);
  node->emit("CLOSE");
  node->off(first);
  node->emit("TAB_CHANGED", 3);
  EXPECT_EQ(tabs, std::vector{2});
  int later = 0;  // listeners of a window that an earlier one has closed
  scene->add(node);
  node->on("CLOSE", [&](const std::any&) { ++later; });
  // The earlier CLOSE listener empties the scene, which takes the node off it, so the listeners
  // after it are no longer called.
  node->emit("CLOSE");
  EXPECT_EQ(later, 0);
}
