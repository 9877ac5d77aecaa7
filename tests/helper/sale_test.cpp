/*
 * Checks what a sale has earned at a given time, how much exposure goes with it and where it
 * stands among the ten best. Sales are written as protobuf text, so that a row shows only the
 * fields that matter and the rest keep their defaults.
 */
#include "app/helper/sale.h"

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

namespace {
LogicMsg_pb::SaleInfo read(const std::string& text) {
  LogicMsg_pb::SaleInfo sale;
  EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &sale)) << text;
  return sale;
}
}  // namespace

TEST(Sale, EarnsWeekByWeek) {
  // The 300 seconds are shared by two weeks of 150 each. At 1225 the first is over and the second
  // half done: 100 + 60 / 2 = 130. Exposure follows the money: 16 * 130 / 160 = 13. A collected
  // amount of 150 is more than that and wins.
  const std::string two_weeks = "begin_time: 1000 end_time: 1300 sale_price: 160 exposure_add: 16 ";
  const std::string amounts = "amounts { amount: 100 } amounts { amount: 60 } ";
  struct {
    std::string sale;
    int now;
    int64_t earned, exposure;
  } const cases[] = {{two_weeks + amounts, 900, 0, 0},
                     {two_weeks + amounts, 1225, 130, 13},
                     {two_weeks + amounts + "collect_amount: 150", 1225, 150, 15},
                     {two_weeks + amounts, 1300, 160, 16},
                     {two_weeks + "amounts { amount: 100 }", 1225, 100, 10},                                           // the second week is missing
                     {"begin_time: 1000 end_time: 1300", 1225, 0, 0},                                                  // nothing to divide by
                     {"end_time: 150 sale_price: 2000000000 exposure_add: 2000000000", 150, 2000000000, 2000000000}};  // more than 32 bits on the way
  for (const auto& [text, now, earned, exposure] : cases) {
    const auto sale = read(text);
    EXPECT_EQ(helper::sale::earned(sale, now), earned) << text << " at " << now;
    // Takes the expected amount from the table, so an error in earned doesn't spread to this
    // check.
    EXPECT_EQ(helper::sale::exposure(sale, earned), exposure) << text << " at " << now;
  }
}

TEST(Sale, HasAPlaceAmongTheTenBest) {
  const auto sale = read("sale_price: 50");
  LogicMsg_pb::SaleRecordList best;
  EXPECT_EQ(helper::sale::place(sale, best), 0);
  for (int i = 1; i <= 10; ++i) {
    // The i - 1 games in the list all sold more, so this one comes at i. 0 means no place: with an
    // empty list, and again when ten others are ahead.
    EXPECT_EQ(helper::sale::place(sale, best), i == 1 ? 0 : i);
    // Each id goes in twice but must count as one game, or the place would fall by two each round.
    for (int twice = 0; twice < 2; ++twice) {
      auto* record = best.add_list();
      record->set_id(i);
      record->set_amount(60);
    }
  }
  EXPECT_EQ(helper::sale::place(sale, best), 0);
}
