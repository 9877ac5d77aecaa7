// What the critics make of a game.
#include "app/helper/review.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <numeric>

#include "app/csv/tables/game_type.h"

using namespace helper::review;

TEST(Review, FourCriticsMakeFourTimesTheScore) {
  // Goes one past 100 to show that a higher score counts as 100.
  for (int score = 0; score <= 101; ++score)
    for (int round = 0; round < 20; ++round) {
      // Asked twenty times for each score, so that a split that varies from call to call is caught
      // too.
      const auto all = scores(score);
      EXPECT_EQ(std::accumulate(all.begin(), all.end(), 0), 4 * std::min(score, 100)) << score;
      for (const int one : all) EXPECT_TRUE(one >= 0 && one <= 100) << score << " " << one;
      // Only the first three keep within 5 points. The last one makes up the sum: with 85, 85 and
      // 85 for a score of 80, it has to be 65.
      for (size_t i = 0; i < 3; ++i) EXPECT_LE(std::abs(all[i] - std::min(score, 100)), 5) << score;
    }
}

TEST(Review, EveryGameFindsTwoDifferentLinesOfEachKind) {
  for (int score = 0; score <= 101; ++score)
    for (const auto& type : csv::game_type)
      for (const Critic who : {general, expert}) {
        const auto two = lines(score, int(type.type), who, 2);
        ASSERT_EQ(two.size(), 2u) << score << " " << type.type;
        EXPECT_NE(two[0], two[1]);
      }
}
