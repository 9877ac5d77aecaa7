// A few textures for all the things and people of a map. The graphics card draws in one go what shares a texture, even where one hides another.
#pragma once

#include <string_view>

#include "stage/canvas.h"

namespace stage {

// One more of this size, smooth when it is drawn small. What openTogether() (large.h) reads from now on goes there while there is room.
void addPage(int w, int h);
Frame openStripsOnPage(std::string_view name, int w, int h);  // a whole sheet, kept in strips as openStrips() describes

}  // namespace stage
