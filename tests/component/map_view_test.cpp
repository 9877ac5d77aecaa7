/*
 * Works a map by raw touches, a frame at a time, and checks how the town sorts walkers among its
 * things. The OnMap tests share a view of 960 by 640 on a map of 2000 by 1000, looking at its
 * middle. drag() presses and moves, lift() lets go, and what the view takes for a tap arrives in
 * taps, in the map's own coordinates. Screen size, scene and global belong to the whole program,
 * so what a test changes there has to be put back.
 */
#include "app/component/map_view.h"

#include <gtest/gtest.h>

#include "app/app.h"
#include "app/component/town.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using namespace stage;

namespace {

struct OnMap : testing::Test {
  OnMap() {
    fit(960, 640);
    enter(scene);
    step(0);
    map->setSize({2000, 1000});
    view = make<MapView>(map, Size{960, 640});
    scene->add(view);
    view->scrollToCenter({1000, 500}, 0);
    view->onTouchLocation = [this](Point at) {
      taps.push_back(at);
      return true;
    };
  }
  ~OnMap() override {
    // The handler of the view holds this, so the view must leave the scene before the fixture is
    // gone.
    scene->clear();
    fit(960, 640);
  }
  // Leaves the finger down, so that a test can go on with it. With 0 steps it is a mere press, and
  // nothing is divided by 0.
  void drag(Point from, Point by, int steps, int finger = 1) {
    touch(Touch::began, finger, from);
    for (int i = 1; i <= steps; ++i) {
      step(1 / 60.);
      touch(Touch::moved, finger, from + by * (float(i) / float(steps)));
    }
  }
  void lift(Point at, int finger = 1) {
    touch(Touch::ended, finger, at);
    step(1 / 60.);
  }

  Ref<Scene> scene = make<Scene>();
  Ref<Node> map = make<Node>();
  Ref<MapView> view;
  std::vector<Point> taps;
};

}  // namespace

TEST_F(OnMap, FollowsAFingerAndStaysWithinItsMap) {
  const Point under = map->toLocal({400, 300});
  drag({400, 300}, {50, -20}, 5);
  EXPECT_LT(distance(map->toWorld(under), {450, 280}), 0.01);
  drag({450, 280}, {5000, 5000}, 5);
  // Pulled far to the right and up, the map stops when its lower left corner meets that of the
  // view.
  EXPECT_EQ(map->position(), Point({0, 0}));
  lift({450, 280});
}

TEST_F(OnMap, ScalesAboutAPointWithinItsLimits) {
  const Point under = map->toLocal({300, 200});
  const auto label = make<Node>();
  map->add(label);
  view->keepReadable(*label, [](float zoom) { return 1 / zoom; });
  view->scaleByPoint({300, 200}, 2);
  EXPECT_LT(distance(map->toWorld(under), {300, 200}), 0.01);
  // At zoom 2 the label is scaled by 1 / 2, so it looks as large as before.
  EXPECT_EQ(label->scale().x, 0.5f);
  view->scaleByPoint({300, 200}, 9);
  EXPECT_EQ(view->zoom(), 3);
  view->setLimits({.least = 0, .most = 3});
  view->scaleByPoint({0, 0}, 0.01f);
  // The height needs 640 / 1000 = 0.64. The width would do with 960 / 2000 = 0.48, but then the
  // map would no longer fill the view.
  EXPECT_NEAR(view->zoom(), 0.64, 0.001);  // the whole height, and never beyond it
}

TEST_F(OnMap, TellsATapFromADrag) {
  drag({400, 300}, {}, 0);
  lift({400, 300});
  ASSERT_EQ(taps.size(), 1u);
  EXPECT_LT(distance(map->toWorld(taps[0]), {400, 300}), 0.01);
  // No single move is far, so the way has to be measured from where the finger came down.
  drag({400, 300}, {0, 60}, 60);  // a point at a time
  lift({400, 360});
  // Two fingers that come and go without moving are no tap either.
  drag({400, 300}, {}, 0, 1);
  drag({600, 300}, {}, 0, 2);
  lift({600, 300}, 2);
  lift({400, 300}, 1);
  // Drops the tap that follows at once; after 40 frames, two thirds of a second, taps count again.
  view->setSwallTouch();
  drag({400, 300}, {}, 0);
  lift({400, 300});
  EXPECT_EQ(taps.size(), 1u);
  for (int i = 0; i < 40; ++i) step(1 / 60.);
  drag({400, 300}, {}, 0);
  lift({400, 300});
  EXPECT_EQ(taps.size(), 2u);
}

TEST_F(OnMap, ADragMayBeginOnAButtonThatStandsThere) {
  const auto button = make<Node>();
  int pressed = 0;
  button->setSize({100, 60});
  button->setPosition(map->toLocal({400, 300}));
  button->onTouch([&](Node&, const Touch& touch) { pressed += touch.phase == Touch::ended; });
  map->add(button);
  drag({400, 300}, {4, 0}, 2);
  lift({404, 300});
  EXPECT_EQ(pressed, 1);
  // 4 points still pressed the button; these 60 to the side and 40 down take the finger away from
  // it, and the map moves instead.
  drag({400, 300}, {60, -40}, 20);
  EXPECT_LT(distance(button->worldCentre(), {460, 260}), 15);
  lift({460, 260});
  EXPECT_EQ(pressed, 1);
  EXPECT_TRUE(taps.empty());
}

