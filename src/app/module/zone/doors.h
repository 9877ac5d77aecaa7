// What the district asks before a door opens.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<int> zonePopLayer{
    "app.module.zone.ZonePopLayer"};  // a house by its number: to build it; or the next fair, when all at the talent market have signed
inline constexpr Door<stage::Point> commerceCreateSelect{
    "app.module.zone.CommerceCreateSelect"};  // found a league, or join one; it grows out of that place of the screen
}  // namespace doors
