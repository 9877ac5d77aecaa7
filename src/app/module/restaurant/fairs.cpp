/*
 * Turns the number of a fair, 1 to 4, into its price, its texts and the request that opens it,
 * with money and points read from the game's configuration and the voucher counts fixed here.
 */
#include "app/module/restaurant/fairs.h"

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/mystring.h"
#include "app/net/commands/restaurant.h"

namespace fairs {

// Kinds count from 1 and the table from 0, so kind 3 reads entry 2.
static const GameConfig::Price& rowOf(int kind) { return app.config.game.TALENT_MARKET_PRICE.at(size_t(kind) - 1); }

// Kinds 3 and 4 need none, and voucherText() then stays empty.
int vouchers(int kind) { return kind == 1 ? 1 : kind == 2 ? 3 : 0; }
Cost price(int kind) { return {{rowOf(kind).type, rowOf(kind).num}}; }
bool forPoints(int kind) { return rowOf(kind).type == ITEM_POINT; }
std::string priceText(int kind) { return LANG("ZONE_SHA_NEED", kind, {{"type", rowOf(kind).type}, {"num1", helper::mystring::grouped(rowOf(kind).num)}}); }

std::string voucherText(int kind) {
  if (!vouchers(kind)) return "";
  const bool few = global->item.getItemNum(ITEM_FAIR_VOUCHER) < vouchers(kind);
  return "<*" + std::to_string(ITEM_FAIR_VOUCHER) + "> " + (few ? "<r>" : "") + std::to_string(vouchers(kind));
}

bool open(int kind) {
  return app.net.send<SALON_OPEN>([=](auto& request) { request.set_id(kind); });
}

}  // namespace fairs
