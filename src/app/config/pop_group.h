// Groups of windows: of each, one is open at a time. A window is of group 1 unless it says otherwise, and what it opens above itself
// of the next higher one. These stand in the way of none of that; windows that share one keep each other closed.
#pragma once

namespace pop_group {

inline constexpr int none = 0;  // or less: any number of them
inline constexpr int next_lot = 17;
inline constexpr int interlude = 47;  // a booth in the street, the end of a season
inline constexpr int level = 88;
inline constexpr int fair = 99;
inline constexpr int message = 100;
inline constexpr int rewards = 453;
inline constexpr int low_panel = 610;  // and the next, for the upper row
inline constexpr int detail = 999;     // one card, one search, one bet, looked at from near
inline constexpr int protest = 6801;
inline constexpr int salary = 9998;
inline constexpr int confirm = 9999;  // what something costs
inline constexpr int news = 99999;    // what comes by itself: a new card, a notice, the state of the link
inline constexpr int exit = 9'999'999;

}  // namespace pop_group
