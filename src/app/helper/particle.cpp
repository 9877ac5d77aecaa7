/*
 * Makes particle effects from their names, and sends one of them round an icon's border for as
 * long as it lasts.
 */
#include "app/helper/particle.h"

#include <algorithm>

using namespace stage;

namespace helper::particle {

Ref<Particles> create(std::string_view name, bool auto_remove, bool leave_behind) {
  auto made = make<Particles>(name);
  made->removeWhenDone(auto_remove);
  made->leaveBehind(leave_behind);
  return made;
}

// The node needs its final size before the call, as the corners are computed once.
void itemLight(Node& node, int quality, bool strong) {
  constexpr float inset = 4, leg = 0.5f;
  const auto light = create("item_quality_light_" + std::string(strong ? "strong_" : "") + std::to_string(std::clamp(quality, 0, 4)), true, true);
  const float left = inset, low = inset, right = node.size().w - inset, high = node.size().h - inset;
  light->setPosition(0, 0);
  // The first leg leads from the node's origin to the lower right corner. The loop starts and ends
  // there, so rounds join without a jump; each takes four legs, 2 seconds.
  light->run(moveTo({right, low}, leg)
                 .then(moveTo({right, high}, leg).then(moveTo({left, high}, leg)).then(moveTo({left, low}, leg)).then(moveTo({right, low}, leg)).forever()));
  node.add(light);
}

}  // namespace helper::particle
