// The ways to what the company gives away every day.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> signIn{"app.module.welfare.Sign"};
inline constexpr Door<> meals{"app.module.welfare.SuperMeal"};
// Nothing in the game leads here:
inline constexpr Door<bool> bowl{"app.module.welfare.Treasure"};  // true: nothing opens as it closes
inline constexpr Door<> monthlyCard{"app.module.welfare.Card"};
}  // namespace doors
