// How much goes on: a test sees by it what never ends.
#pragma once

#include <cstddef>

namespace stage {

size_t runningActions();  // of all nodes, timers included, after the last step

}
