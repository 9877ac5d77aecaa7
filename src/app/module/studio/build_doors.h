// The ways to building a studio, raising it, and doing it up in another style. Each is told the studio's number.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<int> studioBuildNew{"app.module.studio.StudioBuildNew"};          // on this plot
inline constexpr Door<int> studioBuildSure{"app.module.studio.StudioBuildSure"};        // the builders are there
inline constexpr Door<int> studioBuildLevel{"app.module.studio.StudioBuildLevel"};      // the next level
inline constexpr Door<Back, int> studioBuildType{"app.module.studio.StudioBuildType"};  // styles; who opens again comes first
// Nothing in the game leads here:
inline constexpr Door<int> studioBuild{"app.module.studio.StudioBuild"};  // as studioBuildNew, in a style of one's choice
}  // namespace doors
