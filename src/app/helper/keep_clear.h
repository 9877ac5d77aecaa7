#pragma once

#include "stage/node.h"

namespace helper::pop {
void keepClear(stage::Node& words);  // toasts stay off it: it is read, or comes next
}
