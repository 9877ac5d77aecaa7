// How many ideas rise over the length of a game, and when.
#include "app/module/city/ideas.h"

#include <gtest/gtest.h>

using ideas::bug;

namespace {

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
    EXPECT_LE(plan.rushes.size(), 900u) << creativity;
  }
  EXPECT_EQ(ideas::budget(game(0, 2), {}).rushes.size(), 1u);  // a game without length
}

TEST(Ideas, WhoComesBackFindsWhatHasRisenMeanwhile) {
  auto plan = ideas::budget(game(100, 5), {.company_level = 20});
  EXPECT_EQ(plan.now[0], 0);
  plan.catchUp(1050, 1100);
  EXPECT_GE(plan.now[0], 20);
  EXPECT_LE(plan.now[0], 30);
  plan.catchUp(1100, 1100);
  EXPECT_EQ(plan.now[0], plan.all[0]);
}

TEST(Ideas, ShortGamesShowFewerAndCountThemAll) {
  auto plan = ideas::budget(game(10, 30), {.company_level = 20});
  EXPECT_LE(plan.left(plan.ordinary) + plan.left(plan.rush) - plan.all[bug], 101);
  for (int i = 0; i < 100; ++i) plan.now[0] += 1;
  EXPECT_EQ(plan.shown(0, 0.5), 3000);
}

TEST(Ideas, TheCounterNeverPassesTheResultAndEndsAtIt) {
  for (const int seconds : {7, 60, 300})
    for (const bool resumed : {false, true}) {
      auto made = game(seconds, 0.84f);
      made.mutable_in_charge_attrs()->set_attr1(21);
      auto plan = ideas::budget(made, {.company_level = 3});
      if (resumed) plan.catchUp(1000 + seconds / 2, made.end_time());
      EXPECT_LT(plan.shown(0, resumed ? 0.5 : 0), 80);
      EXPECT_EQ(plan.shown(0, 1), 84) << "nothing more has risen";
      for (int rise = 0; rise < 50; ++rise) plan.now[0] += 1;
      EXPECT_EQ(plan.shown(0, 0.5), 80) << "in tens";
    }
}

TEST(Ideas, AreDrawnUntilNoneIsLeft) {
  ideas::Counts counts{2, 0, 0.5, 0, 0, 0, 1};
  std::array<int, ideas::kinds> drawn{};
  for (int kind; (kind = ideas::draw(counts)) >= 0;) ++drawn[size_t(kind)];
  EXPECT_EQ(drawn, (std::array<int, ideas::kinds>{2, 0, 0, 0, 0, 0, 1}));
}
