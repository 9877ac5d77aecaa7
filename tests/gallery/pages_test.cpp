// Somebody plays with every page, both ways up: taps and swipes all over it.
#include <gtest/gtest.h>

#include "gallery/gallery.h"

using namespace stage;

namespace {
struct Pages : testing::TestWithParam<std::string> {
  void SetUp() override {
    // ADD_FAILURE marks the test as failed but lets it go on, so one run can report several
    // errors.
    onError = [](const char* where, const std::exception& error) { ADD_FAILURE() << where << ": " << error.what(); };
  }
  // The last round leaves a 640 by 960 screen with a played page on it; the next test is to find
  // neither.
  void TearDown() override {
    fit(960, 640);
    enter(make<Scene>());
    step(0);
  }
};
}  // namespace

TEST_P(Pages, BearPlaying) {
  for (const auto& [w, h] : {std::pair{960, 640}, {640, 960}}) {
    fit(w, h);
    gallery::open(GetParam());
    for (int i = 0; i < 60; ++i) step(1 / 60.);
    for (int i = 0; i < 200; ++i) {
      // Each part of the way is -100, 0 or 100. Both are 0 in about one of nine cases, which makes
      // a tap; the rest are swipes and may end outside the screen.
      const Point from{float(stage::random(10, w - 10)), float(stage::random(10, h - 70))},
          way{float(stage::random(-1, 1) * 100), float(stage::random(-1, 1) * 100)};
      touch(Touch::began, 0, from);
      for (int part = 1; part <= 4; ++part) {
        step(1 / 60.);
        touch(Touch::moved, 0, from + way * (float(part) / 4));
      }
      touch(Touch::ended, 0, from + way);
      step(0.1);
    }
    ASSERT_TRUE(running());
  }
}
// The names come from the gallery's own list, so a new page is tested without a change here. They
// also become test names, for which gtest takes only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Gallery, Pages, testing::ValuesIn([] {
                           std::vector<std::string> names;
                           for (const auto& [name, build] : gallery::pages()) names.push_back(name);
                           return names;
                         }()),
                         [](const auto& info) { return info.param; });

TEST(Shop, ABoughtThingFliesToTheCounter) {
  gallery::open("shop");
  for (int i = 0; i < 30; ++i) step(1 / 60.);
  const auto buy = running()->seek("btn_buy"), counter = running()->seek("counter");
  const Point at = buy->worldCentre();
  touch(Touch::began, 0, at);
  touch(Touch::ended, 0, at);
  step(0.3);
  EXPECT_EQ(counter->child<Label>("txt_num")->text(), "0");
  step(0.5);
  EXPECT_EQ(counter->child<Label>("txt_num")->text(), "1");
}
