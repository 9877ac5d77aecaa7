#include <gtest/gtest.h>

#include "stage/scene.h"

using namespace stage;

namespace {
struct Touches : testing::Test {
  Touches() {
    enter(scene);
    step(0);
  }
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
  window->add(inside);
  inside->setPosition(50, 100);       // half of it stands out of the window
  inside->setScale(Point{-1, 1});
  inside->setRotation(90);
  tap({215, 200});
  EXPECT_EQ(heard, "xbxe");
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
  EXPECT_EQ(most, 0u);
  touch(Touch::began, 1, {400, 300});
  touch(Touch::began, 2, {500, 300});
  EXPECT_EQ(most, 2u);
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
  scene = nullptr;
  tap({10, 10});
  EXPECT_TRUE(running());
}
