// What a quick or impatient finger, and the phone's own key, may expect everywhere.
#include <SDL2/SDL_keycode.h>

#include "app/global/doors.h"
#include "app/global/guide.h"
#include "app/helper/pop.h"
#include "app/module/store/doors.h"
#include "app/system/calm.h"
#include "road/hub.h"

using namespace stage;

namespace {

class Fingers : public Hub {
 protected:
  // Presses the key and lets a second pass, so that whatever it closes has time to go.
  void back() {
    stage::keys(SDLK_AC_BACK);
    play(1);
  }
};

}  // namespace

TEST_F(Fingers, ThePhonesWayBackClosesOneThingAtATime) {
  enterHub("oldann");
  doors::horn();
  play(1);
  // Pressed without the helper's full second, so that the next press comes 0.1 seconds later, in
  // the middle of the slide. That second press must not fall through to the question about leaving
  // the game.
  stage::keys(SDLK_AC_BACK);
  play(0.1);
  back();  // while it still slides out
  EXPECT_FALSE(shows("BroadCastLayer") || shows("btn_send"));
  EXPECT_FALSE(shows("_exit_query_box_"));
  back();
  EXPECT_TRUE(shows("_exit_query_box_"));
  back();
  EXPECT_FALSE(shows("_exit_query_box_"));
  // The chat scene is given MainScene as an argument, and the key must lead there without also
  // asking about leaving.
  app.enterScene("ChatScene", {std::string(), std::string("MainScene"), false, std::function<void()>()});
  play(2);
  back();
  play(1);
  EXPECT_EQ(app.getCurSceneName(), "MainScene");
  EXPECT_FALSE(shows("_exit_query_box_"));
}

TEST_F(Fingers, ThePhonesWayBackLeavesAQuestionOpen) {
  enterHub("oldann");
  std::string typed;
  const auto answer = [&](const std::string& text) { typed = text; };
  // Both buttons write to typed and the field starts with "kept", so an answer given on the way
  // out would show up there. The key must close the box with typed still empty.
  helper::pop::input("?", {.caption = "OK", .press = answer}, {.press = answer}, "kept");
  play(1);
  back();
  EXPECT_FALSE(shows("label_content"));
  EXPECT_EQ(typed, "");
}

TEST_F(Fingers, WhoTapsACelebrationAwayBuysNothing) {
  enterHub("oldann");
  int bought = 0;
  // A panel as large as the view lies under the popup and counts each tap that gets through to it.
  const auto shop = make<Panel>();
  shop->setSize(view().size);
  shop->setPosition(view().centre());
  shop->onTouch(app.commClickHandler([&] { ++bought; }));
  running()->add(shop, 1000);
  struct Party final : PopupLayer, TappedAway {
    Party() : PopupLayer({.mask_closable = true}) {}
  };
  popUp<Party>();
  play(1);
  flick({300, 300});
  // The flick before closed the party; these four follow at once at x = 0, 100, 200 and 300, and
  // none may reach the shop. After a quiet half second a tap counts again.
  for (int i = 0; i < 4; ++i) flick({float(100 * i), 200});
  EXPECT_EQ(bought, 0);
  play(0.5);
  flick({300, 200});
  EXPECT_EQ(bought, 1);
}

TEST_F(Fingers, WhoTapsANewColleaguesCardAwayOpensNothingBehindIt) {
  enterHub("oldann");
  play(1);
  // The spot is noted before the card covers the hub, so the same point can be tapped both during
  // and after it.
  const Point plot = searchNodeGuide("img_floor", "studio_1")->worldCentre();
  doors::newCard(111, false);
  play(6);
  // One flick is enough to send the card away; the others land on the plot behind it and must not
  // open the studio window.
  for (int i = 0; i < 3; ++i) flick(plot);
  play(1);
  EXPECT_FALSE(shows("card_panel_special") || shows("img_studio"));
  flick(plot);
  play(1);
  EXPECT_TRUE(shows("img_studio"));
}

TEST_F(Fingers, AMessageIsReadToItsEndInTheNextWindow) {
  enterHub("oldann");
  // Earlier messages are dropped, so the count of one below can only mean this message.
  helper::pop::clear();
  helper::pop::message("Opens at level 9");
  play(1.2);
  EXPECT_TRUE(overlay().find("msg_container")->children().size() == 1);
  doors::horn();
  play(1);
  // About 2.2 seconds after it appeared the message is still there, although a window has opened
  // meanwhile; by 5.2 seconds it must be gone.
  EXPECT_EQ(overlay().find("msg_container")->children().size(), 1u);
  play(3);
  EXPECT_TRUE(overlay().find("msg_container")->children().empty());
}
