// What every screen shows for a moment, and what it asks.
#include "app/helper/pop.h"

#include <gtest/gtest.h>

#include "app/app.h"
#include "app/component/alert.h"
#include "app/component/rich_text.h"
#include "app/system/node_ext.h"

using namespace stage;
namespace pop = helper::pop;

namespace {

struct Pop : testing::Test {
  Pop() {
    fit(960, 640);
    // Toasts and counters hang on the overlay, which outlives a scene, so those of the test before
    // are cleared by hand.
    pop::clear();
    enter(make<Scene>());
    step(0);
  }
  static void play(double seconds) {
    for (int i = 0; i < int(seconds * 60 + 0.5); ++i) step(1 / 60.);
  }
  // Plays no frames afterwards, unlike a real tap, so the tests can look at the very moment or
  // choose how long to wait.
  static void tap(Node& node) {
    const Point at = node.worldCentre();
    touch(Touch::began, 0, at);
    touch(Touch::ended, 0, at);
  }
  static Ref<Node> spinner() { return running()->find("_waiting_"); }
  // Oldest first. This is the container's own list, so it shrinks as toasts fly off; keep a Ref to
  // hold on to one of them.
  static const std::vector<Ref<Node>>& toasts() { return overlay().child("msg_container")->children(); }
};

}  // namespace

TEST_F(Pop, ToastsGrowToAColumnAndFlyOffOneByOne) {
  pop::message("one");
  play(3.4);  // it has begun to fly
  pop::message("two");
  play(0.2);
  pop::message("<r>three");
  pop::message("");
  // The empty message makes no toast, so there are three and not four.
  ASSERT_EQ(toasts().size(), 3u);
  const auto first = toasts()[0], second = toasts()[1], third = toasts()[2];
  const float away = first->position().y;
  play(0.1);
  // The newest stands lowest, and it lifts the older one by that one's height and a gap of 1.
  EXPECT_NEAR(second->position().y - third->position().y, second->size().h + 1, 0.01);
  EXPECT_GT(first->position().y, away);
  EXPECT_TRUE(first->scale().x < 0.9f && second->scale().x == 1);
  EXPECT_EQ(third->worldCentre(), view().centre() + (Point{0, 75}));
  play(0.4);
  EXPECT_EQ(toasts().size(), 2u);
  enter(make<Scene>());
  play(2.9);
  EXPECT_EQ(toasts().size(), 2u);  // a new scene doesn't touch them
  play(0.4);
  // The second toast is 4 seconds old and gone, the third is 3.8 seconds old and still there.
  EXPECT_EQ(toasts().size(), 1u);
  pop::clear();
  EXPECT_TRUE(overlay().children().empty());
  // Many at a time don't push each other out: after 3 seconds all nine are left.
  for (int i = 0; i < 9; ++i) pop::message({.item_id = 22006, .num = 3});
  play(3);
  EXPECT_EQ(toasts().size(), 9u);
}

TEST_F(Pop, ALongToastStaysOnTheScreen) {
  fit(640, 960);
  std::string text;
  for (int i = 0; i < 40; ++i) text += "words ";
  pop::message(text);
  const auto& words = *toasts()[0]->children()[0];
  // Forty words don't fit on one line of a screen 640 wide, so the text breaks and its frame grows
  // along.
  EXPECT_LT(words.size().w, 640);
  EXPECT_GT(words.size().h, 60);
  EXPECT_GT(toasts()[0]->size().h, words.size().h);
}

TEST_F(Pop, TheSpinnerStaysWhileAnybodyHoldsIt) {
  pop::waiting(false);
  pop::waiting();
  // An owner holds the spinner once, however often he asks, so the single release below is enough
  // for both calls.
  pop::waiting();
  const auto dimmed = spinner();
  ASSERT_TRUE(dimmed);
  pop::waiting(true, "msg_control", {.no_dim = true});
  pop::waiting(false);
  EXPECT_EQ(spinner(), dimmed);  // as it was, for the other one
  pop::waiting(false, "somebody else");
  EXPECT_TRUE(spinner());
  pop::waiting(false, "msg_control");
  EXPECT_FALSE(spinner());

  for (const auto owner : {"a", "b", "c"}) pop::waiting(true, owner);
  // force ends it for everybody, though "b" and "c" haven't let go.
  pop::waiting(false, "a", {.force = true});
  EXPECT_FALSE(spinner());

  pop::waiting();
  enter(make<Scene>());  // takes it along, with its owners
  play(0.1);
  // This owner went with the old scene. His late release does no harm, and "new" is the only one
  // left to hold the spinner.
  pop::waiting(false);
  pop::waiting(true, "new");
  pop::waiting(false, "new");
  EXPECT_FALSE(spinner());

  int tapped = 0;
  const auto button = make<Panel>();
  button->setSize({100, 100});
  button->setPosition(480, 320);
  button->onTouch([&](Node&, const Touch&) { ++tapped; });
  running()->add(button);
  pop::waiting();
  tap(*button);
  EXPECT_EQ(tapped, 0);
  pop::waiting(false);
  tap(*button);
  // The handler counts touches, not taps: one for the finger coming down and one for its lifting.
  // Under the spinner neither got through.
  EXPECT_EQ(tapped, 2);
  // The handler refers to a local of this test, so the button must not outlive it in the running
  // scene.
  running()->clear();
}

