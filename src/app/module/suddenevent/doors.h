// The ways to those who have sneaked out of their studio.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<int> feedGame{"app.module.suddenevent.FeedGame"};  // the studio
inline constexpr Door<> buyCary{"app.module.suddenevent.BuyCary"};
// Nothing in the game leads here:
inline constexpr Door<> surprise{"app.module.suddenevent.SuddenEvent"};
}  // namespace doors
