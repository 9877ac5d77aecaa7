/*
 * Turns a design into a chance, a duration and a price by taking the template row of its type and
 * shifting it a fixed step for each further row or ten percent chosen. The three results share no
 * state and may be asked for in any order. A type without a row counts as zero for chance and
 * duration, while its price is empty.
 */
#include "app/helper/console_design.h"

#include <algorithm>

#include "app/csv/tables/game_console_init.h"
#include "app/csv/tables/game_console_option.h"

namespace helper::console {

namespace {

// Whole hundredths, rounded down, also below 0.
int64_t share(int64_t count, int64_t hundredths) {
  // Division cuts towards zero, so a negative remainder takes one more off: -5 * 7 gives -35,
  // which becomes 0 - 1 = -1.
  const int64_t product = count * hundredths;
  return product / 100 - (product % 100 < 0);
}

// A step below zero weighs less than one above: 20 percent gives 3600 seconds, -20 gives -1200.
int64_t delay(int percent) { return int64_t(percent) / percent_step * (percent > 0 ? 1800 : 600); }

int last(int64_t csv::GameConsoleOption::*column) {
  // Row 1 is taken as given, so the result is at least 1; the first gap or value below 1 ends the
  // count.
  int row = 1;
  for (auto next = csv::game_console_option(row + 1); next && (*next).*column >= 1; next = csv::game_console_option(row + 1)) ++row;
  return row;
}

}  // namespace

int mostTime() { return last(&csv::GameConsoleOption::time); }
int mostEnergy() { return last(&csv::GameConsoleOption::energy); }

int rate(const Design& design) {
  const auto row = csv::game_console_init(design.type);
  const int64_t chance = (row ? row->success : 0) + 2 * (design.time - 1) + 3 * (design.energy - 1) + design.cost / 10 - design.sale / 10;
  return int(std::clamp<int64_t>(chance, 1, 100));
}

int64_t seconds(const Design& design) {
  const auto row = csv::game_console_init(design.type);
  const int64_t time = (row ? row->time : 0) - 480 * (design.time - 1) - 300 * (design.energy - 1) - delay(design.cost) + delay(design.sale);
  return std::max<int64_t>(time, 60);
}

ItemCounts price(const Design& design) {
  const auto row = csv::game_console_init(design.type);
  if (!row) return {};
  const auto amount = [&](int64_t count) {
    // Each share is rounded by itself. A count of 1000 with time 3, energy 2, cost 20 and sale 10
    // loses 140 + 40 + 100 = 280 and gains 100, which makes 820. A count of 0 still ends as 1.
    const int64_t less = share(count * (design.time - 1), 7) + share(count * (design.energy - 1), 4) + share(count * (design.cost / 10), 5);
    return std::max<int64_t>(count - less + share(count * (design.sale / 10), 10), 1);
  };
  return {
      {int(row->id1), amount(row->count1)}, {int(row->id2), amount(row->count2)}, {int(row->id3), amount(row->count3)}, {int(row->id4), amount(row->count4)}};
}

}  // namespace helper::console
