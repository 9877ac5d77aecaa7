// Constants that never change, not even for one run.
#pragma once

namespace const_ {

inline constexpr const char* FONT_NAME = "font/han.ttf";
enum BagTabType { GAME = 1, ENGINE = 2, COST = 3 };  // the `tab_type` of an item's row

}  // namespace const_

// Events that a widget tells those who listen on it.
namespace event {

inline constexpr const char *TAB_CREATE = "TAB_CREATE",  // before a tab is shown for the first time: fill it
    *TAB_CHANGED = "TAB_CHANGED",                        // at every choice
        *ZONE_SELECT = "ZONE_SELECT";                    // with the zone that was tapped

}  // namespace event