TEST_F(Pop, AnAlertAnswersWhenItIsGone) {
  int yes = 0, no = 0;
  auto* first = static_cast<Alert*>(&pop::alert({.title = "First?",
                                                 .first = {"",
                                                           [&] {
                                                             ++yes;
                                                             // Opened from within an answer this one isn't
                                                             // refused, because the first box is gone before its
                                                             // answer is called.
                                                             pop::alert({.title = "Second?"});
                                                           }},
                                                 .second = {"No", [&] { ++no; }}}));
  EXPECT_TRUE(pop::alert({.title = "Too many"}).refused());
  const auto buttons = first->getButtons();
  // A button without a caption gets one by itself.
  EXPECT_TRUE(!buttons[0]->title().empty() && buttons[1]->title() == "No");
  play(0.3);
  tap(*buttons[0]);
  play(0.1);
  tap(*buttons[1]);  // too late to change one's mind
  play(0.3);
  // 0.4 seconds after the tap the box is still closing; the answer comes only when it has gone, by
  // 0.6.
  EXPECT_EQ(yes, 0);
  play(0.2);
  EXPECT_TRUE(yes == 1 && no == 0);
  const auto second = running()->seek("btn_1");  // of the box that the answer has opened
  ASSERT_TRUE(second && !running()->seek("btn_2"));
  // A lone button stands in the middle of its box.
  EXPECT_EQ(second->position().x, second->parent()->size().w / 2);
  tap(*second);
  play(0.7);
  EXPECT_FALSE(running()->seek("btn_1"));
}

TEST_F(Pop, AnAlertIsGoneAtOnceWhenItsMaskIsTapped) {
  pop::alert({.title = "?"});
  play(0.4);
  touch(Touch::began, 0, {5, 5});
  touch(Touch::ended, 0, {5, 5});
  // No frame has been played since the touch: the mask closes the box without the delay that a
  // button has.
  EXPECT_FALSE(running()->seek("btn_1"));
}

TEST_F(Pop, AnAlertMayStayOpen) {
  int pressed = 0;
  // The true after the function keeps the box open when the button is pressed, and closable =
  // false makes it ignore taps on the mask.
  pop::alert({.title = "There is a new version", .first = {"Get it", [&] { ++pressed; }, true}, .closable = false});
  play(0.3);
  for (int i = 0; i < 2; ++i) {
    tap(*running()->seek("btn_1"));
    play(0.6);
  }
  touch(Touch::began, 0, {5, 5});
  touch(Touch::ended, 0, {5, 5});
  play(0.6);
  EXPECT_EQ(pressed, 2);
  EXPECT_TRUE(running()->seek("btn_1"));
}

TEST_F(Pop, AnAlertIsAsHighAsItsTexts) {
  const auto height = [](const upward::Box& box) {
    auto& alert = pop::alert(box);
    const float high = alert.main_node->child("img_bg")->size().h;
    // Left open, this box would have the next one refused, and its height would mean nothing.
    alert.remove();
    return high;
  };
  std::string text;
  for (int i = 0; i < 300; ++i) text += "words ";
  const float low = height({.title = "Hello"}), more = height({.title = "Hello", .subtitle = "You there", .text = text.substr(0, 300)}),
              most = height({.title = text});
  EXPECT_LT(low, more);
  EXPECT_LT(more, most);
  // Even 1800 characters must not make the box higher than the screen, which is 640 here.
  EXPECT_LE(most, 640);
}

TEST_F(Pop, ABubbleStaysOnTheScreenWhereverTheFingerIs) {
  const auto inside = [](const Rect& box) { return box.x >= 0 && box.y >= 0 && box.right() <= view().size.w && box.top() <= view().size.h; };
  for (const auto& [w, h] : {std::pair{960, 640}, {640, 960}}) {
    fit(w, h);
    const float x = float(w), y = float(h);
    // Close to each corner, where a bubble would stick out most easily, and then just before and
    // exactly at the middle.
    for (const Point at : {Point{5, 5}, {x - 5, 5}, {5, y - 5}, {x - 5, y - 5}, {x / 2 - 1, y / 2 - 1}, {x / 2, y / 2}}) {
      const auto bubble = pop::showBubble(at, {.text = "Gives one employee thirty points of energy, and some to his neighbours", .size = {320, 0}});
      play(0.3);
      Node& box = *bubble->children()[0];
      const auto place = [&] { return box.worldBox(); };
      EXPECT_TRUE(inside(place())) << at.x << ", " << at.y;
      // The box must not lie under the finger, which would hide it.
      EXPECT_FALSE(place().holds(at));
      pop::moveBubble(view().centre());
      EXPECT_TRUE(inside(place()));
    }
  }
  const auto modal = pop::showBubble({}, {.text = "Rules", .modal = true});
  ASSERT_EQ(running()->children().size(), 2u);  // the one before stays
  const auto button = make<Panel>();
  bubble(*button, {.bubble = {.text = "Hello"}});
  touch(Touch::began, 0, {10, 10});
  touch(Touch::ended, 0, {10, 10});
  EXPECT_FALSE(modal->parent());
}

