/*
 * Builds the arrival and departure of a window as chained actions on its node.
 */
#include "app/system/panel.h"

#include "app/system/node_ext.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::action {

float panelComeIn(Node& node) {
  const float way = view().size.w / 2 + node.size().w;
  const Point full = node.scale();
  node.setPosition(node.position() - Point{way, 0});
  node.setScale(full * 0.8f);
  node.run(moveBy({way, 0}, 0.3f).ease(easeOut(2)).then(scaleTo(full, 0.2f).ease(backOut)).tagged(ARRIVE_ACTION_TAG));
  return 0.3f;
}
float panelComeOut(Node& node) {
  // An arrival still running would go on moving and scaling the node against the departure.
  node.stop(ARRIVE_ACTION_TAG);
  node.run(scaleTo(node.scale() * 0.8f, 0.2f).then(moveBy({-view().size.w / 2 - node.size().w, 0}, 0.3f).ease(easeIn(2))));
  // 0.2 s of shrinking, then 0.3 s of sliding.
  return 0.5f;
}

}  // namespace helper::action
