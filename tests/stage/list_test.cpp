/*
 * Scrolls lists and pages with simulated fingers and checks where rows come to rest, which events
 * are told and which rows are pressed. The fixture fills a list with ten rows from a hidden
 * template and records presses, cancelled touches and list events, leaving out the scrolling ones.
 * Later tests remove or refill items from inside callbacks, and while a long list is still being
 * filled over several frames. Places in a list are given in percent of the way it can scroll.
 */
#include "stage/list.h"

#include "on_stage.h"

using namespace stage;

namespace {

// Ten rows of 100 in a list 300 high, its lower left corner at 100, 100.
struct Lists : OnStage {
  Lists() {
    auto row = make<Button>();
    row->setSize({200, 100});
    row->setVisible(false);
    scene->add(row);
    list->setTemplate(row);
    put(list, {200, 250}, {200, 300});
    list->onEvent([this](List&, List::Event event) {
      if (event != List::scrolling) events.push_back(event);
    });
    for (int i = 0; i < 10; ++i)
      list->append()->onTouch([this, i](Node&, const Touch& t) {
        if (t.phase == Touch::ended) pressed.push_back(i);
        if (t.phase == Touch::cancelled) ++cancelled;
      });
  }
  // The upper edge of an item in the scene. The list spans 100 to 400, so the first row gives 400
  // at rest, and more once the list is scrolled.
  float top(size_t item) { return list->items()[item]->toWorld({0, 100}).y; }
  Ref<List> list = make<List>();
  std::vector<List::Event> events;
  std::vector<int> pressed;
  int cancelled = 0;
};

}  // namespace

TEST_F(Lists, ADragThatStartsOnAButtonScrollsAndPressesNothing) {
  tap({200, 350});
  EXPECT_EQ(pressed, std::vector{0});
  swipe({200, 150}, {0, 200}, 60);
  EXPECT_EQ(pressed, std::vector{0});
  // The row under the finger got the touch first and is told that it was cancelled when the list
  // takes over.
  EXPECT_EQ(cancelled, 1);
  EXPECT_NEAR(top(0), 600, 15);
  tap({200, 350});
  EXPECT_EQ(pressed.size(), 1u) << "the finger that stops a moving list taps nothing";
}

TEST_F(Lists, AThrowRunsOnAndComesToRestWhateverTheFrameRate) {
  swipe({200, 150}, {0, 60}, 4);
  const float let_go = top(0);
  frames(240);
  const float rest = top(0);
  EXPECT_GT(rest, let_go + 60);
  EXPECT_FALSE(list->moving());
  list->jumpTo(0);
  swipe({200, 150}, {0, 60}, 4);
  // The same throw in one step of 4 seconds, against 240 frames before, must come to rest within 2
  // of the same place.
  step(4);
  EXPECT_NEAR(top(0), rest, 2);
}

TEST_F(Lists, BeyondItsEndItComesBackAndSaysSoOnce) {
  list->jumpTo(100);
  EXPECT_NEAR(top(9), 200, 0.01);
  swipe({200, 150}, {0, 150}, 30);
  // The finger went 150 past the end, but the list gives way only in part, and then returns to
  // 200.
  EXPECT_GT(top(9), 220);
  frames(120);
  EXPECT_NEAR(top(9), 200, 0.01);
  EXPECT_EQ(events, (std::vector{List::bouncedAtEnd, List::atEnd, List::stopped}));
  list->setBounce(false);
  // The rows are 1000 high and 300 can be seen, so 700 can scroll and 90 percent leaves 70. The
  // finger goes 200, and without bounce the list stops at its end.
  list->jumpTo(90);
  events.clear();
  touch(Touch::began, 0, {200, 150});
  touch(Touch::moved, 0, {200, 350});
  frames(10);  // it rests there before it lets go
  touch(Touch::ended, 0, {200, 350});
  EXPECT_NEAR(top(9), 200, 0.01);
  EXPECT_EQ(events, (std::vector{List::atEnd, List::stopped}));
}

TEST_F(Lists, SnapsToTheStartOfAnItem) {
  list->setSnap(true);
  swipe({200, 150}, {0, 130}, 60);
  frames(60);
  const float off = top(0) - 400;
  EXPECT_GT(off, 50);
  // Above 50 and on a multiple of 100, so it has gone on to a later row instead of falling back to
  // the first.
  EXPECT_NEAR(std::remainder(off, 100), 0, 0.01);
}

// A turned phone changes its size more than once, and for a moment all of it may fit.
TEST_F(Lists, WhatItShowsStaysInSightWhateverItsShape) {
  for (const float place : {0.f, 40.f, 100.f}) {
    list->jumpTo(place);
    const float before = top(0);
    // At 1200 all ten rows fit and there is nothing to scroll, yet the place must not be lost. At
    // 40 percent the offset is 280 of 700, then 340 of 850, and 280 again.
    list->setSize({200, 1200});
    list->setSize({200, 150});
    EXPECT_NEAR(list->percent(), place, 0.1f);
    list->setSize({200, 300});
    EXPECT_NEAR(top(0), before, 0.1f);
  }
}

