/*
 * Opens windows over a scene and moves time by hand in steps of 0.01, with touches sent straight
 * to the stage. Box::alive counts the windows that still exist, which is how the tests see a close
 * that takes effect later. The `upward` hooks are global and outlive a test, so one that holds a
 * test's locals must be replaced before they go.
 */
#include <gtest/gtest.h>

#include "app/app.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/sdk/platform.h"
#include "app/sdk/turn.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// Notes what it is told: its arguments joined, and a letter for each layout call, L or P for the
// first layout and l or p for a revision.
struct TestScene final : GameScene {
  TestScene(int a, std::string b, int c) : args(std::to_string(a) + b + std::to_string(c)), before(app.getCurSceneName()) {}
  void landScapeLayoutInit() override { said += "L"; }
  void portraitLayoutInit() override { said += "P"; }
  void landScapeLayoutRevise() override { said += "l"; }
  void portraitLayoutRevise() override { said += "p"; }
  std::string args, before, said;
};
SCENE("PopupTestScene", TestScene, int, std::string, int);

struct Box final : PopupLayer {
  explicit Box(Options options = {}) : PopupLayer(std::move(options)) {
    main_node = make<Panel>();
    main_node->setSize({200, 100});
    main_node->setPosition(view().centre());
    add(main_node);
    ++alive;
  }
  ~Box() override { --alive; }
  void portraitLayoutRevise() override { ++turns; }
  int turns = 0;
  static inline int alive = 0;
};
constexpr Door<> testBox{"app.module.test.Box"};
WINDOW(testBox, Box);

struct Popups : testing::Test {
  Popups() {
    fit(960, 640);
    // The new scene takes the place of the one left by the test before, along with its windows, so
    // Box::alive comes back to 0.
    app.enterScene("PopupTestScene");
    play(0.02);
  }
  static void play(double seconds) {
    for (double done = 0; done < seconds; done += 0.01) step(0.01);
  }
  static void tapMask() {
    // Outside a Box's panel, which covers 380 to 580 by 270 to 370 in the 960 by 640 view.
    touch(Touch::began, 0, {10, 10});
    touch(Touch::ended, 0, {10, 10});
  }
  static TestScene& scene() { return static_cast<TestScene&>(*app.getCurScene()); }
};

}  // namespace

TEST_F(Popups, ScenesGetTheirArgumentsAndChangeOnlyWhenTheyAreMade) {
  GameScene* old = app.getCurScene();
  // The first argument is left empty and the third left out; both become 0, hence "0x0".
  app.enterScene("PopupTestScene", {{}, std::string("x")}, {"crossFade"});
  EXPECT_EQ(scene().args, "0x0");
  EXPECT_EQ(running(), old);
  EXPECT_NE(app.getCurScene(), old);
  EXPECT_THROW(app.enterScene("NoScene"), std::invalid_argument);
  EXPECT_EQ(app.getCurSceneName(), "PopupTestScene");
  popUp<Box>();  // stands on the old scene, and goes with it
  EXPECT_EQ(Box::alive, 1);
  play(0.4);
  EXPECT_EQ(Box::alive, 0);
  EXPECT_EQ(running(), app.getCurScene());
  EXPECT_FALSE(popUp<Box>().refused());
  EXPECT_EQ(scene().said, "L");
}

TEST_F(Popups, OneOfAGroupAtATime) {
  Box& first = popUp<Box>();
  Box& second = popUp<Box>();
  second.setName("still usable");
  EXPECT_TRUE(second.refused() && !second.parent());
  // Another pop_layer isn't held up by the first window, though the class is the same. Alive are
  // now the first, the refused one and these two.
  EXPECT_FALSE(popUp<Box>(PopupLayer::Options{.pop_layer = -1}).refused());
  EXPECT_FALSE(popUp<Box>(PopupLayer::Options{.pop_layer = 2}).refused());
  EXPECT_EQ(Box::alive, 4);
  play(0.02);
  EXPECT_EQ(Box::alive, 3);  // the refused one is gone
  EXPECT_EQ(first.z(), 99999);
  // The second call must do nothing. Once closing, the window no longer holds its group. Later one
  // is gone and one has come, so 3 stay.
  first.removePopSelf();
  first.removePopSelf();
  EXPECT_FALSE(popUp<Box>().refused());  // while the first still slides out
  play(0.6);
  EXPECT_EQ(Box::alive, 3);
  struct Done final : PopupLayer {
    Done() { removePopSelf(); }  // what it would ask for is over
  };
  EXPECT_TRUE(popUp<Done>().refused());
  // A Box is still open in that group, so its door is refused as well.
  EXPECT_FALSE(testBox());
  std::string told;
  const auto before = std::exchange(upward::toast, [&](std::string_view text) { told = text; });
  EXPECT_FALSE(openModule("os.execute"));
  upward::toast = before;
  EXPECT_FALSE(told.empty());
}

