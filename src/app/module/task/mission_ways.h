// Where a mission is worked at: the column "position" of the tables of missions and of the story.
#pragma once

#include <functional>

// Goes there, or says why not. `close` ends the window that asked, before or after, as the place needs it.
void goToMission(int position, const std::function<void()>& close);
