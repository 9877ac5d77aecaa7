// Whoever stands at a booth, from the waist up.
#pragma once

#include <cstdint>

#include "stage/node.h"

void showSeller(stage::Node& place, int64_t employee);  // in place of the one before
