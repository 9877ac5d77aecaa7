// What the investors' medals can buy.
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/module/investors/doors.h"
#include "app/module/shop/coin_shop.h"

namespace {

class InvestorShop final : public CoinShop {
 public:
  // The fee and renewed entries are functions, not values, so each call reads what the player's
  // data holds at that moment and not what it held when the shop was opened.
  InvestorShop()
      : CoinShop({.shop = shop_type::investors,
                  .self = doors::investorShop.back(),
                  .fee = [] { return global->player.flag_arena_shop_refresh_fee(); },
                  .renewed = [] { return global->player.flag_arena_shop_refresh(); },
                  .owner = doors::investorMatch.back()}) {}
};

}  // namespace

WINDOW(doors::investorShop, InvestorShop);
