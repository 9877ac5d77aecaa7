// The ways to the league: the player's own, one to join, and a new one.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/commerce.pb.h"

enum class Farewell : uint8_t { quit = 1, dissolve, hand_over };  // the last two are the chairman's

namespace doors {
inline constexpr Door<> league{"app.module.commerce.Commerce"};
inline constexpr Door<> joinLeague{"app.module.commerce.CommerceApply"};
inline constexpr Door<> foundLeague{"app.module.commerce.CommerceCreate"};
inline constexpr Door<Farewell> leaveLeague{"app.module.commerce.CommerceExit"};
inline constexpr Door<> dissolveLeague{"app.module.commerce.CommerceAuthCode"};
inline constexpr Door<> impeach{"app.module.commerce.CommerceTanLayer"};
inline constexpr Door<LogicMsg_pb::LeagueImpeachResult, LogicMsg_pb::LeagueMember> impeachmentResult{"app.module.commerce.CommerceTanheSuccess"};
inline constexpr Door<> chooseChairman{"app.module.commerce.CommerceSetChairman"};
// Nothing in the game leads here:
inline constexpr Door<> impeachmentFailed{"app.module.commerce.CommerceTanheFail"};
}  // namespace doors
