// Frame animations on nodes.
#include "app/helper/animation.h"
#include "app/helper/component.h"

using namespace stage;

namespace helper::component {

// The end action is moved on into createByName, so it is spent once this returns.
Ref<Sprite> addAnimation(Node& node, std::string_view name, std::optional<Action> end, Point offset, int z) {
  auto made = animation::createByName(name, std::move(end));
  made->setPosition(node.centre() + offset);
  node.add(made, z);
  return made;
}

Ref<Sprite> createItemSelect() { return animation::createByName("item_select"); }

Ref<Sprite> addCommonArrow(Node& node, float rotation) {
  auto arrow = animation::createByName("common_arrow");
  arrow->setName(node.name());
  arrow->setAnchor(node.anchor());
  arrow->setPosition(node.position());
  arrow->setRotation(rotation);
  // The arrow takes the node's place under the same name, so a search by that name now finds the
  // arrow. Everything needed is read before remove(), after which the node may be gone. Without a
  // parent nothing is swapped: the arrow is returned unattached and the caller must add it.
  if (Node* parent = node.parent()) {
    parent->add(arrow, node.z());
    node.remove();
  }
  return arrow;
}

}  // namespace helper::component
