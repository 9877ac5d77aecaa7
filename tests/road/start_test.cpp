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
  EXPECT_EQ(read("_exit_query_box_/_plainbox_/txt_title"), LANG("GAME_EXIT"));
  picture("leave");
  tap("btn_first");
  play(0.6);
  EXPECT_FALSE(shows("_exit_query_box_"));
}
