// The ways to how a company begins.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> comic{"app.module.main.FristCg"};
inline constexpr Door<> nameCompany{"app.module.main.NameLayer"};  // the tutorial's table leads there
}  // namespace doors
