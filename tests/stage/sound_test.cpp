#include "stage/sound.h"

#include <gtest/gtest.h>

#include "stage/loop.h"

using namespace stage;

TEST(Sound, OneTuneAtATime) {
  sound::play("login");
  EXPECT_TRUE(sound::playing());
  sound::play("company");  // the old one fades, then this one starts
  EXPECT_EQ(sound::tune(), "company");
  step(1);
  EXPECT_TRUE(sound::playing());
  sound::pause(true);
  EXPECT_FALSE(sound::playing());
  sound::pause(false);
  EXPECT_TRUE(sound::playing());
  sound::stop();
  EXPECT_FALSE(sound::playing());
}

TEST(Sound, EffectsHaveHandles) {
  const int first = sound::effect("button_click", true), higher = sound::effect("button_click", true, 1.5f);
  EXPECT_NE(first, 0);
  EXPECT_NE(higher, 0);
  EXPECT_NE(first, higher);
  sound::stopEffect(first);
  sound::pauseEffect(higher, true);
  sound::forget("button_click");
  expectMissing("sound", "no such sound");
  EXPECT_EQ(sound::effect("no such sound"), 0);
  EXPECT_FALSE(sound::has("../secret"));
}
