// The ways to what the company gives away every day.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> welfare{"app.module.welfare.Welfare"};
inline constexpr Door<> signIn{"app.module.welfare.Sign"};
inline constexpr Door<> meals{"app.module.welfare.SuperMeal"};
}  // namespace doors
