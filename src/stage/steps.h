// Slow work in small steps, which the stage does in what is left of each frame.
#pragma once

#include <functional>

namespace stage {

// `step` is called until it gives back false: once in a frame, and again while there is time, but never before the pictures that
// the last one has opened are read. One piece of work after the other.
void bySteps(std::function<bool()> step);

}  // namespace stage
