#include "server/economy.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "app/csv/csv.h"

namespace economy {

namespace {

const csv::Engine& engine(const Project& project) { return *csv::engine(std::min(project.company_level, 30), 1); }

// Each new platform pays more and costs more.
double size(int platform) { return 1 + 0.5 * (platform - 1); }

double weight(const Project& project) {
  return double(csv::dev_cost(1, project.subject)->value + csv::dev_cost(2, project.type)->value) / 10;
}

double real(csv::Text text) {
  double value = 0;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

// How well type and subject go together: 1 is good.
double fit(const Project& project) { return real(csv::texts(csv::game_subject(project.subject)->text_type_match).at(size_t(project.type - 1))) / 8; }

// What the staff bring to this type of game.
double strength(const Project& project) {
  const auto needs = csv::numbers(csv::game_type(project.type)->text_match);
  double all = 0, sum = 0;
  for (const auto need : needs) all += double(need);
  for (const Seat& seat : project.staff) {
    const auto kind = csv::employee(seat.kind);
    const std::array attributes{kind->attr1_base, kind->attr2_base, kind->attr3_base, kind->attr4_base, kind->attr5_base, kind->attr6_base};
    double skill = 0;
    for (size_t i = 0; i < attributes.size(); ++i) skill += double(attributes[i] * needs.at(i)) / all;
    sum += skill * (1 + 0.03 * (seat.level - 1)) * (1 + 0.15 * (seat.star - 1));
  }
  const auto bonus = csv::numbers(csv::studio(project.studio_style, project.studio_level)->text_attrs);
  return sum + double(bonus.at(1)) / 4;
}

}  // namespace

int opensAt(int platform) {
  constexpr std::array levels{1, 7, 12, 17, 22, 27, 32, 37, 42};
  return levels.at(size_t(platform - 1));
}

int seconds(const Project& project) { return int(double(engine(project).develop_time) * (1 + 0.5 * (project.platform - 1))); }

int64_t cost(const Project& project) { return int64_t(double(engine(project).cost_base) * weight(project) * size(project.platform)); }

int energy(const Project& project) { return 8 + 2 * project.platform; }

int score(const Project& project) {
  const double asked = 70 * std::pow(1.15, project.platform - 1);  // for 60 points
  return std::clamp(int(60 * fit(project) * strength(project) / asked), 1, 101);
}

int64_t income(const Project& project, int score) {
  return int64_t(double(engine(project).sale_base) * weight(project) * size(project.platform) * std::pow(score / 50.0, 1.5));
}

int exp(const Project& project, int score) {
  const auto game = std::find_if(csv::game.begin(), csv::game.end(), [&](const csv::Game& row) { return row.scope == project.platform; });
  return int(double(game->exp_company) * (1 + score / 100.0));
}

int dataPoints(const Project& project) {
  const auto game = std::find_if(csv::game.begin(), csv::game.end(), [&](const csv::Game& row) { return row.scope == project.platform; });
  return int(game->exp_employee);
}

int fame(int score) { return score / 15; }

int64_t cheapestGame(int company_level) {
  int64_t least = INT64_MAX;
  for (const auto& subject : csv::game_subject)
    for (const auto& type : csv::game_type) least = std::min(least, cost({.subject = int(subject.subject), .type = int(type.type), .company_level = company_level}));
  return least;
}

int64_t loan(int company_level) { return 5 * cheapestGame(company_level); }

int64_t salary(const Seat& seat) { return csv::employee(seat.kind)->salary_base * (9 + seat.level) / 10; }

}  // namespace economy
