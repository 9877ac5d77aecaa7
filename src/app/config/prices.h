// Prices and times that no table holds: what the client shows is what the server takes. In coins, where nothing else is said.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>

namespace prices {

inline constexpr int64_t found_league = 150'000, second_zone = 80'000;  // the second row of plots
inline constexpr int second_zone_level = 20;
inline constexpr std::array<int64_t, 3> hack{1000, 1200, 1400}, hack_guard{500, 3000, 10000};  // for coins, fans, the speed of sales
constexpr int64_t hackMinutes(int level, double abilities) { return int64_t(5 * level + abilities / 120); }
inline constexpr int guard_seconds = 3600, guard_blocks = 3;  // he goes home after so many attacks
inline constexpr int bail_a_minute = 50, crayfish_throw = 2;
inline constexpr int escape_coins = 1000;  // no more lie on the way of who breaks out
inline constexpr int market_fee = 10;      // percent, which the trading house keeps

// ---- In diamonds ----

inline constexpr int rename = 188, crayfish_bucket = 10;
inline constexpr std::array make_slots{100, 500};                                          // in a house that works to order
inline constexpr std::array shelves{100, 500, 1000};                                       // at the trading house, after the free ones
constexpr int missedDay(int caught_up) { return 10 * (std::clamp(caught_up, 0, 4) + 1); }  // of this month's gifts
constexpr int64_t payDay(int changes) { return 10 * int64_t(changes); }

// ---- In other things ----

inline constexpr int least_stake = 30, most_stake = 90;  // data points, on somebody who boasts
constexpr int forgetTalents(int times) {                 // pills
  constexpr std::array pills{1, 3, 5, 7, 9, 10};
  return pills[size_t(std::clamp(times, 0, int(pills.size()) - 1))];
}

// ---- How often a day ----

inline constexpr int free_refusals = 10;  // of visitors; the next ones cost diamonds
inline constexpr int gifts_taken = 5;     // from friends
inline constexpr int contest_plays = 3;   // of a city's last stage, which pays
inline constexpr int large_bowl = 25;     // the company's level from which the lucky bowl's big luck works at all

}  // namespace prices
