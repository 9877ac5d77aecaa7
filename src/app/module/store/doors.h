// The ways from the bag to what lies in it.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<int> luckyCoin{"app.module.store.LuckyCoin"};  // an item
inline constexpr Door<> horn{"app.module.store.BroadCastLayer"};     // says something to everybody
}  // namespace doors
