/*
 * Turns a game and a kind of promotion into its price, its texts and the request that puts it on
 * sale, where one number from 0 to 2 serves as index of the price, as offset of the name and as
 * tag of the currency.
 */
#include "app/module/studio/promotion.h"

#include "app/app.h"
#include "app/config/lang.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/mystring.h"
#include "app/helper/sale.h"
#include "app/helper/time.h"
#include "app/net/commands/sale.h"

PriceList promotion::prices(int64_t game) {
  const auto& item = global->item.getItem64(game);
  // A game that is not in the bag has no item to price, so all three prices are 0.
  if (!item) return {};
  return {0, helper::sale::promotion(item->item_id(), 1), helper::sale::promotion(item->item_id(), 2)};
}

// The texts count from 1: kind 0 reads entry 1, kind 2 reads entry 3.
std::string promotion::name(int kind) { return LANG("YUNYING_GAME_TUI", kind + 1); }

// Its number is that of its currency, too.
std::string promotion::price(int kind, int64_t price) {
  return kind ? "<*" + std::to_string(kind) + ">" + helper::mystring::grouped(price) : LANG("YUNYING_GAME_TUI4");
}

std::string promotion::sellsFor() {
  return helper::time::intToCountDown(helper::sale::weeks(global->player.level()) * helper::sale::week_seconds, {.words = true, .color = "bb"});
}

void promotion::sell(int studio, int64_t game, int kind) {
  LogicMsg_pb::SaleStart request;
  request.set_company_no(studio);
  request.set_item_id(game);
  request.set_expand(kind);
  app.net.send(SALE_START, request.SerializeAsString());
}
