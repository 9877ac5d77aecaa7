// The ways to all that has to do with selling games.
#pragma once

#include <vector>

#include "app/global/item.h"
#include "app/system/popup_layer.h"

enum class SaleEnd { deficit, boom };  // how a sale went that was far from what one expected

namespace doors {
inline constexpr Door<> saleLayer{"app.module.studio.SaleLayer"};      // the games on sale
inline constexpr Door<> saleNewGame{"app.module.studio.SaleNewGame"};  // which ones go on sale
inline constexpr Door<> saleLock{"app.module.studio.SaleLockLayer"};   // one more counter
inline constexpr Door<SaleEnd> saleState{"app.module.studio.SaleStateLayer"};
inline constexpr Door<ItemManager::Items> saleStart{"app.module.studio.SaleStartLayer"};  // they go to their counters
}  // namespace doors
