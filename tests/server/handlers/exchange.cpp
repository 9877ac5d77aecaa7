// Diamonds for coins: a few times a day, dearer each time.
#include "app/csv/csv.h"
#include "app/net/commands/unopened.h"
#include "proto/game_error.pb.h"
#include "server/economy.h"
#include "server/serve.h"
#include "server_tables.h"
#include "stage/loop.h"

namespace {

constexpr int offer = 2;  // of the table, whose first one begins with a gift

void setPrice(LogicMsg_pb::PlayerFlag& flags) {
  if (const auto next = csv::point_to_money(offer, flags.point_to_money_times_2() + 1)) flags.set_point_to_money_fee_2(int32_t(next->cost_point));
}

}  // namespace

DAY(exchange) {
  me.flags().set_point_to_money_times_2(0);
  me.flags().set_point_to_money_times_2_max(economy::bowls(offer, me.info().level()));
  setPrice(me.flags());
}

SERVE(POINT_TO_MONEY) {
  if (request.id()) refuse("没有这种兑换");
  auto& flags = me.flags();
  const int used = flags.point_to_money_times_2(), level = me.info().level();
  if (used >= flags.point_to_money_times_2_max()) refuse("今天的钻石换够金币了", GameError_pb::ERROR_POINT_TO_MONEY_TIMES_MAX);
  me.take(POINT, flags.point_to_money_fee_2());
  const auto chances = csv::numbers(csv::point_to_money(1, 1)->criti_rates);  // percent, for once to five times the coins
  int drawn = stage::random(1, 100), multiplier = 1;
  while (multiplier < int(chances.size()) && (drawn -= int(chances[size_t(multiplier - 1)])) > 0) ++multiplier;
  answer.set_id(multiplier);
  answer.set_value(multiplier * (level * level * 5 + level * 10 + 100'000 + used * 1'000));
  me.give(MONEY, answer.value());
  flags.set_point_to_money_times_2(used + 1);
  setPrice(flags);
}
