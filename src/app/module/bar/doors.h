// The ways to the bar, where the staff are off duty and the boss brings presents.
#pragma once

#include "app/component/staff_picker.h"
#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> bar{"app.module.bar.Bar"};
inline constexpr Door<Staff, int> grace{"app.module.bar.GraceLayer"};  // with one of them, counted from 0
inline constexpr Door<> graceAchieve{"app.module.bar.GraceAchieveLayer"};
inline constexpr Door<> barShop{"app.module.bar.BarShop"};
}  // namespace doors
