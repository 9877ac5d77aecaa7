// Sets the clock that deviceTime() tells: for programs that run the loop, and for tests.
#pragma once

#include <cstdint>

namespace stage {

void followClock();                 // after each step: the machine may have slept, and deviceTime() tells the real time all the same
void setClock(int64_t since_1970);  // deviceTime() goes on from there: a run that is to be played again begins at the same time

}  // namespace stage
