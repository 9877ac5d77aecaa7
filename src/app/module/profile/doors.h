// The player's card, and what it leads to. Nothing in the game leads here.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> profile{"app.module.profile.Avator"};
inline constexpr Door<> changeName{"app.module.profile.ChangeNameLayer"};
inline constexpr Door<> bugReport{"app.module.profile.BugLayer"};
}  // namespace doors
