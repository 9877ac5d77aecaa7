// The ways to the console workshop and to the windows around it.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/console.pb.h"

namespace doors {
inline constexpr Door<LogicMsg_pb::ConsoleDevFinishResp> developSuccess{"app.module.develop.DevelopSuccess"};
inline constexpr Door<LogicMsg_pb::ConsoleDevFinishResp> developFailed{"app.module.develop.DevelopFailed"};
inline constexpr Door<Back, int> developGoLock{"app.module.develop.DevelopGoLock"};               // who opens again, if anybody, and the template
inline constexpr Door<LogicMsg_pb::ConsoleInfo, int> ownConsole{"app.module.develop.SeeMyGine"};  // 1 or 2: as the list that it stands in
inline constexpr Door<int64_t, int, int> authConfirm{"app.module.develop.AuthConfirm"};           // a console, the price of a licence, how many
inline constexpr Door<LogicMsg_pb::ConsoleInfo, int> marketBuy{"app.module.develop.MarketBuy"};
}  // namespace doors
