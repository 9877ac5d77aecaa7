// The wishing fountain: it always has a word for who makes a wish, and once a day a lucky coin.
#include "app/csv/tables/fountain.h"

#include "app/net/commands/event.h"
#include "server/serve.h"
#include "stage/loop.h"

namespace {
constexpr int lucky = 4, day = 86400;  // the row that comes with an item
constexpr int coins[] = {30001, 30002, 30003, 30004, 30005, 30006};
}  // namespace

SERVE(FOUNTAIN_GET) {
  auto& last = me.notes("fountain")["coin"];
  const int64_t now = Server::one().now();
  const bool rested = last.is_null() || now - last.get<int64_t>() >= day;
  int all = 0;
  for (const auto& row : csv::fountain) all += row.id < lucky || rested ? int(row.rate) : 0;
  int drawn = stage::random(1, all), row = 1;
  while (row < lucky && (drawn -= int(csv::fountain(row)->rate)) > 0) ++row;
  answer.set_id(row);
  if (row != lucky) return;
  last = now;
  answer.set_value(coins[stage::random(0, int(std::size(coins)) - 1)]);
  me.give(answer.value());
}
