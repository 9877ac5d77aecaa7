// The ways to the altar.
#pragma once

#include <cstdint>
#include <functional>

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> altar{"app.module.altar.Altar"};
inline constexpr Door<int64_t, std::function<void()>> altarConfirm{"app.module.altar.AltarConfirm"};  // what it costs, and what to do then
}  // namespace doors
