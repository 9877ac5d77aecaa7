/*
 * Feeds an edit box with taps, typed text, keys and input method text, and checks its text, what
 * its label shows and the events it sends. The fixture places the box from 50 to 350 across,
 * around 200, 200, and notes events in order. The text and the label are checked apart, since they
 * differ for passwords and for text still being composed. Some tests open a hidden window first,
 * as they need its frames, its loop or its end.
 */
#include "stage/edit.h"

#include <SDL2/SDL.h>

#include "on_stage.h"

using namespace stage;

namespace {
struct Edits : OnStage {
  Edits() {
    put(edit, {200, 200}, {300, 50});
    edit->onEvent([this](Edit&, Edit::Event event) { events.push_back(event); });
  }
  std::string shown() { return edit->label().text(); }
  Ref<Edit> edit = make<Edit>();
  std::vector<Edit::Event> events;
};
}  // namespace

TEST_F(Edits, TypingKeepsWholeLettersAndTheLimit) {
  tap({200, 200});
  ASSERT_TRUE(edit->isOpen());
  edit->setMost(5);
  typed("游戏");
  typed("a\n公司很大");
  // The line break is dropped and the limit counts letters, not bytes: three letters of the second
  // text fit after the first two.
  EXPECT_EQ(edit->text(), "游戏a公司");
  typedKeys(SDLK_LEFT);
  typedKeys(SDLK_BACKSPACE);
  EXPECT_EQ(edit->text(), "游戏a司");
  edit->setAllowed([](char32_t c) { return c >= '0' && c <= '9'; });
  typed("x7");
  EXPECT_EQ(edit->text(), "游戏a7司");
  typedKeys(SDLK_RETURN);
  EXPECT_FALSE(edit->isOpen());
  // Four changes: two typed texts, the backspace and the 7. Moving the cursor is no change, and
  // confirmed comes before closed.
  EXPECT_EQ(events, (std::vector{Edit::opened, Edit::changed, Edit::changed, Edit::changed, Edit::changed, Edit::confirmed, Edit::closed}));
}

TEST_F(Edits, TheFirstTapWritesOnTheNextOnesPutTheCursor) {
  Window window({.hidden = true});
  edit->label().setAlign(Align::middle);
  edit->setText("Ace Games");
  tap({200, 200});
  typed("!");
  EXPECT_EQ(edit->text(), "Ace Games!");
  window.frame();
  // 60 lies left of the centred text, so the cursor goes to its start.
  tap({60, 200});
  typed("1 ");
  EXPECT_EQ(edit->text(), "1 Ace Games!");
}

// The keys of one frame are handled together, when both are up again.
TEST_F(Edits, PastesWithKeysThatComeAndGoWithinAFrame) {
  Window window({.hidden = true});
  SDL_SetClipboardText("清风");
  edit->open();
  SDL_Event key{};
  key.type = SDL_KEYDOWN;
  // The modifier stands in the event itself. A pushed event doesn't alter SDL's keyboard state, so
  // asking whether Ctrl is down now would miss it.
  key.key.keysym = {.scancode = SDL_SCANCODE_V, .sym = SDLK_v, .mod = KMOD_LCTRL};
  SDL_PushEvent(&key);
  step(3600);  // the machine's own clock goes on as it does
  after(0, quit);
  window.loop();
  EXPECT_EQ(edit->text(), "清风");
  EXPECT_NEAR(double(deviceTime()), double(std::time(nullptr)), 2);
}

TEST_F(Edits, APasswordShowsOnlyDotsInTheBoxAndItsClone) {
  edit->setPassword(true);
  edit->setText("秘密ab");
  EXPECT_EQ(shown(), "••••");
  const auto twin = edit->clone();
  EXPECT_EQ(static_cast<Edit&>(*twin).label().text(), "••••");
  EXPECT_EQ(edit->text(), "秘密ab");
}

TEST_F(Edits, WhatTheInputMethodHoldsIsShownButIsNotText) {
  edit->setText("ab");
  edit->open();
  composed("ni");
  EXPECT_EQ(shown(), "abni");
  EXPECT_EQ(edit->text(), "ab");
  typed("你");
  EXPECT_EQ(shown(), "ab你");
}

TEST_F(Edits, ReturnMayLeadToTheNextBox) {
  const Window window({.hidden = true});
  const auto next = put(make<Edit>(), {200, 300}, {300, 50});
  edit->onEvent([&](Edit&, Edit::Event event) {
    // The next box opens while this one is still on its way to closing. That close must not switch
    // off the text input which the next has just begun.
    if (event == Edit::confirmed) next->open();
  });
  edit->open();
  typed("a");
  typedKeys(SDLK_RETURN);
  EXPECT_TRUE(SDL_IsTextInputActive());
  typed("b");
  EXPECT_EQ(edit->text() + next->text(), "ab");
  edit->open();
  typed("c");
  EXPECT_EQ(edit->text() + next->text(), "acb");
}

TEST_F(Edits, TheProgramMayEndWhileSomebodyTypes) {
  edit->open();
  // The block runs in a child process, where std::exit destroys the statics while a box is still
  // open for typing.
  EXPECT_EXIT(
      {
        edit = {};
        scene = {};
        std::exit(0);
      },
      testing::ExitedWithCode(0), "");
}

TEST_F(Edits, ATapElsewhereOrItsEndClosesIt) {
  edit->open();
  tap({700, 500});
  EXPECT_FALSE(edit->isOpen());
  edit->open();
  scene->clear();
  EXPECT_FALSE(edit->isOpen());
  typed("x");
  EXPECT_EQ(edit->text(), "");
}

// What it listens to, and whoever listens to it, is gone soon after.
TEST_F(Edits, TheWindowsEndClosesIt) {
  {
    const Window window({.hidden = true});
    edit->open();
  }
  EXPECT_FALSE(edit->isOpen());
  EXPECT_FALSE(running());
}
