// Nodes by the edges of the view, and in rows.
#include "app/helper/layout.h"

#include "../stage/on_stage.h"
#include "app/helper/ground.h"

using namespace stage;
using namespace helper::layout;

namespace {

TEST_F(OnStage, AlignsWhereverItsParentStands) {
  const auto parent = put(make<Node>(), {300, 200}, {100, 100}), node = make<Node>();
  // A scaled parent away from the origin shows that align works in view coordinates and converts
  // back into those of the parent.
  parent->setScale(2);
  parent->add(node);
  node->setSize({40, 20});
  node->setAnchor({0, 1});
  const Size screen = view().size;
  align(*node, "hv", {0, 0});
  // With the anchor at the top left, (0, 20) is the node's top left corner. Centred, it lies half
  // of 40 to the left of the middle and half of 20 above it.
  EXPECT_NEAR(distance(node->toWorld({0, 20}), Point{screen.w / 2 - 20, screen.h / 2 + 10}), 0, 0.01f);
  align(*node, "rb", {20, 15});
  // Margins count from the right and bottom edges: 20 + 40 gives 60 from the right, 15 + 20 gives
  // 35 from below.
  EXPECT_NEAR(distance(node->toWorld({0, 20}), Point{screen.w - 60, 35}), 0, 0.01f);
  // A node without a parent has no coordinates to convert into, so align throws.
  EXPECT_THROW(align(*make<Node>(), "hv", {0, 0}), std::logic_error);
  const auto ground = put(make<Node>(), {0, 0}, {100, 50});
  // The 1 and 0 choose the axes: only the width is stretched to the screen.
  fullScreen(*ground, {1, 0});
  EXPECT_EQ(ground->scale(), (Point{screen.w / 100, 1}));
}

TEST_F(OnStage, LinksARow) {
  const auto parent = put(make<Node>(), {0, 0}, {300, 100}), a = make<Node>(), b = make<Node>();
  for (const auto& [node, width] : {std::pair{a, 40.f}, {b, 60.f}}) {
    node->setSize({width, 10});
    parent->add(node);
  }
  const auto edges = [&](Link mode, float margin, float gap) {
    link(mode, {a.get(), b.get()}, margin, gap);
    return std::pair(a->box().x, b->box().x);
  };
  EXPECT_EQ(edges(Link::center, 0, 0), std::pair(100.f, 140.f));
  // Link::first leaves the first node where the call before put it, at 100, so the order of these
  // lines matters. The next one follows at 100 + 40 + 5.
  EXPECT_EQ(edges(Link::first, 9, 5), std::pair(100.f, 145.f));
  EXPECT_EQ(edges(Link::left, 9, 5), std::pair(9.f, 54.f));
  // Counted from the right: 300 - 9 - 60 = 231, then 231 - 5 - 40 = 186.
  EXPECT_EQ(edges(Link::right, 9, 5), std::pair(186.f, 231.f));
  setXCenter(150, *a, *b, 10);
  EXPECT_EQ(b->box().x - a->box().right(), 5);
}

TEST_F(OnStage, KeepsAGroundAndHearsTouches) {
  for (int i = 0; i < 2; ++i) helper::logic::addMapSprite(*scene, "loading.jpg", true);
  EXPECT_EQ(scene->children().size(), 1u);
  // The window is added later and covers the node. The tap must reach both: the mask listens
  // without swallowing the touch.
  const auto below = put(make<Node>(), {100, 100}, {50, 50}), window = put(make<Node>(), {0, 0}, {960, 640});
  int heard = 0, tapped = 0;
  below->onTouch([&](Node&, const Touch& touch) { tapped += touch.phase == Touch::ended; });
  helper::logic::makeMask(*window, [&](const Touch&) { ++heard; });
  tap({100, 100});
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(tapped, 1);
}

}  // namespace
