// Strips that are dragged, the switch, and the list of titles.
#include "app/component/carousel.h"
#include "app/component/rank_button_list.h"
#include "app/component/slide_switch.h"
#include "app/component/tabs.h"
#include "stage/on_stage.h"

using namespace stage;

namespace {

// Strips show three items of 100 by 80 at once, so a drag by 100 should move them by one. settled
// holds the tags that the strip has told, the first being 1 from the scrollToItem(1) with which
// strip() begins.
struct Strips : OnStage {
  static void pass(double seconds) {
    // The tiny bit less keeps a sum of steps that rounding leaves just short of the end from
    // adding one more step.
    for (double end = now() + seconds - 1e-6; now() < end;) step(0.01);
  }
  template <class Strip>
  Ref<Strip> strip(int count) {
    const auto item = make<Node>();
    item->setSize({100, 80});
    const auto made = make<Strip>(item, [this](Node& chosen) { settled.push_back(chosen.tag()); });
    for (int i = 0; i < count; ++i) made->pushItem();
    put(made, {400, 300}, {300, 80});
    made->scrollToItem(1);
    pass(0.4);
    return made;
  }
  static void drag(float x) {
    touch(Touch::began, 0, {400, 300});
    for (int i = 1; i <= 10; ++i) {
      touch(Touch::moved, 0, {400 + x * float(i) / 10, 300});
      step(0.01);
    }
    touch(Touch::ended, 0, {400 + x, 300});
    pass(0.4);
  }
  std::vector<int> settled;
};

}  // namespace

TEST_F(Strips, ARoundOneGoesOnForEver) {
  const auto round = strip<RepeatListView>(5);
  for (int i = 0; i < 7; ++i) drag(-100);
  EXPECT_EQ(settled, (std::vector{1, 2, 3, 4, 5, 1, 2, 3}));
  for (int i = 0; i < 4; ++i) drag(100);
  // From 3 it goes back over 2, 1 and 5 to 4.
  EXPECT_EQ(settled.back(), 4);
  EXPECT_EQ(round->getGoodItem()->tag(), 4);
  const size_t before = settled.size();
  drag(3);
  EXPECT_EQ(settled.size(), before) << "that was no drag";
}

TEST_F(Strips, ANewOrderPutsOneSecond) {
  const auto orderAfter = [](int key) {
    const auto fresh = make<RepeatList>(make<Node>(), nullptr);
    for (int i = 0; i < 4; ++i) fresh->pushItem();
    // The wanted item becomes the second, with the others after it in a ring: 1 gives 4, 1, 2, 3.
    fresh->toGoodItem(key);
    std::vector<int> order;
    for (const auto& [at, item] : fresh->getItems()) order.push_back(item->tag());
    return order;
  };
  EXPECT_EQ(orderAfter(1), (std::vector{4, 1, 2, 3}));
  EXPECT_EQ(orderAfter(2), (std::vector{1, 2, 3, 4}));
  EXPECT_EQ(orderAfter(4), (std::vector{3, 4, 1, 2}));
}

TEST_F(Strips, OneWithEndsStopsThereAndShrinksWhatIsFar) {
  const auto middle = strip<MiddleView>(3);
  const auto arrow = [&](const char* name) { return middle->find("_page_arrow_/" + std::string(name))->visible(); };
  EXPECT_FALSE(arrow("arrow1"));
  // There is no fifth item, so it goes to the last.
  middle->scrollToItem(5);
  pass(0.4);
  EXPECT_EQ(settled.back(), 3);
  EXPECT_TRUE(arrow("arrow1"));
  EXPECT_FALSE(arrow("arrow2"));
  EXPECT_EQ(middle->getGoodItem()->scale().x, 1);
  // The neighbour lies 100 from the middle, a third of the strip's 300, which makes its scale
  // about 0.75.
  EXPECT_NEAR(middle->getItems().at(2)->scale().x, 1 - std::pow(1 / 3., 1.25), 0.01);
}

