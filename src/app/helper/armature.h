// Figures by the names that tables and screens give them: "coder", "mao", "exit2", and the curtain "qiehuan".
#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "stage/figure.h"

namespace helper::armature {

using Listener = std::function<void(stage::Figure&, stage::Figure::Event)>;

// It stands there and plays its first movement. Without a speed it takes the game's own, which is slow.
stage::Ref<stage::Figure> createByName(std::string_view name, Listener listener = {}, std::optional<double> speed = {});
// Inside a node that a layout keeps free for it, or instead of that node: as high as it, on its lower edge.
stage::Ref<stage::Figure> createHalf(std::string_view name, stage::Node& place, std::optional<double> speed = {}, bool instead = false);
std::string figureOf(std::string_view name);
void removeAllNowArmature();  // those that play go on

}  // namespace helper::armature
