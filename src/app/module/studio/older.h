// An older way to a game: any subject, where the work goes, a price and a name. Nothing in the game leads here.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "app/system/popup_layer.h"

// How much of the work goes into ideas, pictures, music and testing: 1 to 100 each.
using Focus = std::array<int, 4>;

struct FocusPlan {
  int studio = 1, subject = 1, type = 1;
  int scope = 1;  // the platform
  Focus focus{50, 50, 50, 50};
};

struct Quote {
  int seconds = 0;
  int64_t cost = 0;
  int currency = 1;  // ITEM_MONEY or ITEM_POINT
};

namespace doors {
inline constexpr Door<int, Back> studioSubject{"app.module.studio.StudioSubject"};  // a studio, and who opens again
// Who leads, what hears of it when the window closes, and its group: above 2, those who are out are shown, too.
inline constexpr Door<std::vector<int64_t>, std::function<void(std::vector<int64_t>)>, int> studioLeads{"app.module.studio.StudioFenpei"};
inline constexpr Door<FocusPlan> stuioWorkDetail{"app.module.studio.StuioWorkDetail"};
inline constexpr Door<FocusPlan, Quote> studioSure{"app.module.studio.StudioSure"};
inline constexpr Door<std::string, std::function<void(std::string)>> stuioWorkGameName{"app.module.studio.StuioWorkGameName"};  // as it is now
}  // namespace doors

Focus shares(const Focus& focus);  // in percent. They sum up to 100, and nothing is left out
// The four as one strip, "studio/focus" of the layouts.
void showFocus(stage::Node& strip, const Focus& focus);
