// What the critics make of a game.
#include "app/helper/review.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <numeric>
#include <set>

#include "app/comm/set_abilities.h"
#include "app/csv/tables/game_type.h"

using namespace helper::review;

TEST(Review, FourCriticsMakeFourTimesTheScore) {
  for (int score = 0; score <= 101; ++score)
    for (int round = 0; round < 20; ++round) {
      const auto all = scores(score);
      EXPECT_EQ(std::accumulate(all.begin(), all.end(), 0), 4 * std::min(score, 100)) << score;
      for (const int one : all) EXPECT_TRUE(one >= 0 && one <= 100) << score << " " << one;
      for (size_t i = 0; i < 3; ++i) EXPECT_LE(std::abs(all[i] - std::min(score, 100)), 5) << score;
    }
}

TEST(Review, EveryGameFindsTwoDifferentLinesOfEachKind) {
  for (int score = 0; score <= 101; ++score)
    for (const auto& type : csv::game_type)
      for (const Kind who : {strict, kind}) {
        const auto two = lines(score, int(type.type), who, 2);
        ASSERT_EQ(two.size(), 2u) << score << " " << type.type;
        EXPECT_NE(two[0], two[1]);
      }
}

TEST(Review, NobodyRepeatsHimselfWhileHeHasAnotherLine) {
  using namespace helper::review;
  for (int again = 0; again < 20; ++again) {
    const auto before = lines(70, 1, strict, 2), after = lines(70, 1, strict, 2);
    for (const auto* line : after) EXPECT_EQ(std::ranges::count(before, line), 0) << line->doc;
  }
}

TEST(Review, TheFirstCriticTellsWhatMadeItSo) {
  constexpr int science_fiction = 1, food = 6, pets = 7, tower_defence = 7, board_game = 9;  // which ask for ideas, and for controls
  const struct {
    int subject, type, score;
    float ideas, controls;
    Cause cause;
  } cases[] = {{pets, board_game, 52, 1, 1.2f, Cause::odd_pair},
               {food, tower_defence, 66, 1.2f, 1, Cause::odd_pair},
               {science_fiction, tower_defence, 66, 0.5f, 1, Cause::part_missing},
               {science_fiction, tower_defence, 50, 1.2f, 1, Cause::beginners},
               {science_fiction, tower_defence, 67, 1.2f, 1, Cause::good_pair},
               {pets, board_game, 90, 1, 1.2f, Cause::good_part},
               {pets, board_game, 101, 1, 0.5f, Cause::good_team}};
  for (const auto& one : cases) {
    LogicMsg_pb::DevelopInfo game;
    game.set_subject(one.subject);
    game.set_type(one.type);
    game.set_score(one.score);
    setAbilities(*game.mutable_attrs(), std::array{1.f, 1.f, 1.f, one.ideas, one.controls, 1.f});
    EXPECT_EQ(cause(game), one.cause) << one.subject << " " << one.type << " " << one.score;
  }
}

TEST(Review, NoCriticSaysWhatThePlayerHasReadInHisLastGames) {
  LogicMsg_pb::DevelopInfo game;
  game.set_subject(1);
  game.set_type(7);
  for (const int score : {45, 67, 85, 99}) {
    game.set_score(score);
    std::set<std::string> read;
    for (int games = 1; games <= 5; ++games) {
      std::set<std::string> critics;
      for (const auto& verdict : verdicts(game)) {
        EXPECT_TRUE(read.insert(verdict.text).second) << score << ": " << verdict.text;
        EXPECT_TRUE(critics.insert(verdict.icon).second) << score << ": " << verdict.icon << " speaks twice";
      }
    }
  }
}
