// The letters that texts have been drawn with so far.
#pragma once

#include <functional>

#include "stage/canvas.h"

namespace stage {

void dropLetters(const std::function<bool(const Frame&)>& lost = {});  // these; without a question all, as a window closes or the fonts change

}  // namespace stage
