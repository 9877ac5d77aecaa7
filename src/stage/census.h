// How many actions run: a number that only grows tells a test that something never ends.
#pragma once

#include <cstddef>

namespace stage {

size_t runningActions();  // of all nodes, timers included, after the last step

}
