/*
 * Tells game cards from other items, counts what is owned of either and lets the pay fly in. For a
 * game card, owned counts the games that match its type, subject, scope and quality, and not the
 * card itself.
 */
#include "app/module/npc/order.h"

#include "app/config/ids.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/icons.h"
#include "proto/config.pb.h"
#include "stage/scene.h"

bool isGameCard(int64_t item) { return csv::item(item)->item_type == item_type::game; }

int64_t owned(int64_t item) {
  if (!isGameCard(item)) return global->item.getItemNum(item);
  const auto* game = helper::logic::gameCsv(item);
  // A card without a game row counts as none owned.
  return game ? int64_t(global->item.getGameListByArg(int(game->type), int(game->subject), game->scope, int(csv::item(item)->quality)).size()) : 0;
}

// Experience and research points land at the left.
void flyPay(const config_msg::MissionRewardList& rewards) {
  // Scheduled on the scene with its own copy of the rewards, because the calling window closes
  // right after this.
  stage::running()->after(0.3f, [rewards] {
    int left = 0, right = 0;
    for (const auto& reward : rewards.list()) {
      const int item = int(reward.type_id());
      // Only the first reward flashes, while both counters are still zero. Each side counts for
      // itself: left, right, left get the variants 1, 1, 2.
      const bool at_left = item == ITEM_EXPERIENCE || (item >= ITEM_SCOPE_POINT_1 && item <= ITEM_SCOPE_POINT_3), first = !left && !right;
      const int place = ++(at_left ? left : right);
      helper::action::playRewardAnimNew(stage::view().centre(), item, reward.num(), {.flash = first, .left = at_left, .variant = place});
    }
  });
}
