#include "app/global/activity.h"

#include <algorithm>

#include "app/comm/wealth.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/net/commands/promotion.h"

// The one that sells wealth: its total counts the tiers bought, and the player must have the points for the next one.
bool ActivityManager::CanActivity(const LogicMsg_pb::Promotion& promotion) {
  if (promotion.k() != "WEALTH") return false;
  const auto next = Comm_WealthPoint(promotion.total_score() + 1);
  return next && global->player.point() >= next->price;
}

bool ActivityManager::RedCheck() const {
  return std::ranges::any_of(promotion_infor, [](const auto& promotion) { return CanActivity(*promotion); });
}

AT_LOGIN(GAME_PARAM_LIST) { global->activity.setData(answer); }
