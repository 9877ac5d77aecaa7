// The ways to the investors' contest.
#pragma once

#include <optional>

#include "app/system/popup_layer.h"
#include "proto/investors.pb.h"

namespace doors {
inline constexpr Door<> investorRecord{"app.module.investors.InvestorRecord"};
inline constexpr Door<> investorTop{"app.module.investors.InvestorTop"};
inline constexpr Door<int64_t> investorSee{"app.module.investors.InvestorSee"};  // an account
inline constexpr Door<LogicMsg_pb::CommCountNotifyInfo> investorReward{"app.module.investors.InvestorRewardLayer"};
// A fight that is decided, and the player's place before it; a replay has none.
inline constexpr Door<LogicMsg_pb::ArenaChallengeResult, std::optional<int>> investorFight{"app.module.investors.InvestorFightLayer"};
}  // namespace doors
