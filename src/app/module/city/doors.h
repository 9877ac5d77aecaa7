// The windows of the company's map.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<int, int> getLuckyCoin{"app.module.main.GetLuckyCoin"};  // what the fountain says, and an item
}  // namespace doors
