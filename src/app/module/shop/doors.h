// The ways to the shop in a small panel. Nothing in the game leads here.
#pragma once

#include <functional>

#include "app/system/popup_layer.h"
#include "proto/config.pb.h"

namespace doors {
inline constexpr Door<> shopPanel{"app.module.shop.ShopLogicOne"};
inline constexpr Door<> aboveShopPanel{"app.module.shop.ShopLogicTwo"};
inline constexpr Door<ConfigMsg_pb::ConfigShop, std::function<void()>> buyAtPanel{"app.module.alert.ShopBuy"};  // an offer, and what follows the answer
}  // namespace doors
