// The ways that only a button of the hubs leads to: a new one compiles its window and the buttons.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<int> powerCut{"app.module.company.CompanyCutOff"};  // an event, as the player's flag names it
inline constexpr Door<int> questions{"app.module.main.Question"};         // a questionnaire, the same
inline constexpr Door<> openSoon{"app.module.main.OpenSoon"};             // what the next levels bring
inline constexpr Door<> moreButtons{"app.module.main.BtnLayer"};          // of the hub, on a standing screen
inline constexpr Door<Back> calendar{"app.module.calendar.Calendar"};
inline constexpr Door<Back> giftCode{"app.module.main.CDKRewardLayer"};
inline constexpr Door<> invitation{"app.module.emailopen.EmailOpen"};
}  // namespace doors
