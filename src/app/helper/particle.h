// Small lights that fly; res/particle tells how each of them does.
#pragma once

#include <string_view>

#include "stage/figure.h"

namespace helper::particle {

stage::Ref<stage::Particles> create(std::string_view name, bool auto_remove = true, bool leave_behind = false);
// A light that runs round the border of an item's icon, by its tier, 0 to 4.
void itemLight(stage::Node& node, int quality, bool strong = false);

}  // namespace helper::particle
