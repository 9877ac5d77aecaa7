// Plays a company from level 1 to 50 with the tables as they are: six visits a day, ten minutes each. `./test csv --gtest_filter=Economy.*`
// prints how long every level takes and what it brings.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "app/csv/csv.h"
#include "server/economy.h"

namespace {

constexpr int day = 86400, visits = 6, visit = 600, first_visit = 3600;
constexpr int energy_full = 200;

struct Studio {
  int level = 1;
  double ready = 0, energy = energy_full, energy_at = 0;
  economy::Project plan;                                     // of this visit
  std::vector<economy::Seat> staff;
  std::vector<int> pieces;                                   // found of each of them
};

struct Company {
  int level = 1, fame = 0, games = 0, score = 0;
  int64_t exp = 0, money = economy::start_money, data = 100, earned = 0;
  double now = 0;
  std::vector<Studio> studios{1};
  std::set<csv::Number> missions;
  size_t researched = 0;
  csv::Number sale_places = 5;

  void reward(csv::Text list) {
    for (const auto& [item, count] : csv::pairs(list)) {
      if (item == 1) money += count;
      if (item == 6) exp += count;
      if (item == 7) data += count;
    }
  }
  bool pay(int64_t price, int64_t keep = 0) {
    if (money < price + keep) return false;
    money -= price;
    return true;
  }
  bool invest(int64_t price) {                               // and still have the money for the next games
    int64_t next = 5000;
    for (const Studio& studio : studios) next += studio.plan.staff.empty() ? 0 : economy::cost(studio.plan);
    return pay(price, next);
  }
};

// The best game that a studio can make: the newest platform on which it still gets 60 points, or the first.
economy::Project bestGame(const Company& company, const Studio& studio) {
  economy::Project best, project{.company_level = company.level, .studio_level = studio.level, .staff = studio.staff};
  int64_t profit = -1;
  std::set<csv::Number> subjects;
  for (const auto& seat : studio.staff)
    for (const auto subject : csv::numbers(csv::employee(seat.kind)->game_subject)) subjects.insert(subject);
  for (project.platform = 1; project.platform <= 9 && economy::opensAt(project.platform) <= company.level; ++project.platform)
    for (const auto subject : subjects)
      for (const auto type : csv::numbers(csv::studio(31, studio.level)->game_type)) {
        project.subject = int(subject), project.type = int(type);
        const int64_t gain = economy::income(project, economy::score(project)) - economy::cost(project);
        if (gain > profit) best = project, profit = gain;
      }
  return best;
}

// People for an empty seat, better ones for later studios; then levels, stars and the studio itself, as far as the money goes.
void spend(Company& company) {
  const auto next = csv::studio_open(int(company.studios.size()) + 1);
  if (next && csv::company_exp(company.level)->studio_count >= next->id && company.fame >= next->prestige && company.invest(csv::studio(31, 1)->up_price))
    company.studios.emplace_back();
  if (company.researched < csv::scope.size()) {
    const auto& node = csv::scope[company.researched];
    if (economy::opensAt(int(node.scope_id)) <= company.level && company.invest(node.expend_count)) ++company.researched;
  }
  if (const auto place = csv::sale_pos_unlock(company.sale_places + 1); place && place->type == 1 && place->lv <= company.level && company.invest(place->count))
    ++company.sale_places;
  for (Studio& studio : company.studios) {
    while (studio.staff.size() < 4) {
      const int quality = company.level < 8 ? 10 : company.level < 20 ? 20 : 30, nth = int(&studio - company.studios.data()) * 4 + int(studio.staff.size());
      std::vector<int> kinds;
      for (const auto& kind : csv::employee)
        if (kind.quality == quality) kinds.push_back(int(kind.employee_id));
      if (!company.invest(csv::employee(kinds[0])->engage_count)) return;
      studio.staff.push_back({.kind = kinds[size_t(nth) % kinds.size()]});
      studio.pieces.push_back(0);
    }
    for (size_t i = 0; i < studio.staff.size(); ++i) {
      auto& seat = studio.staff[i];
      const auto quality = csv::employee(seat.kind)->quality;
      const auto row = csv::employee_exp(seat.level);
      const int64_t need = quality == 10 ? row->exp1 : quality == 20 ? row->exp2 : row->exp3;
      if (seat.level < company.level && company.data >= need) company.data -= need, ++seat.level;
      const auto star = csv::employee_star(seat.kind, seat.star, quality);
      if (seat.star < 5 && studio.pieces[i] >= star->piece_count && company.invest(star->money_count)) studio.pieces[i] -= int(star->piece_count), ++seat.star;
    }
    if (const auto up = csv::studio(31, studio.level + 1); up && up->need_lv <= company.level) {
      int64_t price = up->up_price;
      const auto items = csv::numbers(up->up_item), counts = csv::numbers(up->up_item_count);
      for (size_t i = 0; i < items.size(); ++i) price += csv::item(items[i])->price * counts[i];
      if (company.invest(price)) ++studio.level, studio.ready = std::max(studio.ready, company.now) + double(up->up_seconds);
    }
  }
}

// Salaries; and, once the workshop is open, a console of one's own.
void endOfDay(Company& company) {
  for (const Studio& studio : company.studios)
    for (const auto& seat : studio.staff) company.money -= economy::salary(seat);
  if (company.level < csv::system_unlock(6)->lv) return;
  for (int type = 3; type >= 1; --type)
    if (const auto console = csv::game_console_init(type); console->lv <= company.level && company.invest(console->count1)) return;
}

void finish(Company& company, Studio& studio, const economy::Project& project) {
  company.score = economy::score(project);
  const int64_t income = economy::income(project, company.score);
  company.money += income, company.earned += income - economy::cost(project);
  company.exp += economy::exp(project, company.score);
  company.data += economy::dataPoints(project);
  company.fame += economy::fame(company.score);
  if (++company.games % 3 == 0) ++studio.pieces[size_t(company.games / 3) % studio.pieces.size()];
  // Main missions come one after another; a game or two does for each.
  if (company.games % 2 == 0)
    for (const auto& mission : csv::mission)
      if (mission.mission_type == 3 && mission.accept_level <= company.level && company.missions.insert(mission.mission_id).second) {
        company.reward(mission.text_rewards);
        break;
      }
}

}  // namespace

