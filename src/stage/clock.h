// For whoever runs the loop.
#pragma once

namespace stage {

void followClock();  // after each step: the machine may have slept, and deviceTime() tells the real time all the same

}  // namespace stage
