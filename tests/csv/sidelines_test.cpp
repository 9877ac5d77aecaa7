// Nobody gets rich by carrying things about: what can be bought, made or won again and again never brings more than it costs.
#include "csv/sidelines.h"

#include <gtest/gtest.h>

#include <map>

#include "app/csv/csv.h"
#include "app/csv/tables/furnace.h"
#include "app/csv/tables/game_console_init.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/system_unlock.h"
#include "app/csv/tables/world_task.h"
#include "app/csv/tables/world_task_need.h"
#include "app/helper/console_design.h"
#include "server/tables/shop.h"

namespace {

constexpr int for_coins = 2, for_diamonds = 3;  // the shops where one buys them; before them the one for things
constexpr double never = 1e18;

double real(csv::Text text) { return double(csv::numbers(text).at(0)); }

// The fewest coins for one of each thing; for diamonds, those are bought first.
std::map<int64_t, double> costs() {
  std::map<int64_t, double> least{{ITEM_MONEY, 1}};
  for (int round = 0; round < 2; ++round)
    for (const auto& offer : csv::shop) {
      if (offer.shop_type > for_diamonds || csv::numbers(offer.price_type).size() != 1 || offer.item_id == ITEM_MONEY) continue;
      const auto pays = least.find(csv::numbers(offer.price_type)[0]);
      if (pays == least.end()) continue;
      double& price = least.try_emplace(offer.item_id, never).first->second;
      price = std::min(price, pays->second * real(offer.price) / double(offer.item_num));
    }
  return least;
}

// Others sell for the usual price or more, and buy for a tenth more at most, of which the house keeps its share.
double soldFor(const csv::Item& item) { return item.tab_type == 2 ? double(item.price) * 1.1 * (100 - prices::market_fee) / 100 : 0; }

}  // namespace

TEST(Sidelines, NothingIsBoughtToBeSold) {
  const auto least = costs();
  for (const auto& [item, price] : least) EXPECT_GE(price, soldFor(*csv::item(item))) << csv::item(item)->name;

  // Diamonds for coins, and coins for diamonds.
  for (const auto& offer : csv::shop)
    if (offer.shop_type == for_coins && offer.item_id == ITEM_MONEY) EXPECT_GE(least.at(ITEM_POINT) * real(offer.price), double(offer.item_num)) << offer.id;
  // A thing that is paid with diamonds and sold for coins.
  for (const auto& offer : csv::shop)
    if (csv::numbers(offer.price_type) == std::vector<csv::Number>{ITEM_POINT})
      EXPECT_GE(least.at(ITEM_POINT) * real(offer.price), soldFor(*csv::item(offer.item_id)) * double(offer.item_num)) << offer.id;
}

TEST(Sidelines, WhoeverCollectsForTheWorldCantBuyItAll) {
  for (const auto& task : csv::world_task) {
    const auto won = csv::numbers(task.single_rewards);
    if (task.need_id && won.at(0) == ITEM_MONEY) EXPECT_GE(csv::item(task.need_id)->price * task.single_count, won.at(1)) << task.doc;
  }
  for (const auto& step : csv::world_task_need) EXPECT_GE(csv::item(step.need_item)->price * step.need_count, real(step.rewards_count)) << step.doc;
}

// A bad game is worth burning. But who makes them for the furnace earns less than with good ones.
TEST(Sidelines, GoodGamesAreSoldAndBadOnesBurnt) {
  const int level = int(csv::system_unlock(feature::trading_house)->lv);
  const auto left = [=](int quality) {
    const auto things = csv::numbers(csv::furnace(quality / 10 + 1)->item_id);
    const auto chances = economy::left(quality);
    double sum = 0;
    for (size_t i = 0; i < things.size(); ++i) sum += chances[i] * sidelines::worth(things[i], 1, level).coins;
    return sum;
  };
  const economy::Project cheap{.subject = 6, .type = 13, .company_level = level}, good{.subject = 9, .type = 1, .platform = 2, .company_level = level};
  EXPECT_GT(left(0), double(economy::gains(cheap, 20, {}).money));
  for (const int quality : {0, 10, 20, 30, 40})
    EXPECT_LT(left(quality) - double(economy::cost(cheap)), double(economy::gains(good, 85, {}).money - economy::cost(good))) << quality;
}

TEST(Sidelines, NobodyLivesOnLicences) {
  double worth = 0;
  for (const auto& row : csv::game_console_init) {
    if (!row.type) continue;
    for (size_t grade = 0; grade < economy::console_chances.size(); ++grade)
      worth += economy::console_chances[grade] * double(economy::consoleWorth(int(row.type), int(grade)));
    const helper::console::Design design{.type = int(row.type)};
    double price = 0;  // the talent points are worth their diamonds
    for (const auto& [item, count] : helper::console::price(design)) price += double(count) * (item == ITEM_MONEY ? 1 : 1000 * csv::item(item)->fill_price);
    EXPECT_LT(worth * double(row.auth_times) * economy::licence_percent / 100 * helper::console::rate(design) / 100, price) << row.name;
    worth = 0;
  }
}

// Nothing that goes on by itself fills a purse: a week's free diamonds buy some coffee, not a company.
TEST(Sidelines, AWeeksDiamondsBuyAFewHours) {
  for (const int level : {10, 20, 30, 40}) {
    double diamonds = 0;
    for (const auto& [name, day] : sidelines::all({.level = level, .games = 50, .score = 90, .fans = level * level * level / 2})) diamonds += 7 * day.diamonds;
    printf("level %d: %.0f diamonds a week\n", level, diamonds);
    EXPECT_GT(diamonds, 30) << level;
    EXPECT_LT(diamonds, 1000) << level;
  }
}
