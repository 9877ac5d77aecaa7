// The rules of the trading house: what one sees of its offers, what one may ask, and what another shelf costs.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

#include "app/component/filter.h"
#include "app/csv/tables/item.h"
#include "proto/tradingbank.pb.h"

namespace market {

// ---- Offers: the cheapest of each item, the finest items first ----
using Fits = std::function<bool(const csv::Item& item)>;
std::vector<LogicMsg_pb::MarketItemInfo> best(const LogicMsg_pb::MarketItemInfoList& offers, const Fits& fits);
enum class Kind : uint8_t { all = 1, games, things };
bool fits(const csv::Item& item, Kind kind, const Ticks& qualities);  // all qualities, then each of the five
std::vector<LogicMsg_pb::MarketItemInfo> cheapest(const LogicMsg_pb::MarketItemInfoList& offers, int item, size_t most);  // of one item

// ---- Prices ----
struct Band {
  int64_t least, most, step;
};
constexpr Band bandOf(int64_t base) { return {base * 9 / 10, base * 11 / 10, std::max<int64_t>(1, base / 100)}; }

// ---- Shelves ----
int openShelves();
int nextFee();  // while there is one to open

}  // namespace market
