// The ways to the rankings.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/rank.pb.h"

namespace doors {
inline constexpr Door<> rankings{"app.module.rank.AllRankLayer"};
inline constexpr Door<> market{"app.module.rank.MarketRankLayer"};
inline constexpr Door<LogicMsg_pb::RankCompanyNotify> marketResult{"app.module.rank.MarkOverLayer"};
inline constexpr Door<LogicMsg_pb::RankChangNotify> leagueResult{"app.module.rank.RankLayer"};
}  // namespace doors
