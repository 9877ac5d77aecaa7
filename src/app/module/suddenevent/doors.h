// The ways to those who have sneaked out of their studio.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> feedGame{"app.module.suddenevent.FeedGame"};  // for the studio that was chosen
inline constexpr Door<> buyCary{"app.module.suddenevent.BuyCary"};
}  // namespace doors
