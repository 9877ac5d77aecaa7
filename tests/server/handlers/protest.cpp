// Unhappy players at the door. They come after a while, and leave when the company has found a way to settle it.
#include "app/csv/tables/protest.h"

#include <vector>

#include "app/net/commands/event.h"
#include "server/economy.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/staff.h"
#include "stage/loop.h"
#include "stage/one_of.h"

namespace {

constexpr int first_level = 6;

}  // namespace

BORN(protest) { me.start("protest", economy::protest_seconds); }

WHEN(protest) {
  const bool calmed = stage::random(1, 100) <= -talents(me, Base_pb::TALENT_TYPE_PROTEST_PER);  // some of the staff have a way with people
  if (me.info().level() < first_level || calmed) return void(me.start("protest", economy::protest_seconds));
  me.flags().set_protest_status(1);
}

SERVE(PROTEST_SOLVE) {
  if (!me.flags().protest_status()) refuse("门口没有人");
  std::vector<const csv::Protest*> outcomes;
  for (const auto& row : csv::protest)
    if (row.type == request.id()) outcomes.push_back(&row);
  if (outcomes.empty()) refuse("没有这种办法");
  const auto& outcome = *stage::oneOf(outcomes);
  answer.set_id(int32_t(outcome.id));
  *answer.mutable_rewards() = reward(me, {{outcome.item, stage::random(int(outcome.item_min), int(outcome.item_max))}});
  me.flags().set_protest_status(0);
  me.start("protest", economy::protest_seconds);
}

ORDER(protest, "players stand at the door") {
  order.me().stop("protest");
  order.me().flags().set_protest_status(1);
}
