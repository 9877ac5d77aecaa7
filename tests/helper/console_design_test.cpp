/*
 * Checks the rate, the duration and the prices that follow from a console's settings against a
 * table of worked results. Each row is one design, and fields left out of it keep their defaults.
 * The last two checks pin the highest time and energy settings, which the rows with 7 and 8 use.
 */
#include "app/helper/console_design.h"

#include <gtest/gtest.h>

#include <vector>

using helper::console::Design;

TEST(ConsoleDesign, PromisesWhatItsSettingsAreWorth) {
  struct {
    Design design;
    int rate;
    int64_t seconds;
    std::vector<int64_t> price;  // money, then the three kinds of scope points
  } const cases[] = {{{.type = 1}, 70, 21600, {300'000, 50, 20, 5}},
                     {{.type = 1, .time = 3, .energy = 2, .cost = 20, .sale = -10}, 80, 16140, {186'000, 31, 14, 4}},
                     {{.type = 2, .time = 4, .energy = 4, .cost = -30, .sale = 50}, 57, 73260, {792'000, 67, 67, 41}},
                     {{.type = 3, .time = 7, .energy = 8, .cost = 100, .sale = 100}, 63, 124620, {800'000, 25, 65, 49}},
                     {{.type = 1, .time = 7, .energy = 8, .cost = 100, .sale = -90}, 100, 60, {1, 1, 1, 1}}};
  // The last row drives the limits: with sale at -90 the rate stops at 100, the time at 60 seconds
  // and each price at 1.
  for (const auto& [design, rate, seconds, price] : cases) {
    SCOPED_TRACE(testing::Message() << "template " << design.type << ", sales " << design.sale);
    EXPECT_EQ(helper::console::rate(design), rate);
    EXPECT_EQ(helper::console::seconds(design), seconds);
    std::vector<int64_t> amounts;
    // Drops the item ids and keeps the order, so the amounts must come as money first and then the
    // scope points.
    for (const auto& [item, amount] : helper::console::price(design)) amounts.push_back(amount);
    EXPECT_EQ(amounts, price);
  }
  EXPECT_EQ(helper::console::mostTime(), 7);
  EXPECT_EQ(helper::console::mostEnergy(), 8);
}
