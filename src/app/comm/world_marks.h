// How far all companies have come with a world task, and what each that has helped gets when it is done.
#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "app/comm/item_counts.h"
#include "app/config/ids.h"

namespace world_marks {

inline constexpr std::array places{30, 60, 100};  // percent; the last one holds the gift

// The five groups of the tasks go by the company's level.
inline ItemCounts gift(int64_t group) {
  constexpr int64_t stars = 51;
  return {{ITEM_MONEY, 20'000 * group}, {stars, 5 * group}};
}

}  // namespace world_marks
