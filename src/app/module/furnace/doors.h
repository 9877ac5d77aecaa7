// The way to the furnace, which the district's recycling station opens.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> furnace{"app.module.furnace.GameDestory"};
}
