// The altar gives back a little more than it takes; each blessing is dearer than the last.
#include <algorithm>

#include "app/csv/tables/consecrate_heaven.h"
#include "app/net/commands/zone.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"
#include "stage/loop.h"

namespace {

// How often a company of this level may have asked.
int most(int level) { return level <= 9 ? 2 : level <= 12 ? 4 : level <= 15 ? 6 : level <= 19 ? 10 : 999999999; }

}  // namespace

SERVE(CONSECRATE_HEAVEN) {
  const int done = me.flags().consecrate_heaven_times();
  if (done >= most(me.info().level())) refuse("公司等级不够");
  const int64_t rows = int64_t(csv::consecrate_heaven.end() - csv::consecrate_heaven.begin());
  const auto blessing = csv::consecrate_heaven(std::min<int64_t>(done + 1, rows));
  if (me.has(int(blessing->spend_id)) < blessing->spend_count) refuse("钻石不够了");
  me.take(int(blessing->spend_id), blessing->spend_count);
  me.flags().set_consecrate_heaven_times(done + 1);
  count(me, "altar_num");
  answer = reward(me, {{blessing->get_id, stage::random(int(blessing->get_min), int(blessing->get_max))}});
}

CROWNED(altar) { me.flags().set_consecrate_heaven_times(int32_t(csv::consecrate_heaven.size())); }