TEST(Economy, LeadsFromLevelOneToFifty) {
  Company company;
  double reached = 0;
  int64_t earned = 0;
  int games = 0;
  fmt::print("level   day  hours here  games  score  platform  studios       money  earned here\n");
  for (int n = 0; company.level < 50; ++n) {
    const double start = n / visits * double(day) + n % visits * 9000.0, end = start + (n ? visit : first_visit);
    if (n && n % visits == 0) endOfDay(company);
    ASSERT_LT(start, 200.0 * day) << "stuck at level " << company.level;
    for (company.now = start; company.now < end; company.now += 20) {
      spend(company);
      for (Studio& studio : company.studios) {
        studio.energy = std::min<double>(energy_full, studio.energy + (company.now - studio.energy_at) * economy::energy_hour / 3600);
        studio.energy_at = company.now;
        if (studio.ready > company.now || studio.staff.size() < 4) continue;
        if (studio.plan.company_level != company.level || studio.plan.staff.empty()) studio.plan = bestGame(company, studio);
        const auto& project = studio.plan;
        if (studio.energy < economy::energy(project) || !company.pay(economy::cost(project))) continue;
        studio.energy -= economy::energy(project);
        studio.ready = company.now + economy::seconds(project);
        finish(company, studio, project);
      }
      while (company.level < 50 && company.exp >= csv::company_exp(company.level)->exp) {
        company.exp -= csv::company_exp(company.level)->exp;
        const double days = (company.now - reached) / day;
        if (company.level < 10 || company.level % 5 == 0)
          fmt::print("{:5} {:5.1f} {:11.1f} {:6} {:6} {:9} {:8} {:11} {:12}\n", company.level, company.now / day, days * 24, company.games - games, company.score,
                     company.studios[0].plan.platform, company.studios.size(), company.money, company.earned - earned);
        EXPECT_LT(days, 12) << "level " << company.level;
        EXPECT_GT(company.money, 0) << "level " << company.level;
        reached = company.now, earned = company.earned, games = company.games;
        company.money += csv::company_exp(++company.level)->money;
      }
    }
  }
}
