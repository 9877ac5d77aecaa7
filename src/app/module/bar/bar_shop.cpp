// Behind the counter: people who are looking for work, for bottle caps.
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/module/bar/doors.h"
#include "app/module/shop/coin_shop.h"

namespace {

constexpr int medal = 50;

class BarShop final : public CoinShop {
 public:
  BarShop()
      : CoinShop({.shop = shop_type::bar,
                  .self = doors::barShop.back(),
                  .fee = [] { return global->player.flag_employee_shop_refresh_fee(); },
                  .renewed = [] { return global->player.flag_employee_shop_refresh(); },
                  .owner = doors::bar.back(),
                  .also = medal}) {}
};

}  // namespace

WINDOW(doors::barShop, BarShop);
