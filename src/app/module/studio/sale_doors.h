// The ways to all that has to do with selling games.
#pragma once

#include <functional>

#include "app/global/item.h"
#include "app/module/studio/promotion.h"
#include "app/system/popup_layer.h"
#include "proto/sale.pb.h"

enum class SaleEnd { deficit, boom };  // how a sale went that was far from what one expected

namespace doors {
inline constexpr Door<> saleNewGame{"app.module.studio.SaleNewGame"};  // which ones go on sale
inline constexpr Door<> saleLock{"app.module.studio.SaleLockLayer"};   // one more counter
inline constexpr Door<SaleEnd> saleState{"app.module.studio.SaleStateLayer"};
inline constexpr Door<ItemManager::Items> saleStart{"app.module.studio.SaleStartLayer"};  // they go to their counters

// Nothing in the game leads here:

// One game by itself: which one, how it is promoted, and a last look. Each is told the studio
// that sells it, the later ones who opens again.
inline constexpr Door<int> studioChoose{"app.module.studio.StudioChoose"};
inline constexpr Door<int, Back, int64_t> studioTui{"app.module.studio.StudioTui"};                            // the game in the bag
inline constexpr Door<int, Back, int64_t, int, PriceList> studioSaleSure{"app.module.studio.StudioSaleSure"};  // its promotion, from 0

// The weeks of one sale; hears when it ends while one looks at it.
inline constexpr Door<LogicMsg_pb::SaleInfo, std::function<void(const LogicMsg_pb::SaleInfo&)>> saleDetailLayer{"app.module.studio.SaleDetailLayer"};
inline constexpr Door<LogicMsg_pb::SaleInfo> studioSaleCancel{"app.module.studio.StudioSaleCancel"};  // ends it now, or stops it
}  // namespace doors
