// Frame animations by name, as the table "animation" describes them.
//
//   node.add(helper::animation::createByName("reward_tx", removeSelf()));
#pragma once

#include <optional>
#include <string_view>

#include "stage/kinds.h"

namespace helper::animation {

// `end` follows the last round. With a delay it rests so long after each round, out of sight or, with `show`, on its last picture.
stage::Ref<stage::Sprite> createByName(std::string_view name, std::optional<stage::Action> end = {}, float delay = 0, bool show = false);

}  // namespace helper::animation
