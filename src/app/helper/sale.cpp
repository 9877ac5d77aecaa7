/*
 * Works out how a sale stands at a given moment, and what promoting it costs. The time is handed
 * in and nothing is stored, so the same input gives the same answer. Weeks are counted whole, and
 * earned adds the running week's share to the finished ones.
 */
#include "app/helper/sale.h"

#include <algorithm>
#include <array>
#include <unordered_set>

#include "app/csv/tables/dev_cost.h"
#include "app/csv/tables/game.h"
#include "app/helper/icons.h"

using LogicMsg_pb::SaleInfo;

namespace helper::sale {
namespace {
// The server may tell fewer weeks than the times allow; one untold earns nothing.
int64_t amount(const SaleInfo& sale, int64_t week) { return week < sale.amounts_size() ? sale.amounts(int(week)).amount() : 0; }
}  // namespace

// Level 3 gives 4 weeks, level 8 gives 7, level 20 gives 12.
int weeks(int company_level) { return std::clamp(company_level - 1, 4, 12); }

int64_t weeks(const SaleInfo& sale) { return std::clamp<int64_t>((int64_t(sale.end_time()) - sale.begin_time()) / week_seconds, 0, most_weeks); }

int64_t weeksDone(const SaleInfo& sale, int64_t now) {
  return now >= sale.end_time() ? weeks(sale) : std::clamp<int64_t>((now - sale.begin_time()) / week_seconds, 0, weeks(sale));
}

int64_t weekEarned(const SaleInfo& sale, int64_t now) {
  if (now >= sale.end_time() || now <= sale.begin_time()) return 0;
  // Grows evenly through the week: halfway through a week of 700 it is 350. Multiplying before
  // dividing keeps whole numbers from rounding the share down to 0.
  return (now - sale.begin_time()) % week_seconds * amount(sale, weeksDone(sale, now)) / week_seconds;
}

// Once the sale is over its price is the full sum. Until then the answer never falls below what
// was already collected.
int64_t earned(const SaleInfo& sale, int64_t now) {
  if (now >= sale.end_time()) return sale.sale_price();
  int64_t sum = weekEarned(sale, now);
  for (int64_t week = 0, done = std::min<int64_t>(weeksDone(sale, now), sale.amounts_size()); week < done; ++week) sum += amount(sale, week);
  return std::max<int64_t>(sum, sale.collect_amount());
}

int64_t exposure(const SaleInfo& sale, int64_t earned) {
  const int64_t whole = sale.sale_price();
  // In proportion to the earnings: 400 of 1000 with an addition of 50 gives 20. The clamp keeps it
  // from passing the whole addition.
  return whole <= 0 ? 0 : sale.exposure_add() * std::clamp<int64_t>(earned, 0, whole) / whole;
}

// Kind 2 costs the same for each item, even an unknown one; kind 1 depends on the game and is 0
// without it.
int64_t promotion(int64_t item, int kind) {
  constexpr std::array<int64_t, 5> factors{5, 8, 10, 100, 1000};  // larger platforms cost more; from the fifth on all the same
  constexpr int64_t diamonds = 30;
  const auto* game = helper::logic::gameCsv(item);
  if (!game || kind != 1) return kind == 2 ? diamonds : 0;
  const auto subject = csv::dev_cost(1, game->subject), type = csv::dev_cost(2, game->type);
  const int64_t cost = int64_t(subject ? subject->value : 0) + int64_t(type ? type->value : 0);
  // Scope 2 with a cost of 7 gives (8 * 7 + 4) / 5 = 12, for 11.2.
  return (factors[size_t(std::clamp<int64_t>(int64_t(game->scope), 1, 5)) - 1] * cost + 4) / 5;  // a fifth, rounded up
}

// Three better games make it fourth. Several records of one id count once, and an equal amount
// isn't better. 0 means no place: the list is empty or ten are ahead.
int place(const SaleInfo& sale, const LogicMsg_pb::SaleRecordList& best) {
  std::unordered_set<int64_t> better;
  for (const auto& record : best.list())
    if (record.amount() > sale.sale_price()) better.insert(record.id());
  return best.list().empty() || better.size() >= 10 ? 0 : int(better.size()) + 1;
}

}  // namespace helper::sale
