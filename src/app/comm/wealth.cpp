/*
 * Looks up a tier's price, draws a band by its chance, then an amount within that band.
 */
#include "app/comm/wealth.h"

#include <array>

#include "stage/loop.h"

namespace {

constexpr std::array prices = {288, 888, 2888, 6888, 13888, 25888, 48888, 88888};
constexpr std::array chances = {50, 35, 12, 3};  // percent: 1.1 to 1.2 times the price, up to 1.3, 1.4, 1.5 times

constexpr int times(int price, int tenths) { return price * tenths / 10; }

}  // namespace

std::optional<Wealth> Comm_WealthPoint(int tier) {
  if (tier < 1 || tier > Comm_WealthTimes()) return {};
  const int price = prices[size_t(tier) - 1];
  // The chances add up to 100, so the loop ends inside the array: 90 becomes 40, then 5, which is
  // below 12: band 2.
  int drawn = stage::random(0, 99), band = 0;
  while (drawn >= chances[size_t(band)]) drawn -= chances[size_t(band++)];
  // The 1 keeps bands from overlapping: for 288, band 0 is 316 to 345 and band 1 is 346 to 374.
  const int low = band == 0 ? times(price, 11) : times(price, 11 + band) + 1;
  return Wealth{price, stage::random(low, times(price, 12 + band))};
}

int Comm_WealthTimes() { return int(prices.size()); }
