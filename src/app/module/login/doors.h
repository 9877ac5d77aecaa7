// The ways to the choice of a founder, and to what he is called. Nothing in the game leads here: the login does both by itself.
#pragma once

#include <string>

#include "app/system/popup_layer.h"

namespace doors {
// His account, and the zone.
inline constexpr Door<std::string, int> chooseFounder{"app.module.login.RoleSelect"};
inline constexpr Door<std::string, int> founderTitle{"app.module.login.IntitleLayer"};
}  // namespace doors