TEST_F(Popups, TheMaskClosesWhenItMay) {
  int map = 0, hook = 0;
  upward::mapIgnoresTaps = [&] { ++map; };
  const PopupLayer::Options closable{.mask_closable = true};
  popUp<Box>(closable);
  play(0.2);
  tapMask();
  play(0.2);
  EXPECT_TRUE(Box::alive == 1 && map == 2);  // too early
  upward::isForceOver = [] { return false; };
  tapMask();
  play(0.6);
  EXPECT_EQ(Box::alive, 1);  // the tutorial holds it
  upward::isForceOver = [] { return true; };
  tapMask();
  play(0.6);
  EXPECT_EQ(Box::alive, 0);
  // With `time`, the mask answers to taps later: not at 1.5 seconds, but at 1.5 + 0.6 = 2.1, past
  // the 2.
  popUp<Box>(PopupLayer::Options{.time = 2});
  play(1.5);
  tapMask();
  play(0.6);
  EXPECT_EQ(Box::alive, 1);
  tapMask();
  play(0.6);
  EXPECT_EQ(Box::alive, 0);
  tapMask();  // what opens it doesn't hold it
  popUp<Box>(PopupLayer::Options{.mask_closable = true, .onPopClose = [&] { ++hook; }});
  play(0.4);
  tapMask();
  play(0.6);
  EXPECT_TRUE(hook == 1 && Box::alive == 1);  // the hook does the whole close, or none
  upward::mapIgnoresTaps = [] {};
}

TEST_F(Popups, ItsCrossClosesAWindow) {
  struct Crossed final : PopupLayer {
    Crossed() { add(main_node = app.loadJson(nullptr, "gallery/Sample")); }
  };
  // Weak, since the window is destroyed by its own cross and a plain reference couldn't tell.
  const Weak<PopupLayer> open(&popUp<Crossed>());
  play(0.4);
  const auto cross = running()->seek("btn_close");
  const Point at = cross->worldCentre();
  touch(Touch::began, 0, at);
  touch(Touch::ended, 0, at);
  play(0.8);
  EXPECT_FALSE(open);
}

TEST_F(Popups, ATapOnItsPaperAnswersNoQuestion) {
  helper::pop::alert({.title = "?", .text = "!", .closable = true});
  play(0.6);
  const auto asks = [] { return bool(running()->seek("btn_1")); };
  const Point words = running()->seek("label_content")->worldCentre();
  touch(Touch::began, 0, words);
  touch(Touch::ended, 0, words);
  play(0.8);
  EXPECT_TRUE(asks());
  tapMask();
  play(0.8);
  EXPECT_FALSE(asks());
}

TEST_F(Popups, EverythingOpenFollowsATurn) {
  watchTurns();
  // Guide 12 still runs, so the first request to turn is ignored and adds no letter to `said`.
  upward::isGuideEndById = [](int guide) { return guide != 12; };
  helper::AndroidCallbackHelper::AndroidScreenCallBack("1");
  play(0.2);
  EXPECT_TRUE(view().lying());  // not in the forced tutorial
  upward::isGuideEndById = [](int) { return true; };
  Box& box = popUp<Box>();
  helper::pop::broadcast("news");
  helper::AndroidCallbackHelper::AndroidScreenCallBack("1");
  helper::action::panelComeIn(*box.main_node);  // both still slide in as the view turns
  play(0.6);
  EXPECT_EQ(view().size, (Size{640, 960}));
  EXPECT_NEAR(overlay().child("broadcast_msg_1")->position().x, 320, 0.01);
  EXPECT_NEAR(overlay().child("broadcast_msg_1")->position().y, 710, 1);
  EXPECT_EQ(box.main_node->scale(), (Point{1, 1}));
  EXPECT_EQ(scene().said, "Lp");
  EXPECT_EQ(box.turns, 1);
  EXPECT_EQ(box.mask().size(), view().size);
  EXPECT_EQ(box.main_node->position(), view().centre());
  EXPECT_EQ(box.main_node->size(), (Size{200, 100}));
  helper::AndroidCallbackHelper::AndroidScreenCallBack("2");
  // Made while the view is still upright, so it lays out as P and is revised to l when the view
  // turns.
  play(0.05);
  app.enterScene("PopupTestScene");  // meanwhile
  play(0.2);
  EXPECT_TRUE(view().lying());
  EXPECT_EQ(scene().said, "Pl");
  upward::isGuideEndById = [](int) { return false; };
}
