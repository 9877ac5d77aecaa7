// Where a mission is worked at: the column "position" of the tables of missions and of the story.
#pragma once

#include <functional>

// Goes there, or says why not. `close` ends the window that asked, before or after, as the place needs it. The studio has to make games of
// that type; 0: any will do.
void goToMission(int position, int game_type, const std::function<void()>& close);