TEST_F(Lists, ItemsMayGoInsideCallbacks) {
  list->items()[0]->onTouch([&](Node& self, const Touch& t) {
    if (t.phase == Touch::ended) list->removeItem(size_t(list->indexOf(self)));
  });
  tap({200, 350});
  EXPECT_EQ(list->items().size(), 9u);
  EXPECT_NEAR(top(0), 400, 0.01);
  list->onEvent([&](List& self, List::Event) { self.removeItems(); });
  swipe({200, 150}, {0, 100}, 10);
  frames(10);
  EXPECT_TRUE(list->items().empty());
  list->fill(50, [&](Node&, size_t i) {
    if (i == 2) list->removeItems();
  });
  frames(10);
  EXPECT_TRUE(list->items().empty());
  std::vector<size_t> made;
  // The inner fill takes the place of the outer one while that is still making its first item.
  // Items left over from the outer would push the count past 20.
  list->fill(3, [&](Node&, size_t) { list->fill(20, [&](Node&, size_t i) { made.push_back(i); }); });
  frames(10);
  EXPECT_EQ(list->items().size(), 20u);
  EXPECT_EQ(made.size(), 20u);
  int told = 0;
  list->onEvent([&](List& self, List::Event) {
    ++told;
    self.remove();
  });
  list->scrollTo(100, 0.1f);
  step(1);
  EXPECT_EQ(told, 1);
}

TEST_F(Lists, ALongOneFillsOverTime) {
  std::vector<size_t> made;
  list->fill(40, [&](Node& item, size_t i) {
    made.push_back(i);
    item.setSize({200, 50});
  });
  // Rows of 50 fill the height of 300 with six, and the seventh is the one more. The rest follow
  // over the next frames.
  EXPECT_EQ(made.size(), 7u);  // what can be seen, and one more
  frames(20);
  EXPECT_EQ(made.size(), 40u);
  list->fill(40, nullptr);
  list->showItem(30);  // needs them all at once
  EXPECT_EQ(list->items().size(), 40u);
  EXPECT_NEAR(top(30), 400, 0.01);
  list->fill(20, [](Node& item, size_t i) { item.setTag(int(i)); });
  // Removing the item tagged 1 moves later ones down by one, so place 18 holds tag 19. The
  // appended panel must still come after items that haven't been made yet.
  list->removeItem(1);  // both while most are still to come
  const auto last = make<Panel>();
  list->append(last);
  frames(20);
  ASSERT_EQ(list->items().size(), 20u);
  EXPECT_EQ(list->items()[18]->tag(), 19);
  EXPECT_TRUE(list->items()[19] == last);
}

TEST_F(Lists, AGridKeepsItsColumnsAndACloneItsItems) {
  list->setColumns(2);
  for (const auto& item : list->items()) item->setSize({90, 90});
  list->removeItem(9);
  list->layOut();
  EXPECT_EQ(list->items()[8]->position().x, list->items()[0]->position().x);
  EXPECT_NE(list->items()[1]->position().x, list->items()[0]->position().x);
  const auto twin = list->find<Node>("inner") ? Ref<List>(dynamic_cast<List*>(list->clone().get())) : Ref<List>();
  ASSERT_TRUE(twin);
  twin->removeItem(0);
  twin->append();
  // Nine copied, one removed, one made from the template that the clone brought along. The
  // original keeps its own nine.
  EXPECT_EQ(twin->items().size(), 9u);
  EXPECT_EQ(list->items().size(), 9u);
}

TEST_F(Lists, AListInsideAListTakesOnlyItsOwnWay) {
  auto across = make<List>(List::right);
  across->setSize({200, 100});
  for (int i = 0; i < 5; ++i) {
    auto cell = make<Panel>();
    cell->setSize({100, 100});
    across->append(cell);
  }
  list->insert(across, 0);
  swipe({200, 350}, {-80, 0}, 60);
  frames(60);
  EXPECT_GT(across->percent(), 10);
  EXPECT_EQ(list->percent(), 0);
  // This drag begins on the inner list as well, but runs upwards, so the outer one takes it.
  swipe({200, 350}, {0, 80}, 60);
  EXPECT_GT(list->percent(), 5);
}

TEST_F(OnStage, ASwipeTurnsOnePage) {
  const auto pages = put(make<Pages>(), {200, 200}, {300, 200});
  size_t told = 9;
  pages->onTurn([&](size_t page) { told = page; });
  for (int i = 0; i < 3; ++i) pages->append(make<Panel>());
  swipe({250, 200}, {-80, 5}, 5);
  frames(30);
  EXPECT_EQ(told, 1u);
  // One page to the left is the full width of 300, though the finger went only 80. The later swipe
  // of 20 is too short to turn.
  EXPECT_NEAR(pages->find("inner")->position().x, -300, 0.01);
  swipe({250, 200}, {-20, 0}, 5);
  EXPECT_EQ(pages->page(), 1u);
  pages->turnTo(2);
  step(0.1);
  // The pages go while the turn is under way; what is left of it must not leave the inner node
  // shifted.
  pages->removePages();
  frames(30);
  EXPECT_EQ(pages->find("inner")->position(), Point{});
}
