// New companies that the tutorial leads, from an empty plot to the second employee. All others begin behind it, with a studio and
// two people: whoever plays a feature needs no quarter of an hour before.
#pragma once

#include "server/player.h"

// Those whose name begins with "new", or all if the server was told so; until the last guide is over.
bool learning(Player& me);
