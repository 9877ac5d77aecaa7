// How many ideas rise over the length of a game, and when.
#include "app/module/city/ideas.h"

#include <gtest/gtest.h>

using ideas::bug;

namespace {

// Begins at 1000, so a `.now` of 1050 is 50 s into the game. attr1 is counted as kind 0.
LogicMsg_pb::DevelopInfo game(int seconds, float story, int bugs = 3) {
  LogicMsg_pb::DevelopInfo made;
  made.set_begin_time(1000);
  made.set_end_time(1000 + seconds);
  made.set_bug(bugs);
  made.mutable_attrs()->set_attr1(story);
  return made;
}

}  // namespace

TEST(Ideas, MostRiseOneByOneAndTheRestInRushes) {
  const auto plan = ideas::budget(game(100, 2), {.company_level = 20});
  EXPECT_EQ(plan.all, (ideas::Counts{20, 0, 0, 0, 0, 0, 3}));
  // Of 20 ideas 16 rise singly and 4 in rushes; the 3 bugs are all ordinary, which leaves 16 + 3 =
  // 19.
  EXPECT_EQ(plan.ordinary, (ideas::Counts{16, 0, 0, 0, 0, 0, 3}));
  EXPECT_EQ(plan.rush, (ideas::Counts{4, 0, 0, 0, 0, 0, 0}));
  EXPECT_EQ(plan.left(plan.ordinary), 19);
}

TEST(Ideas, YoungCompaniesHaveMoreBugsToSquashAndBeginnersNone) {
  struct Case {
    int level;
    bool learning;
    int least, most;
  };
  for (const Case& c : {Case{8, false, 13, 18}, {12, false, 10, 13}, {15, false, 6, 9}, {16, false, 3, 3}, {1, true, 3, 3}}) {
    const double bugs = ideas::budget(game(100, 2), {.company_level = c.level, .learning = c.learning}).all[bug];
    EXPECT_GE(bugs, c.least) << c.level;
    EXPECT_LE(bugs, c.most) << c.level;
  }
}

TEST(Ideas, RushesStayCountableWhoeverWorksThere) {
  for (const double creativity : {0., 1760. + 56 * 20, 1759. + 56 * 20, 5000.}) {
    const auto plan = ideas::budget(game(3600, 2), {.company_level = 20, .creativity = creativity});
    EXPECT_GE(plan.rushes.size(), 1u);
    // Over 3600 s that is at most one rush in 4 s on average, also at a creativity of 2879 and
    // 2880, which are one apart.
    EXPECT_LE(plan.rushes.size(), 900u) << creativity;
  }
  EXPECT_EQ(ideas::budget(game(0, 2), {}).rushes.size(), 1u);  // a game without length
}

TEST(Ideas, WhoComesBackFindsWhatHasRisenMeanwhile) {
  EXPECT_EQ(ideas::budget(game(100, 5), {.company_level = 20}).now[0], 0);
  const auto plan = ideas::budget(game(100, 5), {.company_level = 20, .now = 1050});
  // Half the time has passed. At ten ideas to a point, as in the first test, 25 of 50 would have
  // risen; the range leaves room around that.
  EXPECT_GE(plan.now[0], 20);
  EXPECT_LE(plan.now[0], 30);
}

TEST(Ideas, ShortGamesShowFewerAndCountThemAll) {
  auto plan = ideas::budget(game(10, 30), {.company_level = 20});
  EXPECT_LE(plan.left(plan.ordinary) + plan.left(plan.rush) - plan.all[bug], 101);
  // A hundred risen ideas are shown as 3000, so each stands for 30.
  for (int i = 0; i < 100; ++i) plan.now[0] += 1;
  EXPECT_EQ(plan.shown(0), 3000);
}

TEST(Ideas, WhatABetHasBroughtCountsFromTheStart) {
  auto made = game(100, 2);
  // The type counts from one, so 3 lands at index 2; its value of 7 is shown as 70.
  made.set_cha_attr_type(3);
  made.set_cha_attr_value(7);
  EXPECT_EQ(ideas::budget(made, {.company_level = 20}).shown(2), 70);
  made.set_cha_bug(4);
  EXPECT_EQ(ideas::budget(made, {.company_level = 20}).now[bug], 4);
}

TEST(Ideas, AreDrawnUntilNoneIsLeft) {
  ideas::Counts counts{2, 0, 0.5, 0, 0, 0, 1};
  std::array<int, ideas::kinds> drawn{};
  // draw() must take what it returns off the counts, or this wouldn't end. Half an idea isn't
  // drawn, so kind 2 stays at 0.
  for (int kind; (kind = ideas::draw(counts)) >= 0;) ++drawn[size_t(kind)];
  EXPECT_EQ(drawn, (std::array<int, ideas::kinds>{2, 0, 0, 0, 0, 0, 1}));
}
