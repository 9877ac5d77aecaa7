#include "app/module/npc/order.h"

#include "app/config/ids.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/icons.h"

bool isGameCard(int64_t item) { return csv::item(item)->item_type == item_type::game; }

int64_t owned(int64_t item) {
  if (!isGameCard(item)) return global->item.getItemNum(item);
  const auto* game = helper::logic::gameCsv(item);
  return game ? int64_t(global->item.getGameListByArg(int(game->type), int(game->subject), game->scope, int(csv::item(item)->quality)).size()) : 0;
}
