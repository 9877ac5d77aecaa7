/*
 * Taps the money button of the rewards page three times and checks that the counter still shows 0
 * about 1.3 seconds after the last tap, then stands at exactly 300,000 three seconds later.
 */
#include <gtest/gtest.h>

#include "gallery/gallery.h"

using namespace stage;

TEST(Rewards, TheCounterEndsExactlyRight) {
  gallery::open("rewards");
  const auto play = [](double seconds) {
    for (int i = 0; i < int(seconds * 60); ++i) step(1 / 60.);
  };
  play(0.5);
  const auto button = running()->seek("btn_money"), counter = running()->seek("img_coin_unlock");
  const Point at = button->worldCentre();
  for (int tap = 0; tap < 3; ++tap) {
    touch(Touch::began, 0, at);
    touch(Touch::ended, 0, at);
    play(0.3);
  }
  play(1);
  EXPECT_EQ(counter->child<Label>("num")->text(), "0");
  play(3);
  EXPECT_EQ(counter->child<Label>("num")->text(), "300,000");
}
