// What the client doesn't offer, and the server refuses.
#pragma once

#include <cstdint>

namespace limits {

// ---- How wide a text may be: a Chinese character counts twice ----
inline constexpr int name = 14, reason = 40, shout = 40;

// ---- The staff ----
inline constexpr int level = 50, star = 5, quality = 40;

// ---- The company ----
inline constexpr int copies = 10;                      // of a game at once
inline constexpr int free_shelves = 3, shelves = 6;    // at the trading house
inline constexpr int64_t licence_price = 999'999'999;  // of its consoles
inline constexpr int titles = 10;                      // in a league

// ---- How often ----
inline constexpr int pay_day_changes = 10;
inline constexpr int renewals = 20;  // of a shop's goods, each day

}  // namespace limits
