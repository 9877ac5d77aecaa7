// The way to what a new founder is called. The login names him by itself, so only the gallery leads there.
#pragma once

#include <string>

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<std::string, int> founderTitle{"app.module.login.IntitleLayer"};  // his account, and the zone
}  // namespace doors
