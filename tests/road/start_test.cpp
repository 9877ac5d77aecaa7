#include <SDL2/SDL_keycode.h>

#include "app/config/lang.h"
#include "road/walk.h"

TEST_F(Walk, StartsAndAsksBeforeItLeaves) {
  start();
  EXPECT_EQ(app.getCurSceneName(), "LoginScene");
  picture("start");
  stage::keys(SDLK_ESCAPE);
  stage::keys(SDLK_ESCAPE);                      // one question, not two
  play(0.5);
  EXPECT_EQ(read("_exit_query_box_/_plainbox_/window/ribbon"), LANG("GAME_EXIT"));
  picture("leave");
  tap("btn_first");
  play(0.6);
  EXPECT_FALSE(shows("_exit_query_box_"));
}

TEST_F(Walk, AScenesPicturesStayOnlyIfTheNextOneWantsThem) {
  start();
  for (const auto name : {"#mission/fans", "#items/1"}) stage::hasPicture(name);
  const auto loaded = [](std::string_view sheet) { return std::ranges::count(stage::sheets(), sheet) == 1; };
  ASSERT_TRUE(loaded("mission") && loaded("items"));
  play(0.1);
  start();
  stage::hasPicture("#items/1");
  play(1.5);
  EXPECT_TRUE(loaded("items") && loaded("ui"));
  EXPECT_FALSE(loaded("mission"));
}
