// A page for a map's things and its crowd: what lies on one is drawn together, however they stand in each other's way.
#pragma once

#include <string_view>

#include "stage/canvas.h"

namespace stage {

// So large, and smooth when it is drawn small. What openTogether() reads from now on lies there as long as there is room, and so do
// the strips of a sheet.
void beginPage(int w, int h);
Frame openStripsOnPage(std::string_view name, int w, int h);

}  // namespace stage
