/*
 * Drives the game through keys, taps, native calls and the network, then checks what the screen,
 * the loaded picture sheets and the handlers show. Each test calls start() to get a scene, and
 * play() lets game time pass so that windows, scene changes and replies can settle before the
 * expectations. The counters and flags that the tests read are only meaningful after such a wait.
 */
#include <SDL2/SDL_keycode.h>

#include "app/config/lang.h"
#include "app/net/commands/login.h"
#include "app/sdk/native.h"
#include "app/system/popup_layer.h"
#include "road/walk.h"

TEST_F(Walk, StartsAndAsksBeforeItLeaves) {
  start();
  EXPECT_EQ(app.getCurSceneName(), "LoginScene");
  picture("start");
  const stage::Ref<PopupLayer> open(&popUp<PopupLayer>());
  stage::keys(SDLK_ESCAPE);
  stage::keys(SDLK_ESCAPE);  // one question, not two
  play(0.5);
  EXPECT_TRUE(open->parent()) << "it closes nothing";
  EXPECT_EQ(read("_exit_query_box_/_exitgame_/img_bg/text_title"), LANG("GAME_EXIT"));
  picture("leave");
  tap("btn_cancel");
  play(0.6);
  EXPECT_FALSE(shows("_exit_query_box_"));
}

TEST_F(Walk, AScenesPicturesStayOnlyIfTheNextOneWantsThem) {
  start();
  play(1.1);  // the last window of the test before has let go of its own
  for (const auto name : {"#mission/fans", "#items/1"}) stage::hasPicture(name);
  const auto loaded = [](std::string_view sheet) { return std::ranges::count(stage::sheets(), sheet) == 1; };
  ASSERT_TRUE(loaded("mission") && loaded("items"));
  play(0.1);
  // This start brings the next scene. Only items is asked for again before the wait, so mission is
  // the sheet that has to go.
  start();
  stage::hasPicture("#items/1");
  play(1.5);
  EXPECT_TRUE(loaded("items") && loaded("ui"));
  EXPECT_FALSE(loaded("mission"));
}

namespace {
struct Listener final : PopupLayer {
  // The counter is held by reference and must outlive the window.
  explicit Listener(int& heard) {
    listen<CHECK_HAS_PLAYER>([&heard](const auto&) { ++heard; });
  }
};
}  // namespace

TEST_F(Walk, OnlyWindowsOnTheScreenHearTheServer) {
  start();
  const auto ask = [this] {
    app.net.send<CHECK_HAS_PLAYER>([](auto& request) {
      request.set_msg("ann");
      request.set_level(1);
    });
    play(0.2);
  };
  int shown = 0, refused = 0;
  app.net.connect("127.0.0.1", server.port(), [] {});
  play(0.2);
  auto& window = popUp<Listener>(shown);
  // The Ref keeps the refused window alive, so its handler exists although it never reached the
  // screen; its counter must stay 0.
  const auto second = stage::make<Listener>(refused);
  ASSERT_TRUE(ADD_TO_SCENE(second).refused());
  ask();
  EXPECT_EQ(shown, 1);
  window.removePopSelf();
  ask();
  EXPECT_EQ(shown, 1);
  EXPECT_EQ(refused, 0);
  app.net.disconnect();
}

TEST_F(Walk, ACurtainHidesTheWayToAnotherScene) {
  for (const bool lying : {false, true}) {
    start(lying);
    // Two calls in a row must still leave a single curtain, hence the count by name below.
    native::call("CppSceneToggle");
    native::call("CppSceneToggle");
    play(0.3);
    EXPECT_EQ(std::ranges::count(stage::overlay().children(), "scene_toggle_loading", [](const auto& child) { return child->name(); }), 1);
    picture(lying ? "curtain" : "curtain_tall");
    native::call("CppGotoScene", {"LoginScene"});
    play(0.5);
    EXPECT_TRUE(shows("scene_toggle_loading"));
    play(0.2);
    EXPECT_FALSE(shows("scene_toggle_loading"));
  }
}
