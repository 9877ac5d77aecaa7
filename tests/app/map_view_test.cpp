/*
 * Moves a map under played touches, then asks a town how deep walkers stand. One finger drags the
 * map; a second one zooms it about the point between them, and the view keeps the map over its
 * whole area.
 */
#include "app/component/map_view.h"

#include <gtest/gtest.h>

#include "app/component/town.h"
#include "stage/scene.h"

using namespace stage;

TEST(MapView, IsDraggedAndZoomedWithinItsMap) {
  auto scene = make<Scene>();
  enter(scene);
  step(0);
  auto map = make<Node>();
  map->setSize({2000, 1000});
  auto view = make<MapView>(map, Size{960, 640});
  scene->add(view);
  view->centre({1000, 500});
  const Point start = map->position();
  touch(Touch::began, 1, {400, 300});
  touch(Touch::moved, 1, {450, 280});
  EXPECT_EQ(map->position(), start + Point({50, -20}));
  touch(Touch::began, 2, {550, 280});
  // The fingers' middle is 500 now and 550 after the pinch; the map point under it must travel
  // along.
  const Point between = map->toLocal({500, 280});
  touch(Touch::moved, 2, {650, 280});               // twice as far apart
  EXPECT_NEAR(view->zoom(), 2, 0.01);
  EXPECT_LT(distance(map->toWorld(between), {550, 280}), 1);
  touch(Touch::ended, 2, {650, 280});
  touch(Touch::ended, 1, {450, 280});
  view->setZoom(0.01f, {0, 0});
  // 640 / 1000 = 0.64; the width alone would allow 960 / 2000 = 0.48.
  EXPECT_NEAR(view->zoom(), 0.64, 0.001);           // the whole height, and never beyond it
  view->centre({-5000, 0});
  EXPECT_EQ(map->position(), Point({0, 0}));
  scene->clear();
}

// Who stands before a tree or a car is drawn after it.
TEST(Town, SlotsWalkersInByTheirFeet) {
  const Window window({.hidden = true});
  const auto town = make<Town>();
  const auto zOf = [&](Point feet) { return town->depth(feet, {feet.x - 25, feet.y, 50, 95}); };
  int checked = 0;
  for (const auto& child : town->children()) {
    if (!child->name().starts_with("fir") && !child->name().starts_with("car")) continue;
    const Point at = child->position();
    EXPECT_GT(zOf(at - Point{0, 60}), child->z()) << child->name();
    ++checked;
  }
  // Guards against names that match nothing, when the loop would check nothing.
  EXPECT_GT(checked, 10);
}
