// Rows of the table "item", with how many of each: a price, a reward, what is missing. csv::pairs() reads them from the tables.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

using ItemCounts = std::vector<std::pair<int64_t, int64_t>>;
