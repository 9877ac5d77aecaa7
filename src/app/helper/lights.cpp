/*
 * Each light is a named animation that is set at the node's centre, shifted by an offset, and
 * added to that node, so it moves with the icon, button or badge it decorates.
 */
#include "app/helper/lights.h"

#include "app/helper/animation.h"

using namespace stage;

namespace helper::logic {

static void shine(Node& node, std::string_view name, float rest, Point offset = {}, float scale = 1) {
  const auto light = animation::createByName(name, {}, rest);
  light->setPosition(node.centre() + offset);
  light->setScale(scale);
  node.add(light, 1);
}

void addCoinLight(Node& icon, float rest) { shine(icon, "coin_light", rest, {-4, 18}); }
void addAddLight(Node& button, float rest) { shine(button, "light_add", rest); }
void addLevelLight(Node& badge, float rest) { shine(badge, "light_green", rest, {}, 0.68f); }

}  // namespace helper::logic
