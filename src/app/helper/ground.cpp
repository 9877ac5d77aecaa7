/*
 * Builds the background node behind a scene and the touch mask over a window, both centred on the
 * view. Since layout::align needs a parent, each node is added first and placed afterwards. The
 * background keeps touches to itself, while the mask passes them on.
 */
#include "app/helper/ground.h"

#include "app/helper/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::logic {

Ref<Node> addMapSprite(Node& layer, std::string_view picture, bool full) {
  constexpr std::string_view name = "map_sprite_img_full_bg";
  if (const auto before = layer.find(name)) before->remove();
  auto ground = make<Node>(), image = Ref<Node>(make<Sprite>("ui/asset/" + std::string(picture)));
  image->setName("bg");
  ground->setName(name);
  // Comes before addChildCenter, which places the picture by the centre of this node.
  ground->setSize(image->size());
  layout::addChildCenter(*ground, image);
  ground->onTouch([](Node&, const Touch&) {});  // nothing below it is touched
  layer.add(ground, -999);
  layout::align(*ground, "hv", {0, 0});
  // Width and height are scaled separately, so the picture's proportions may change.
  if (full) layout::fullScreen(*ground);
  return ground;
}

// The view is asked at the moment of the call; after a turn, celebrate has to be called again.
std::string festiveGround() { return view().lying() ? "star_up_bg_l.jpg" : "star_up_p.jpg"; }
void celebrate(Sprite& ground) { ground.setPicture("ui/asset/" + festiveGround()); }

void makeMask(Node& window, Touched began, Touched ended) {
  auto mask = make<Node>();
  mask->setName("_mask_special_");
  mask->setSize({1200, 1200});
  mask->setSwallow(false);
  mask->onTouch([began = std::move(began), ended = std::move(ended)](Node&, const Touch& touch) {
    // Either function may be empty, and calling an empty std::function throws. Other phases are
    // dropped.
    if (touch.phase == Touch::began && began) began(touch);
    if (touch.phase == Touch::ended && ended) ended(touch);
  });
  window.add(mask, 100);
  layout::align(*mask, "hv", {0, 0});
}

}  // namespace helper::logic