TEST_F(Strips, ASwitchTurnsByATapAndByADragPastTheMiddle) {
  std::vector<bool> told;
  const auto turned = make<SlideSwitch>(
      false, [&](SlideSwitch&, bool on) { told.push_back(on); }, SlideSwitch::Pictures{.track = {200, 60}});
  put(turned, {400, 300}, turned->size());
  // The track is 200 wide around 400, so its left end is at 300, and 320 is on the knob while the
  // switch is off. Turning needs the middle at 400, so 390 is not enough and 410 is.
  const float left = 400 - 100 + 20;
  const auto slide = [&](float from, float to) {
    touch(Touch::began, 0, {from, 300});
    touch(Touch::moved, 0, {to, 300});
    touch(Touch::ended, 0, {to, 300});
    pass(0.7);
  };
  slide(left, 390);
  EXPECT_TRUE(told.empty());
  slide(left, 410);
  EXPECT_EQ(told, std::vector{true});
  slide(330, 330);  // beside the knob
  EXPECT_EQ(told, (std::vector{true, false}));
  turned->setOn(false);
  EXPECT_EQ(told.size(), 2u);
}

TEST_F(Strips, WhoeverHearsOfAChoiceMayCloseTheWindow) {
  struct Tabbed final : Node {
    explicit Tabbed(std::function<void(int)> changed) {
      const auto tab = make<Button>();
      tab->setName("tab_1");
      add(tab);
      // Tabs gets the node when its button is in place, hence the optional.
      tabs.emplace(*this, std::move(changed));
    }
    std::optional<Tabs> tabs;
  };
  int closed = 0;
  // Clearing the scene lets go of the widget that owns this closure while the closure still runs.
  // The 100 dots are too long for a string's inner buffer, so reading them afterwards touches
  // memory that must have outlived the widget's place in the scene.
  const auto close = [this, &closed, note = std::string(100, '.')](auto&&...) {
    scene->clear();
    closed += note.size() == 100;  // what it holds is still there
  };
  const auto item = make<Node>();
  item->setSize({100, 80});
  put(make<MiddleView>(item, close), {400, 300}, {300, 80})->pushItem();
  // Found through the scene, because a Ref kept here would hold the view alive after the clear.
  static_cast<MiddleView&>(*scene->children()[0]).scrollToItem(1);
  pass(0.4);
  EXPECT_EQ(closed, 1);

  put(make<SlideSwitch>(false, close, SlideSwitch::Pictures{.track = {200, 60}}), {400, 300}, {200, 60});
  touch(Touch::began, 0, {320, 300});
  touch(Touch::moved, 0, {450, 300});
  touch(Touch::ended, 0, {450, 300});
  EXPECT_EQ(closed, 2);

  put(make<Tabbed>(close), {400, 300}, {100, 100});
  tap({350, 250});
  EXPECT_EQ(closed, 3);
}

TEST_F(Strips, OnlyTheLastOfTwoQuickChoicesIsTold) {
  std::vector<int> told;
  const auto titles = make<RankButtonManager>([&](Node& button) { told.push_back(button.tag()); });
  put(titles, {400, 300}, {240, 160});
  for (int i = 1; i <= 2; ++i) titles->addButton("title", 0.5, i);
  EXPECT_FALSE(titles->find("more"));
  titles->addButton("title", 0.5, 3);
  EXPECT_TRUE(titles->find("more"));
  titles->selectButton(1, true);
  pass(0.3);
  EXPECT_TRUE(told.empty());
  // Telling waits a moment, so 3 replaces 2 before anyone hears of it; 9 doesn't exist and leaves
  // the choice alone. The true above chose without telling.
  titles->selectButton(2);
  titles->selectButton(3);
  titles->selectButton(9);
  pass(0.3);
  EXPECT_EQ(told, std::vector{3});
}