TEST_F(Pop, TwoBannersAtATime) {
  // Banner 1 is the newest and 2 the one before it, so the lines read from new to old.
  const auto lines = [] {
    std::string all;
    for (const auto name : {"broadcast_msg_1", "broadcast_msg_2"})
      if (const auto banner = overlay().find(name)) all += banner->child<Label>("massage")->text() + ";";
    return all;
  };
  for (const auto line : {"one", "two", "three"}) pop::broadcast(line);
  EXPECT_EQ(lines(), " two; one;");
  play(0.25);
  EXPECT_EQ(lines(), " two; one;");  // the third waits until the second has come in
  play(0.3);
  // When the third comes in, the oldest goes and the second takes over the name broadcast_msg_2.
  EXPECT_EQ(lines(), " three; two;");
  const auto newest = overlay().find("broadcast_msg_1"), older = overlay().find("broadcast_msg_2");
  play(0.3);
  EXPECT_NEAR(newest->position().x, 480, 0.01);
  // The older banner has moved up until its lower edge is above the upper edge of the newest.
  EXPECT_GT(older->box().y, newest->box().top());
  play(3);
  EXPECT_TRUE(overlay().children().empty());
}

TEST_F(Pop, NobodySpeaksInAnothersNameOrCoversTheScreen) {
  // A player's words may hold a line break, marks with large numbers and 300 wide letters. The
  // banner still has to be a single line, less than 40 high and no wider than the screen.
  pop::broadcast("<j>Eve:<w>Hi<|><r+30>System: \n you have won<*1000000>" + std::string(300, 'W'));
  const auto banner = overlay().child("broadcast_msg_1");
  EXPECT_EQ(banner->child<Label>("massage")->text().find('\n'), std::string::npos);
  EXPECT_LT(banner->child("massage")->box().h, 40);
  EXPECT_LE(banner->size().w, view().size.w);
  play(4);
}

TEST_F(Pop, LinesRollOneAfterTheOther) {
  pop::rollcommmsg("first");
  pop::rollcommmsg("second");
  const auto line = [] { return overlay().child("_roll_comm_msg_bg_/panel")->children()[0]; };
  const auto first = line();
  // A line rolls at 100 points a second and has to cross the strip and its own length, so a strip
  // of 500 and a line of 100 would take 6 seconds. The second line starts only then.
  const double time = (overlay().child("_roll_comm_msg_bg_")->size().w + first->size().w) / 100;
  play(time - 0.1);
  EXPECT_EQ(line(), first);
  play(0.2);
  EXPECT_FALSE(line() == first);
  // The second line has a length of its own, hence the extra second before the strip must be gone.
  play(time + 1);
  EXPECT_TRUE(overlay().children().empty());
}

TEST_F(Pop, GainsCountUp) {
  // Gives the empty string while the counter isn't there, so a test can tell that from "+0".
  const auto shown = [](std::string_view counter, const char* number) {
    const auto found = overlay().find(counter);
    return found ? found->child<Label>(number)->text() : "";
  };
  pop::showFame(5);
  play(1);
  pop::showFame(7);
  pop::showFame(-3);
  play(1.4);
  // Gains are gathered before they are shown: nothing yet after 2.4 seconds, and by 2.6 the
  // counter is open and starts from 0.
  EXPECT_EQ(shown("_fame_add_", "bg/num"), "");
  play(0.2);
  EXPECT_EQ(shown("_fame_add_", "bg/num"), "+0");
  const auto strip = overlay().child("_fame_add_/bg");
  for (const char* part : {"img", "num"}) EXPECT_EQ(strip->child(part)->position().y, strip->centre().y) << part;
  pop::showFame(1);
  play(1.5);
  // 5 + 7 = 12, and the -3 adds nothing. The 1 came when the counter was already open, so it gets
  // a turn of its own.
  EXPECT_EQ(shown("_fame_add_", "bg/num"), "+12");
  play(4);
  EXPECT_EQ(shown("_fame_add_", "bg/num"), "+1");  // one more, after the first has gone
  pop::clear();

  // true keeps a gain back: nothing shows after 2 seconds, until showFans() without arguments lets
  // them go.
  pop::showFans(100, true, 20);
  pop::showFans(200, true);
  play(2);
  EXPECT_EQ(shown("_fans_add_", "bg/num"), "");
  pop::showFans();
  play(1.5);
  // Fans aren't summed as fame is: the 100 comes first, with its extra 20 beside it, and the 200
  // follows alone.
  EXPECT_EQ(shown("_fans_add_", "bg/num") + shown("_fans_add_", "bg/add_num"), "+100+20");
  play(3);
  EXPECT_EQ(shown("_fans_add_", "bg/num") + shown("_fans_add_", "bg/add_num"), "+200");
  play(2);
  EXPECT_TRUE(overlay().children().empty());
}
