// What a company earns besides its games: by the tables, and by what the server's handlers read in economy.h.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "app/config/ids.h"
#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_random_event.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/pass.h"
#include "app/csv/tables/pass_detail_3.h"
#include "app/csv/tables/pass_detail_4.h"
#include "app/csv/tables/protest.h"
#include "app/csv/tables/rank_market_reward.h"
#include "app/csv/tables/ranking.h"
#include "app/csv/tables/sign_in.h"
#include "app/csv/tables/system_unlock.h"
#include "app/csv/tables/travel.h"
#include "app/global/employee.h"
#include "server/economy.h"
#include "server/tables/itemtreasure.h"
#include "server/tables/match_rewards.h"

namespace sidelines {

// Reckons an average day of a given company in coins and diamonds, straight from the tables and
// with nothing drawn by chance. Rewards in things are priced by worth, usually averaged over the
// rows that fit the company's level, then multiplied by how often its visits and the waiting times
// let it collect them. Each source has its own function that only reads the Company, so they can
// be called in any order. The function all gathers them under their names and gives zero for a
// source whose feature is still closed.
struct Income {
  // The two currencies stay apart and are never added up here; a caller who wants one number has
  // to choose a rate.
  double coins = 0, diamonds = 0;
  Income operator+(Income other) const { return {coins + other.coins, diamonds + other.diamonds}; }
  Income operator*(double times) const { return {coins * times, diamonds * times}; }
};
struct Sideline {
  std::string name;
  Income day;  // on average
};
struct Company {
  int level = 1, visits = 6, minutes = 10;  // a day, and each time
  // Only boxes reads the games and the score, and only league reads the fans.
  double games = 0;                         // sold a day
  int score = 0;
  int64_t fans = 0;
};

inline bool opens(int feature, int level) { return level >= csv::system_unlock(feature)->lv; }

// Things are worth what the trading house pays, once it is open; until then they are only useful.
inline Income worth(int64_t item, double count, int level) {
  // Coins and diamonds count in full at any level, before the fee and the trading house come into
  // it.
  if (item == ITEM_MONEY) return {.coins = count};
  if (item == ITEM_POINT) return {.diamonds = count};
  const auto row = csv::item(item);
  // The fee is a percentage off the price: with a fee of 5, three things at 200 bring 3 * 200 * 95
  // / 100 = 570. An unknown item, or one of another tab, is worth nothing.
  return {.coins = row && row->tab_type == 2 && opens(feature::trading_house, level) ? count * double(row->price * (100 - prices::market_fee)) / 100 : 0};
}
inline Income cost(int64_t item, double count) {  // whoever gives it could have sold it, or has to buy it
  const auto row = csv::item(item);
  if (!row) return {};
  // The full price without the fee, and at any level, so the same thing costs more here than it
  // brings in worth.
  return row->tab_type == 2 ? Income{.coins = count * double(row->price)} : Income{.diamonds = count * row->fill_price};
}
inline Income worth(csv::Text items, csv::Text counts, int level) {
  const auto ids = csv::numbers(items), numbers = csv::numbers(counts);
  Income all;
  // Items and counts belong together by position; what the longer list has beyond the shorter is
  // ignored.
  for (size_t i = 0; i < std::min(ids.size(), numbers.size()); ++i) all = all + worth(ids[i], double(numbers[i]), level);
  return all;
}
// The function may answer with nothing, which leaves the row out of the divisor, or with a zero
// Income, which pulls the mean down. Answers of 10, zero and nothing make 5. If no row counts, the
// result is zero and nothing is divided.
template <class Rows, class Worth>
Income mean(const Rows& rows, Worth of) {  // of those that count
  Income all;
  int count = 0;
  for (const auto& row : rows)
    if (const auto one = of(row)) all = all + *one, ++count;
  return count ? all * (1. / count) : all;
}

// ---- One by one ----

inline Income box(int kind, int level) {
  double weights = 0;
  Income all;
  for (const auto& row : csv::itemtreasure) {
    // The kinds 1 to 4 are the types 12 to 15 in the table.
    if (row.type != 11 + kind) continue;
    weights += double(row.rate);
    // Each row adds its middle amount times its rate, and the sum is divided by all rates at the
    // end. Rates 1 and 3 for things worth 100 and 20 give (100 + 60) / 4 = 40. So the rates
    // needn't add up to any fixed total.
    all = all + worth(row.item_id, double(row.rate * (row.min_num + row.max_num)) / 2, level);
  }
  return all * (1 / weights);
}
inline Income boxes(const Company& company) {
  // Whole division makes steps of 25 points: 90 gives kind 3, and anything below 50 gives kind 1.
  const int kind = std::clamp(company.score / 25, 1, 4);
  // The rate is in ten-thousandths and the first game's row stands for all games: 50 games at a
  // rate of 2000 win 10 boxes.
  const double won = company.games * double(csv::game[0].box_rate) / 10'000,
               unlocked = std::min<double>(company.visits, 86'400. / economy::box_seconds.at(size_t(kind)));
  // Boxes can run short, or the time to unlock them, with one at most for each visit; the smaller
  // number decides.
  return box(kind, company.level) * std::min(won, unlocked);
}

inline Income errands(const Company& company) {
  // Errands for one visit: those already waiting, and those that come up while it lasts.
  const double each = economy::errands_at_once + company.minutes * 60. / economy::errand_seconds;
  return mean(csv::employee_random_event,
              [&](const csv::EmployeeRandomEvent& row) -> std::optional<Income> {
                // Empty, not zero: errands for other levels mustn't weigh on the mean.
                if (row.lv > company.level || company.level > row.lv_max) return {};
                const Income net = worth(row.reward_type1, double(row.reward_num1), company.level) + cost(row.need_item, double(row.item_count)) * -1;
                // For this choice alone a diamond counts as 1000 coins. A reward of 500 coins for
                // a thing that costs one diamond is 500 - 1000, so it is turned down, yet it still
                // counts as a zero in the mean because the errand took its turn.
                return net.coins + 1000 * net.diamonds > 0 ? net : Income();  // else he goes without
              }) *
         (each * company.visits);
}
inline Income spies(const Company& company) {
  // A spy comes once in spy_seconds + spy_stays, and a visit meets him if he is there already or
  // arrives before it ends. That makes the stay plus the visit, divided by the whole round: a stay
  // of 60 seconds, a pause of 540 and a visit of 600 give 660 / 600 = 1.1 spies.
  return mean(csv::company_random_event,
              [&](const csv::CompanyRandomEvent& row) -> std::optional<Income> {
                if (row.lv > company.level || company.level > row.lv_max) return {};
                return worth(row.reward_type1, double(row.reward_num1), company.level);
              }) *
         (company.visits * (economy::spy_stays + company.minutes * 60.) / (economy::spy_seconds + economy::spy_stays));
}
inline Income protests(const Company& company) {
  // No level is asked here, so every row counts. One protest a visit at most, and no more than the
  // day has room for.
  return mean(csv::protest, [&](const csv::Protest& row) { return std::optional(worth(row.item, double(row.item_min + row.item_max) / 2, company.level)); }) *
         std::min<double>(company.visits, 86'400. / economy::protest_seconds);
}
inline Income tour(const Company& company) {  // every city that pays, as often as it does and a third of the time allows
  Income all;
  int cities = 0;  // that bring more than they cost
  for (const auto& stage : csv::pass) {
    const auto prizes = csv::numbers(stage.reward_text);
    // The level is asked of the row pass_group - 1 ids before this one: for id 13 with pass_group
    // 3 that is row 11.
    if (prizes.empty() || csv::pass(stage.id - stage.pass_group + 1)->player_lv > company.level) continue;
    Income won;
    // Prizes are listed in threes, with the item first and its count second; the third number
    // isn't used.
    for (size_t i = 0; i + 2 < prizes.size(); i += 3) won = won + worth(prizes[i], double(prizes[i + 1]), company.level);
    const auto duel = csv::pass_detail_3(stage.detail_id);
    const auto jam = csv::pass_detail_4(stage.detail_id);
    // Multiplying by 3 / size turns the sum over the threes into their mean: nine numbers are
    // three prizes, so a third. A stage has its cost in one of two tables, and the second is read
    // only if the first has no such row.
    const Income net = won * (3. / double(prizes.size())) + Income{.coins = -double(duel ? duel->cost : jam->cost)};
    // Coins alone decide; a stage that pays only in diamonds is passed over.
    if (net.coins <= 0) continue;
    all = all + net;
    ++cities;
  }
  // The sum holds one play in each city, so the factor is plays for each. Six visits of 10 minutes
  // leave 20 minutes for this, which for 5 cities is 4 plays each, unless contest_plays is lower.
  return cities ? all * std::min<double>(prices::contest_plays, company.visits * company.minutes / 3. / cities) : all;
}
inline Income journeys(const Company& company) {  // one a day, since there are tickets for no more: the newest country, four hours
  const csv::Travel* newest = nullptr;
  // The last row that fits wins, so the table has to be in order from the oldest country to the
  // newest.
  for (const auto& row : csv::travel)
    if (csv::pass(row.pass_id)->player_lv <= company.level) newest = &row;
  if (!newest) return {};
  // Each thing in a list is taken as equally likely, hence the division by their number.
  const auto found = [&](csv::Text items, csv::Text counts) { return worth(items, counts, company.level) * (1. / double(csv::numbers(items).size())); };
  const double rare = economy::travel_luck[0] / 100.;
  // The luck is a percentage: 20 would mix the first list at 0.8 with the second at 0.2. That is
  // one find, repeated for as many as fit into the four hours.
  return (found(newest->item1, newest->count1) * (1 - rare) + found(newest->item2, newest->count2) * rare) * (4 * 3600. / economy::find_seconds);
}
inline Income league(const Company& company) {  // a place in the middle, and the title for one game
  // The first tier whose limit is above the fans, so exactly as many fans as the limit already
  // belong to the next. A tier without a limit takes everyone who gets that far, and past the last
  // limit the last row holds.
  const auto tier = std::ranges::find_if(csv::ranking, [&](const auto& row) {
    const auto asked = csv::numbers(row.direct_value);
    return asked.empty() || company.fans < asked[0];
  });
  const auto id = tier == csv::ranking.end() ? csv::ranking.end()[-1].rank_id : tier->rank_id;
  const auto stays = csv::numbers(csv::ranking(id)->reward_text2);
  Income all;
  for (size_t i = 0; i + 1 < stays.size(); i += 2) all = all + worth(stays[i], double(stays[i + 1]), company.level);
  for (const auto& row : csv::rank_market_reward)
    if (row.rank_id == id && row.rank_min == 4)
      all = all + worth(row.reward_id1, double(row.count1), company.level) + worth(row.reward_id2, double(row.count2), company.level);
  const auto title = csv::match_rewards(id, 1);
  return all + worth(title->str_item, title->str_count, company.level);
}
inline Income hacking(const Company& company) {  // one of the staff who can
  const auto kind = std::ranges::find_if(csv::employee, [](const auto& row) { return EmployeeManager::isHacker(int(row.employee_id)); });
  double sum = 0;
  // The hacker is taken to be at the company's own level, and all his attributes are added up.
  for (const int one : economy::attributes({.kind = int(kind->employee_id), .level = company.level})) sum += one;
  // At least one hack a visit, even if it takes longer than the visit; beyond that, parts count
  // too: 10 minutes at 4 each are 2.5.
  const double times = std::max(1., company.minutes / double(prices::hackMinutes(company.level, sum)));
  return {.coins = company.visits * times * double(economy::hackedMoney(company.level, sum) - prices::hack[0])};
}
inline Income resale() {  // of a game that others have made, bought at the trading house and put on a counter
  // Nothing here depends on the company, so the mean is worked out at the first call and kept for
  // later ones.
  static const Income one = mean(csv::game, [](const csv::Game& row) {
    const auto money = economy::gains({.subject = int(row.subject), .type = int(row.type), .platform = int(std::min<csv::Number>(row.scope, 9))}, 62, {}).money;
    // Only the part of resale_percent above 105 is earned: 115 would leave a tenth of the game's
    // money.
    return std::optional(Income{.coins = double(money) * (economy::resale_percent - 105) / 100});
  });
  return one;
}
inline Income signIn(const Company& company) {
  return mean(csv::sign_in, [&](const csv::SignIn& row) -> std::optional<Income> {
    // Other years are left out of the mean altogether.
    if (row.year != 2027) return {};
    return worth(row.item_id, double(row.item_count), company.level);
  });
}
inline Income help(const Company& company) {  // what friends and the travel club give, for visitors who want it
  constexpr int club = 4, poster = 22016, asked_for = 5;
  const bool stands = company.level >= csv::garden_building(club, 1)->need_lv;
  // With the club standing, each visit adds one to the five asked for: six visits make 11.
  return worth(poster, asked_for + (stands ? company.visits : 0), company.level) + worth(22021, prices::gifts_taken, company.level);
}

inline std::vector<Sideline> all(const Company& company) {
  // The income is worked out before this is called, even for a closed feature, so tour, journeys
  // and the others must cope with every level.
  const auto from = [&](int feature, Income income) { return opens(feature, company.level) ? income : Income(); };
  return {{"boxes", boxes(company)},
          {"errands", errands(company)},
          {"spies", spies(company)},
          {"protests", protests(company)},
          {"pigeons", {.coins = double(economy::pigeons_a_day * economy::pigeon_money)}},
          {"friends", help(company)},
          {"gifts of the day", signIn(company)},
          {"tour", from(feature::contest, tour(company))},
          {"journeys", from(feature::travel_club, journeys(company))},
          {"league", from(feature::market, league(company))},
          {"hacking", from(feature::market, hacking(company))},
          {"escapes", from(feature::arrests, {.coins = double(economy::escape_coin * prices::escape_coins) / 2})},
          {"resale", from(feature::trading_house, resale() * (economy::games_offered * std::min(company.visits, 86'400 / economy::offer_seconds)))}};
}

}  // namespace sidelines
