// What players hold, drag and choose with.
#include "app/app.h"
#include "app/component/dock_view.h"
#include "app/component/every_good_list.h"
#include "app/component/jump_text.h"
#include "app/component/long_toucher.h"
#include "app/component/page_arrow.h"
#include "app/component/property_view.h"
#include "app/component/tab_control.h"
#include "app/helper/component.h"
#include "app/system/profile.h"
#include "stage/on_stage.h"

using namespace stage;

namespace {

struct Widgets : OnStage {
  static void pass(double seconds) {
    // Small steps, as the tests below compare times in hundredths of a second.
    for (double end = now() + seconds - 1e-6; now() < end;) step(0.002);
  }
  static Ref<Node> box(Size size) {
    auto made = make<Panel>(Color{255, 255, 255});
    made->setSize(size);
    return made;
  }
};

}  // namespace

TEST_F(Widgets, AHeldButtonStepsAtItsTimesAndNotOnRelease) {
  struct Case {
    double held;
    Touch::Phase end;
    int most;             // after so many steps the callback has had enough
    std::vector<int> at;  // hundredths of a second
  };
  // A release before 0.5 s counts as one step, made at the release. Held longer, steps come at 0.5
  // s and then each 0.05 s, so 0.62 s give three and the release adds none. Leaving the button
  // early gives nothing.
  const Case cases[] = {{0.1, Touch::ended, 99, {10}},
                        {0.62, Touch::ended, 99, {50, 55, 60}},
                        {0.62, Touch::cancelled, 99, {50, 55, 60}},
                        {0.3, Touch::cancelled, 99, {}},
                        {0.9, Touch::ended, 2, {50, 55}}};
  for (const auto& [held, end, most, at] : cases) {
    const auto button = put(box({100, 100}), {200, 200}, {100, 100});
    const double began = now();
    std::vector<int> steps;
    // The callback answers whether it wants more: with most at 2, the second step returns false
    // and ends it.
    onHold(*button, [&, most = most](Node&, int) {
      steps.push_back(int((now() - began) * 100 + 0.5));
      return int(steps.size()) < most;
    });
    touch(Touch::began, 0, {200, 200});
    pass(held);
    // Here cancelled means that the finger lifts outside the button, at 500, 500.
    touch(Touch::ended, 0, end == Touch::ended ? Point{200, 200} : Point{500, 500});
    // Longer than the 0.5 s before a first step, so a timer that outlived the release would show.
    pass(0.7);
    EXPECT_EQ(steps, at) << held;
    button->remove();
  }
}

TEST_F(Widgets, AButtonThatGoesWhileItIsHeldStepsNoMore) {
  auto button = put(box({100, 100}), {200, 200}, {100, 100});
  int steps = 0;
  onHold(*button, [&, node = button.get()](Node&, int) {
    if (++steps == 2) node->remove();
    return true;
  });
  // Now the scene alone holds the button, so remove() in the second step takes away the node whose
  // callback is running.
  button = {};
  touch(Touch::began, 0, {200, 200});
  pass(2);
  touch(Touch::ended, 0, {200, 200});
  EXPECT_EQ(steps, 2);
}

TEST_F(Widgets, PageArrowsPageOnWhileTheyAreHeld) {
  std::string turns;
  const auto arrows = put(make<PageArrow>(200.f, [&](bool left, PageArrow&) { turns += left ? '<' : '>'; }), {400, 300}, {});
  arrows->setArrowVisible(false);
  tap({295, 300});
  pass(0.1);
  EXPECT_EQ(turns, "") << "the way back is hidden";
  arrows->setArrowVisible(true);
  tap({295, 300});
  touch(Touch::began, 0, {295, 300});
  pass(0.4);  // a slow tap is one, too
  touch(Touch::ended, 0, {295, 300});
  touch(Touch::began, 0, {505, 300});
  pass(1.2);  // at 0.5, 0.8 and 1.1
  touch(Touch::ended, 0, {505, 300});
  // One tap, one slow tap, and three pages for the long hold, whose release adds none.
  EXPECT_EQ(turns, "<<>>>");
}

TEST_F(Widgets, TabsMakeTheirContentOnce) {
  std::string told;
  const auto tabs = make<TabControl>(std::vector<std::string>{"STORE_ALL", "STORE_GAME", "STORE_ITEM"});
  const auto tell = [&](const char* what) {
    return [&told, what](const TabChange& to) { told += what + std::to_string(to.index) + std::to_string(to.last_index) + " "; };
  };
  tabs->on<TabChange>("TAB_CREATE", tell("make"));
  // A raw pointer, since a Ref kept in the control's own handler would hold the control alive for
  // good.
  tabs->on<TabChange>("TAB_CREATE", [&, tabs = tabs.get()](const TabChange& to) {
    // Tab 3 gets no content, so TAB_CREATE comes for it again at each visit.
    if (to.index != 3) tabs->setTabContent(to.index, box({50, 50}));
  });
  tabs->on<TabChange>("TAB_CHANGED", tell("show"));
  put(tabs, {480, 320}, tabs->size());
  const auto second = tabs->getTabButton(2);
  tap(second->worldCentre());
  pass(0.2);
  EXPECT_EQ(second->position().y, tabs->getTabButton(1)->position().y + 4);
  EXPECT_TRUE(tabs->getTabContent(2)->visible() && !tabs->getTabContent(1)->visible());
  tabs->selectTab(0);
  tabs->selectTab(9);
  tabs->selectTab(1);
  tabs->selectTab(3);
  // The digits are the new tab and the last one. 0 is taken as 1 and 9 as 3, so after the tap on 2
  // the four calls give 12, 31, 13 and 31; tab 1 has its content by then and is shown without a
  // make.
  EXPECT_EQ(told, "make10 show10 make21 show21 show12 make31 show31 show13 make31 show31 ");
  EXPECT_EQ(tabs->getCreatedTabNum(), 2);

  const auto narrow = make<TabControl>(std::vector<std::string>{"STORE_ALL", "STORE_GAME", "STORE_ITEM"}, Size{430, 200});
  const Rect first = narrow->getTabButton(1)->box(), last = narrow->getTabButton(3)->box();
  EXPECT_NEAR(first.x, 430 - last.x - last.w, 0.01);
}

