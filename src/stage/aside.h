// Slow work that must not hold up a frame: unpacking, checking large files. It runs beside the loop and touches nothing of the stage.
#pragma once

#include <functional>

namespace stage {

void aside(std::function<void()> work, std::function<void()> done);  // `done` comes in a step after it
bool working();                                                      // waits a moment for it to end

}  // namespace stage
