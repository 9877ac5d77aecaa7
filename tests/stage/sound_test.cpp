/*
 * Plays tunes and effects by name and checks what is heard of them. Time passes only by step(),
 * which lets a fade end or makes a repeated effect count as a new one. The last test needs no
 * player: it hands samples straight to louder().
 */
#include "stage/sound.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <vector>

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

TEST(Sound, TheSameAtTheSameMomentIsHeardOnce) {
  const int first = sound::effect("warning");
  // With no step between them, both calls get one handle; after 0.1 seconds the same name gets a
  // new one.
  EXPECT_EQ(sound::effect("warning"), first);
  EXPECT_NE(sound::effect("item_click"), first);
  step(0.1);
  EXPECT_NE(sound::effect("warning"), first);
}

TEST(Sound, WhatIsFaintBecomesLouderAndNothingClips) {
  std::vector<int16_t> both(2000, 1000);
  // The quiet samples grow by 2.5, from 1000 to 2500. At that rate 32767 would be about 81900, far
  // beyond 16 bits, so the loud stretch is held at 30000 and the gain has to recover afterwards.
  for (size_t i = 1000; i < 1200; ++i) both[i] = i % 4 < 2 ? 32767 : -32768;
  const float held = sound::louder(both);
  EXPECT_EQ(both[0], 2500);
  for (size_t i = 1000; i < 1200; ++i) EXPECT_NEAR(std::abs(both[i]), 30000, 2) << i;
  EXPECT_LT(held, 1);
  EXPECT_GT(both.back(), 900) << "it comes back";
}
