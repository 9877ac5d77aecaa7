// The ways through the trading house.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/store.pb.h"
#include "proto/tradingbank.pb.h"

using Offers = LogicMsg_pb::MarketItemInfoList;
enum class Whose : uint8_t { others = 1, own };  // offer

namespace doors {
inline constexpr Door<> tradingBankMain{"app.module.tradingbanknew.TradingBankMain"};
// An offer, and who opens again at the end.
inline constexpr Door<Whose, LogicMsg_pb::MarketItemInfo, Back> tradingBankNewBuy{"app.module.tradingbanknew.TradingBankNewBuy"};
inline constexpr Door<Offers> tradingBankNewSaleSlct{"app.module.tradingbanknew.TradingBankNewSaleSlct"};  // with what others offer
inline constexpr Door<LogicMsg_pb::ItemInfo, Offers> tradingBankNewUp{"app.module.tradingbanknew.TradingBankNewUp"};
inline constexpr Door<int> unlockShelf{"app.module.tradingbanknew.UnlockShelf"};  // for so many points
// An offer, and the form for a sale, as the older trading house knows them. Nothing in the game leads here:
inline constexpr Door<Whose, LogicMsg_pb::MarketItemInfo, Back> tradingBankBuy{"app.module.tradingbank.TradingBankBuy"};
inline constexpr Door<LogicMsg_pb::ItemInfo, Offers> tradingBankSaleSure{"app.module.tradingbank.TradingBankSaleSure"};
}  // namespace doors