TEST_F(Widgets, ADockRestsOnAWholeItem) {
  std::vector<int> rested, clicked;
  const auto dock = put(make<DockView>(
                            box({200, 100}), [&](Node&, int index) { clicked.push_back(index); }, [&](DockView&, int first) { rested.push_back(first); }),
                        {300, 300}, {200, 100});
  dock->pushItem();
  // One item of 200 fills the dock, so there is nothing to move.
  swipe({350, 300}, {-60, 0}, 20);
  frames(60);
  EXPECT_TRUE(rested.empty()) << "it all fits";
  dock->pushItem();
  dock->pushItem();
  // 120 is more than half an item, so the dock goes on to index 1 and tells so when it stands
  // still, 200 to the left.
  swipe({380, 300}, {-120, 0}, 20);
  EXPECT_TRUE(rested.empty());
  frames(30);
  EXPECT_EQ(rested, std::vector{1});
  EXPECT_NEAR(dock->inner().position().x, -200, 0.01);
  dock->scrollToItem(5);
  // Index 2 is the last of three; it counts as first at once, though resting is told later.
  EXPECT_EQ(dock->getFirstIndex(), 2);
  frames(30);
  EXPECT_EQ(rested, (std::vector{1, 2}));
  swipe({300, 300}, {0, 11}, 5);  // too far for a tap, and not along the list
  EXPECT_TRUE(clicked.empty());
  swipe({300, 300}, {0, 9}, 5);
  tap({300, 300});  // too early
  EXPECT_EQ(clicked, std::vector{2});
  pass(0.6);
  tap({300, 300});
  EXPECT_EQ(clicked, (std::vector{2, 2}));
}

TEST_F(Widgets, AStripBringsTheNearestToItsMiddle) {
  std::vector<Node*> snapped;
  const auto strip = put(make<EveryGoodList>([&](Node& item) { snapped.push_back(&item); }), {300, 300}, {300, 100});
  strip->pushItem(box({100, 100}));
  EXPECT_FLOAT_EQ(strip->getNodeList()[0]->toWorld({50, 50}).x, 300);
  for (int i = 0; i < 4; ++i) strip->pushItem(box({100, 100}));
  swipe({300, 300}, {-4, 0}, 4);
  pass(0.4);
  // The second of the five now lies in the middle, and 4 is too little to change that. 130 is
  // nearer to one item's width than to two, so the third comes next, which the vector has at 2.
  EXPECT_TRUE(snapped.empty() && strip->goodItem() == 2);
  swipe({300, 300}, {-130, 0}, 10);
  pass(0.4);
  ASSERT_EQ(snapped.size(), 1u);
  EXPECT_EQ(snapped[0], strip->getNodeList()[2].get());
  EXPECT_NEAR(snapped[0]->toWorld({50, 50}).x, 300, 0.01);
}

TEST_F(Widgets, AColumnPointsDownUntilItsEndIsSeen) {
  const auto arrow = [](const PropertyView& view) { return bool(view.find("more")); };
  const auto view = make<PropertyView>(Size{300, 100});
  view->pushText({"<r>One"}, {"1"});
  const auto fits = put(Ref<PropertyView>(view), {200, 300}, {300, 100});
  pass(0.2);
  EXPECT_FALSE(arrow(*fits));
  fits->remove();
  for (int i = 0; i < 9; ++i) view->pushText({"A text that needs more than one line, or so one hopes"});
  scene->add(view);
  pass(0.2);
  EXPECT_TRUE(arrow(*view));
  view->scrollTo(100, 0.2f);
  pass(0.3);
  EXPECT_FALSE(arrow(*view));
}

TEST_F(Widgets, AnArrowLeadsToTheEndOfAListOnce) {
  const auto list = put(make<List>(), {200, 300}, {300, 100});
  const auto arrow = [&] {
    // Missing and hidden count the same.
    const auto found = list->find("goes_on");
    return found && found->visible();
  };
  helper::component::arrowListView(*list);
  pass(0.2);
  EXPECT_FALSE(arrow());
  for (int i = 0; i < 4; ++i) list->append(box({300, 60}));
  pass(0.2);
  EXPECT_TRUE(arrow());
  list->scrollTo(100, 0.1f);
  pass(0.3);
  list->scrollTo(0, 0.1f);
  pass(0.3);
  // Having been at the end once, the list shows no arrow when it is back at the top, until
  // arrowListView is called anew.
  EXPECT_FALSE(arrow());
  helper::component::arrowListView(*list);
  EXPECT_TRUE(arrow());
}

TEST_F(Widgets, PiecesOfATextJumpInAWave) {
  const auto text = put(make<JumpText>("a;b;c"), {200, 200}, {100, 20});
  const float ground = text->children()[0]->position().y;
  const auto up = [&](size_t i) { return text->children()[i]->position().y > ground + 0.01f; };
  pass(0.05);
  // Semicolons part the text into three pieces, which start one after the other: the first is up
  // at 0.05 s, the second at 0.15 s, when the third still rests.
  EXPECT_TRUE(up(0) && !up(1) && !up(2));
  pass(0.1);
  EXPECT_TRUE(up(0) && up(1) && !up(2));
  pass(10);
  EXPECT_LT(text->children()[1]->position().y, ground + 25) << "it comes down again";
}
