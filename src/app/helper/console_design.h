// What a console's design promises before it is begun: how likely it works, how long it takes, and what it costs.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "app/comm/item_counts.h"

namespace helper::console {

struct Design {
  int type = 1;              // the template: a row of "game_console_init"
  int time = 1, energy = 1;  // rows of "game_console_option", for the games that are made for it
  int cost = 0, sale = 0;    // percent that these games cost and bring on top, by tens
};
inline constexpr int least_percent = -90, most_percent = 100, percent_step = 10;

int mostTime();  // the last rows that there are
int mostEnergy();
int rate(const Design& design);  // percent
int64_t seconds(const Design& design);
ItemCounts price(const Design& design);  // items: money, then the three kinds of scope points

}  // namespace helper::console
