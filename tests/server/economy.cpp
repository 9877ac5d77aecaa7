/*
 * Computes the numbers of the game's economy from the csv tables and a few formulas. A project's
 * platform, subject and type give its size, which drives cost and sales; the staff's attributes
 * and the fit of subject and type give the score. Gains builds on both, and weekly spreads the
 * money over the weeks of sale. Nothing here keeps state, so equal input gives equal results.
 */
#include "server/economy.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numeric>
#include <utility>

#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/dev_cost.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/engine.h"
#include "app/csv/tables/furnace.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/studio.h"
#include "app/helper/sale.h"

namespace economy {

namespace {

// Companies above level 30 go on using the row of level 30.
const csv::Engine& engine(const Project& project) { return *csv::engine(std::min(project.company_level, 30), 1); }
const csv::Game& game(const Project& project) { return *std::ranges::find(csv::game, project.platform, &csv::Game::scope); }

// Each new platform takes half as much again, and pays for it.
double effort(const Project& project) { return 0.5 + 0.5 * project.platform; }
// If subject and type are worth 10 together, the size is 1 on platform 1, 1.5 on platform 2 and 2
// on platform 3.
double size(const Project& project) { return effort(project) * double(csv::dev_cost(1, project.subject)->value + csv::dev_cost(2, project.type)->value) / 10; }

double real(csv::Text text) {
  double value = 0;
  // Text that doesn't start with a number leaves the 0.
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

// How well type and subject go together: 1 is good.
double fit(const Project& project) { return real(csv::texts(csv::game_subject(project.subject)->text_type_match).at(size_t(project.type - 1))) / 8; }

// Whoever is best at an attribute leads it, and the type of game tells how much it counts.
double strength(const Project& project) {
  Attributes best = project.led.value_or(Attributes{});
  for (const Person& person : project.staff) {
    const auto his = attributes(person);
    // Each attribute takes its own best, so another person never lowers the strength.
    for (size_t i = 0; i < best.size(); ++i) best[i] = std::max(best[i], his[i]);
  }
  const auto bonus = csv::numbers(csv::studio(project.studio_style, project.studio_level)->text_attrs);  // attribute; points
  // Attributes count from 1 in the table: "3;20" adds 20 to best[2].
  best.at(size_t(bonus.at(0)) - 1) += int(bonus.at(1));
  const auto needs = csv::numbers(csv::game_type(project.type)->text_match);
  double sum = 0, all = 0;
  for (size_t i = 0; i < best.size(); ++i) {
    sum += double(needs.at(i)) * best[i];
    all += double(needs[i]);
  }
  // A weighted mean: needs of 2 and 1 with attributes of 30 and 60 give 120 / 3 = 40.
  return sum / all;
}

}  // namespace

Attributes attributes(const Person& person) {
  const auto row = csv::employee(person.kind);
  const std::array base{row->attr1_base, row->attr2_base, row->attr3_base, row->attr4_base, row->attr5_base, row->attr6_base};
  const std::array up{row->attr1_up, row->attr2_up, row->attr3_up, row->attr4_up, row->attr5_up, row->attr6_up};
  Attributes all = person.learnt;
  // Base 10, growth 2, level 4, star 2 and 3 learnt give 16 + 5 + 3 = 24. The cap holds for the
  // sum, learnt points included.
  for (size_t i = 0; i < all.size(); ++i) all[i] = std::min(attribute_most, all[i] + int(base[i] + up[i] * (person.level - 1)) + 5 * (person.star - 1));
  return all;
}

// A tenth of the base more for each level above the first: base 200 at level 6 gives 200 * 15 / 10
// = 300.
int64_t salary(const Person& person) { return csv::employee(person.kind)->salary_base * (9 + person.level) / 10; }

int trainings(int level) { return 10 + 2 * level; }

int seconds(const Project& project) { return int(double(engine(project).develop_time) * effort(project)); }

int energy(const Project& project) { return 32 + 8 * project.platform; }

int64_t cost(const Project& project) { return int64_t(double(engine(project).cost_base) * size(project)); }

int score(const Project& project) {
  const double asked = 14 + 6 * project.platform;  // for 60 points
  // The root flattens the gain: on platform 1, with a fit of 1, strength 20 scores 60 and strength
  // 45 scores 90.
  return std::clamp(int(60 * std::sqrt(fit(project) * strength(project) / asked)), 1, 101);
}

Gains gains(const Project& project, int score, const Past& past) {
  // True after 2, 5 or 8 past games.
  const bool inspires = past.games % 3 == 2;  // every third
  const double interest = buyers(past.fans) * (1 - 0.1 * past.alike);
  // A score of 65 is neutral; the square makes both good and bad games count more.
  const double sale = double(engine(project).sale_base) * size(project) * std::pow(score / 65.0, 2) * interest;
  return {.money = std::max(int64_t(sale), cost(project)),  // a flop brings back what it cost
          .exp = int(double(game(project).exp_company) * (1 + score / 100.0)),
          .data = int(game(project).exp_employee),
          .fame = score / 3,
          .fans = (2 + project.platform) * score / 60,
          .talent = {inspires, inspires && score >= 70, inspires && score >= 85}};
}

// Technology up to 20 leaves 12 bugs, 50 leaves 9, and 110 or more leaves 3.
int bugs(int technology) { return std::clamp(14 - technology / 10, 3, 12); }

double buyers(int64_t fans) { return 1 + double(fans) / 100000; }

int weeks(int company_level) { return helper::sale::weeks(company_level); }

std::vector<int64_t> weekly(int64_t money, int weeks, int score) {
  const double peak = 1 + weeks * score / 250.0;
  std::vector<double> until;  // how much of it is sold by the end of each week
  for (int week = 0; week < weeks; ++week) {
    // The curve x * exp(1 - x) is highest at x = 1, so sales top out around the peak, which comes
    // later for better scores. The mood sways each week by up to a tenth, but is fixed by week and
    // score.
    const double time = (week + 0.7) / peak, mood = 1 + 0.1 * std::sin(2.4 * week + score);
    until.push_back((until.empty() ? 0 : until.back()) + mood * time * std::exp(1 - time));
  }
  std::vector<int64_t> amounts;
  int64_t before = 0;
  for (const double part : until) {
    // Rounds the running total, not each week, so that no money is lost: 100 over three equal
    // weeks gives totals of 33, 67 and 100, hence 33, 34 and 33.
    const auto sold = int64_t(std::llround(double(money) * part / until.back()));
    amounts.push_back(sold - std::exchange(before, sold));
  }
  return amounts;
}

int heat(const std::vector<Person>& team, int64_t profession, int company_level) {
  int sum = 0;
  for (const Person& one : team) {
    const auto can = attributes(one);
    const bool fits = std::ranges::count(csv::numbers(csv::employee(one.kind)->pro), profession) > 0;
    // A matching profession counts a quarter more: 200 becomes 250.
    sum += std::accumulate(can.begin(), can.end(), 0) * (fits ? 125 : 100) / 100;
  }
  return sum * (100 + 9 * company_level) / 100;  // a known name draws more people
}

// Three people without talent reach 29 + 42 = 71 percent, so a score of 80 drops to 56; six reach
// the full score.
int rushed(int score, size_t people, int talent) { return std::min(100, score * std::min(100, 29 + 14 * int(people) + talent) / 100); }

int64_t cheapestGame(const std::vector<int>& kinds, const std::vector<int>& types) {
  int64_t least = INT64_MAX;
  for (const int kind : kinds)
    for (const auto subject : csv::numbers(csv::employee(kind)->game_subject))
      for (const int type : types) least = std::min(least, cost({.subject = int(subject), .type = type}));
  return least == INT64_MAX ? 0 : least;  // nobody is there to make any
}

std::vector<double> left(int quality) {
  std::vector<double> chances;
  // Dividing by the sum makes the chances add up to 1: needs of 2 and 4 give 0.5 and 0.25, then
  // two thirds and one third.
  double all = 0;
  for (const auto need : csv::numbers(csv::furnace(quality / 10 + 1)->need)) all += chances.emplace_back(1. / double(need));  // what needs more is rarer
  for (double& chance : chances) chance /= all;
  return chances;
}

// Offer 1 has a fixed number; others grow with the level, and below prices::large_bowl there are
// none.
int bowls(int offer, int company_level) { return offer == 1 ? 4 : company_level / prices::large_bowl; }

}  // namespace economy
