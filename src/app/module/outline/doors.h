// The ways to the travel club, and to the window that shows what somebody has brought home.
#pragma once

#include "app/component/staff_picker.h"
#include "app/system/popup_layer.h"
#include "proto/config.pb.h"

namespace doors {
inline constexpr Door<> outline{"app.module.outline.OutLine"};
inline constexpr Door<int, Staff> outlineDetail{"app.module.outline.OutLineDetail"};  // where to, and who goes
}  // namespace doors
