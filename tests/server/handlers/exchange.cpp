// Diamonds for coins: a few times a day, dearer each time.
#include "app/csv/csv.h"
#include "app/net/commands/unopened.h"
#include "proto/game_error.pb.h"
#include "server/economy.h"
#include "server/serve.h"
#include "server/tables/point_to_money.h"
#include "stage/loop.h"

namespace {

// The small one begins with a gift; the large one is also the one that asks for no offer.
constexpr int small = 1, large = 2;

struct Uses {
  LogicMsg_pb::PlayerFlag& flags;
  int offer;
  int made() const { return offer == small ? flags.point_to_money_times_1() : flags.point_to_money_times_2(); }
  int most() const { return offer == small ? flags.point_to_money_times_1_max() : flags.point_to_money_times_2_max(); }
  int fee() const { return offer == small ? flags.point_to_money_fee_1() : flags.point_to_money_fee_2(); }
  // The fee kept in the flags is that of the next exchange: set(0) stores the price of row 1. Past
  // the last row the old fee stays.
  void set(int made) const {
    offer == small ? flags.set_point_to_money_times_1(made) : flags.set_point_to_money_times_2(made);
    const auto next = csv::point_to_money(offer, made + 1);
    if (!next) return;
    const auto fee = int32_t(next->cost_point);
    offer == small ? flags.set_point_to_money_fee_1(fee) : flags.set_point_to_money_fee_2(fee);
  }
};

void setMost(Player& me) {
  me.flags().set_point_to_money_times_1_max(economy::bowls(small, me.info().level()));
  me.flags().set_point_to_money_times_2_max(economy::bowls(large, me.info().level()));
}

}  // namespace

DAY(exchange) {
  setMost(me);
  for (const int offer : {small, large}) Uses{me.flags(), offer}.set(0);
}
GROWN(exchange) { setMost(me); }

SERVE(POINT_TO_MONEY) {
  if (request.id() < 0 || request.id() > large) refuse("没有这种兑换");
  // Id 0 counts and pays as the large offer, but takes its chances from row 1 of the small one and
  // its coins from the formula below.
  const Uses uses{me.flags(), request.id() ? request.id() : large};
  const int used = uses.made(), level = me.info().level();
  if (used >= uses.most()) refuse("今天的钻石换够金币了", GameError_pb::ERROR_POINT_TO_MONEY_TIMES_MAX);
  const auto row = csv::point_to_money(request.id() ? uses.offer : small, request.id() ? used + 1 : 1);
  // Must come before uses.set, which replaces this fee with the next one.
  if (uses.fee()) me.take(POINT, uses.fee());
  const auto chances = csv::numbers(row->criti_rates);  // percent, for once to five times the coins
  // The chances are taken off the draw in turn until nothing is left. With 50, 30, 20 a draw of 60
  // leaves 10, then -20, and stops at two. The last multiplier gets whatever remains.
  int drawn = stage::random(1, 100), multiplier = 1;
  while (multiplier < int(chances.size()) && (drawn -= int(chances[size_t(multiplier - 1)])) > 0) ++multiplier;
  answer.set_id(multiplier);
  // At level 10 with two exchanges made, id 0 brings 500 + 100 + 100000 + 2000 = 102600 coins,
  // times the multiplier.
  answer.set_value(int32_t(multiplier * (request.id() ? row->money : level * level * 5 + level * 10 + 100'000 + used * 1'000)));
  me.give(MONEY, answer.value());
  uses.set(used + 1);
}
