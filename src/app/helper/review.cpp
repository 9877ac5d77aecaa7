/*
 * Makes up the press's answer to a game in two independent steps, the four scores and the written
 * lines. Both draw from the stage's random source, so the same game can be judged differently each
 * time.
 */
#include "app/helper/review.h"

#include <algorithm>
#include <cstdlib>
#include <string>

#include "app/csv/csv.h"
#include "stage/loop.h"

namespace helper::review {

namespace {
constexpr int all_types = 99, most_apart = 5;
}

// Three critics stray by up to 5 and the fourth balances them; room keeps that balance within 0 to
// 100. Score 2 may stray by 5, -1 and -2, which gives 7, 1, 0 and 0.
std::array<int, 4> scores(int score) {
  score = std::clamp(score, 0, 100);
  const bool poor = score < 50;
  std::array<int, 4> all{};
  int room = 3 * (poor ? score : 100 - score), drift = 0;  // what the others can still make up for
  for (int critic = 1; critic <= 3; ++critic) {
    const int low = -std::min(most_apart, poor ? score : room), high = std::min(most_apart, poor ? room : 100 - score);
    const int apart = stage::random(low, high);
    all[size_t(critic) - 1] = score + apart;
    drift += apart;
    room = poor ? score * (3 - critic) - drift : (100 - score) * (3 - critic) + drift;
  }
  all[3] = score - drift;
  return all;
}

std::vector<const csv::GameFullScore*> lines(int score, int type, Critic who, size_t count) {
  std::vector<const csv::GameFullScore*> fitting;
  for (const auto& row : csv::game_full_score) {
    const auto grade = csv::numbers(row.grade);
    // Both ends of the grade belong to it; a row without exactly two numbers never fits.
    const bool fits = grade.size() == 2 && grade[0] <= score && score <= grade[1];
    const int of = std::atoi(std::string(row.type).c_str());
    if (fits && (!type || of == type || of == all_types) && (!who || row.expert_type == who)) fitting.push_back(&row);
  }
  std::ranges::shuffle(fitting, stage::chance());
  fitting.resize(std::min(fitting.size(), count));
  return fitting;
}

}  // namespace helper::review
