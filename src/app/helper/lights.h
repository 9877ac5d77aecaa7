// Small lights that keep what matters on the top bar alive.
#pragma once

#include "stage/kinds.h"

namespace helper::logic {

// They shine again after each `rest`, in seconds.
void addCoinLight(stage::Node& icon, float rest = 2.5f);   // glints on a coin or a diamond
void addAddLight(stage::Node& button, float rest = 2.5f);  // rings around a plus
void addLevelLight(stage::Node& badge, float rest = 2.5f);

}  // namespace helper::logic
