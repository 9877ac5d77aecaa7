// What scenes and windows lay below themselves, and over.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "stage/kinds.h"

namespace helper::logic {

// A picture behind everything on the layer, in the middle of the view, or stretched over all of it. A second one replaces it.
stage::Ref<stage::Node> addMapSprite(stage::Node& layer, std::string_view picture, bool full = false);

std::string festiveGround();            // the picture behind a celebration, in the shape that the view has
void celebrate(stage::Sprite& ground);  // with that picture, all over the view

// Hears every touch on the window and lets it through: what is open for a moment closes by it.
using Touched = std::function<void(const stage::Touch&)>;
void makeMask(stage::Node& window, Touched began, Touched ended = {});

}  // namespace helper::logic
