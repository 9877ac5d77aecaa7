// What the world's thanks can buy.
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/module/shop/coin_shop.h"
#include "app/module/worldmission/doors.h"

namespace {

// Sets up a CoinShop for the world's goods, with doors to itself and its owner, and reads the
// refresh fee and state from the player through functions, so they are current at every call.
class WorldShop final : public CoinShop {
 public:
  WorldShop()
      : CoinShop({.shop = shop_type::world,
                  .self = doors::worldShop.back(),
                  .fee = [] { return global->player.flag_worldtask_shop_refresh_fee(); },
                  .renewed = [] { return global->player.flag_worldtask_shop_refresh(); },
                  .owner = doors::worldMission.back()}) {}
};

}  // namespace

WINDOW(doors::worldShop, WorldShop);