TEST_F(OnMap, ASecondTapDoesntReachWhatTheFirstHasOpened) {
  int paid = 0;
  const auto pay = make<Button>("", "Pay");
  pay->setPosition(400, 300);
  pay->onTouch(app.commClickHandler([&] { ++paid; }));
  view->onTouchLocation = [&](Point) {
    scene->add(pay);
    return true;
  };
  // The first tap brings the button under the finger, the second comes too soon and is dropped,
  // the third pays.
  for (const int pays : {0, 0, 1}) {
    drag({400, 300}, {}, 0);
    lift({400, 300});
    step(0.6);
    EXPECT_EQ(paid, pays);
  }
}

TEST_F(OnMap, TwoFingersAskHowNearItIs) {
  int asked = 0;
  view->onPinch = [&] { ++asked; };
  const Point before = map->position();
  drag({400, 300}, {}, 0, 1);
  drag({500, 300}, {100, 0}, 5, 2);
  EXPECT_GT(asked, 0);
  // Once onPinch is set, the view only asks it and changes neither its zoom nor its place.
  EXPECT_EQ(view->zoom(), 1);
  EXPECT_EQ(map->position(), before);
  lift({600, 300}, 2);
  lift({400, 300}, 1);
  EXPECT_TRUE(taps.empty());
}

TEST_F(OnMap, OutlivesAWindowThatOpensUnderAFinger) {
  // The finger is either lifted under the window and put down again, or held all the while.
  for (const bool lifted : {true, false}) {
    drag({400, 300}, {20, 0}, 2);
    auto& window = popUp<PopupLayer>();
    touch(Touch::moved, 1, {430, 300});
    if (lifted) lift({430, 300});
    window.remove();
    const float before = map->position().x;
    if (lifted) touch(Touch::began, 1, {430, 300});
    touch(Touch::moved, 1, {480, 300});
    // From 430 to 480 are 50 points. What the finger did while the window was open must not be
    // made up for with a jump.
    EXPECT_EQ(map->position().x, before + 50);  // the same finger drags on
    lift({480, 300});
    step(1);
  }
  EXPECT_TRUE(taps.empty());
}

// The button that the tutorial points at lets go of the map as it is released.
TEST_F(OnMap, AGuidedTapMayBeginBeforeItIsAllowed) {
  global.renew();
  const auto force = std::exchange(upward::isForceOver, [] { return false; });
  bool& limit = global->guide.guide_touch_limit;
  // The first release is allowed and gives 1 tap. In the second round 1 == 1 keeps the limit, so
  // it stays at 1. In the third 2 differs from 1, and the tap counts again.
  for (const size_t expected : {1u, 1u, 2u}) {
    limit = true;
    drag({400, 300}, {}, 0);
    limit = expected == taps.size();  // the second time it stays shut
    lift({400, 300});
    EXPECT_EQ(taps.size(), expected);
    // A tap that was let through uses up its permission: the release has shut the limit again.
    EXPECT_TRUE(limit);
  }
  upward::isForceOver = force;
  global.renew();
}

TEST_F(OnMap, KeepsItsMiddleWhenTheViewTurns) {
  const Point middle = map->toLocal({480, 320});
  fit(640, 960);
  view->revise({640, 960});
  EXPECT_LT(distance(map->toWorld(middle), {320, 480}), 0.01);
}

// Standing, a map must be larger to fill the view.
TEST_F(OnMap, IsAsBeforeAfterTwoTurns) {
  // A scale of 0 gives the least that is allowed. Lying, the height needs 640 / 1000 = 0.64,
  // standing it needs 960 / 1000 = 0.96; turning back has to undo what the first turn enlarged.
  view->scaleByPoint({}, 0);
  const float zoom = view->zoom();
  const Point middle = view->middle();
  for (const Size turned : {Size{640, 960}, Size{960, 640}}) {
    fit(turned.w, turned.h);
    view->revise(turned);
  }
  EXPECT_EQ(view->zoom(), zoom);
  EXPECT_LT(distance(view->middle(), middle), 0.01);
}

// Who stands before a tree or a car is drawn after it.
TEST(Town, SlotsWalkersInByTheirFeet) {
  const Window window({.hidden = true});
  const auto town = make<Town>();
  // A walker is 50 wide and 95 high, with his feet at the middle of the lower edge.
  const auto zOf = [&](Point feet) { return town->depth(feet, {feet.x - 25, feet.y, 50, 95}); };
  int checked = 0;
  for (const auto& child : town->children()) {
    if (!child->visible() || (!child->name().starts_with("fir") && !child->name().starts_with("car"))) continue;
    const Point at = child->position();
    EXPECT_GT(zOf(at - Point{0, 60}), child->z()) << child->name();
    ++checked;
  }
  // Without this the test would pass even if no name matched and nothing was compared.
  EXPECT_GT(checked, 10);
}
