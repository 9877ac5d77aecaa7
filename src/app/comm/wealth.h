// The wealth promotion: points buy more points, tier by tier.
#pragma once

#include <optional>

struct Wealth {
  int price;   // of the tier, in points
  int amount;  // what it yields; drawn anew at each call
};
std::optional<Wealth> Comm_WealthPoint(int tier);  // from 1
int Comm_WealthTimes();                            // how many tiers there are
