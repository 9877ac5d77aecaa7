/*
 * Lays out the scene, its popups and the overlay again when the view has a new shape. watchTurns()
 * notes the present size and has layOutAnew() called at each turn, which compares nodes with the
 * size before. Requests to turn, from the device or from turnPhone(), meet in
 * AndroidScreenCallBack(), which sets the new frame a little later.
 */
#include "app/sdk/turn.h"

#include "app/app.h"
#include "app/config/config.h"
#include "app/sdk/platform.h"
#include "app/system/log.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

void revise(Node& node) {
  auto* laid = dynamic_cast<Orientable*>(&node);
  if (!laid) return;
  guarded("layout", [&] { view().lying() ? laid->landScapeLayoutRevise() : laid->portraitLayoutRevise(); });
}

// A layout as large as the view stays so; a window keeps its size. Both stand in the middle.
void centre(Node& root, Size before) {
  // From 1280 x 720 to 720 x 1280, a root of 1280 x 720 takes the new size, and a window of 600 x
  // 400 isn't resized here.
  if (root.size() == before) root.setSize(view().size);
  turnLayout(root);
  root.setPosition(view().centre());
}

Size last;  // of the view

void layOutAnew() {
  // The old size is the measure for everything below; it is swapped out here so that the next turn
  // starts from this one.
  const Size before = std::exchange(last, view().size);
  finishActions(ARRIVE_ACTION_TAG);
  printft("the view is {:.0f} x {:.0f} now", view().size.w, view().size.h);
  if (Scene* scene = running()) {
    if (auto* game = dynamic_cast<GameScene*>(scene); game && game->main_node) centre(*game->main_node, before);
    revise(*scene);
    // A copy, so that a layout method may add or remove children without upsetting the loop.
    const auto children = scene->children();
    for (const auto& child : children) {
      if (auto* popup = dynamic_cast<PopupLayer*>(child.get())) {
        popup->setSize(view().size);
        centre(popup->mask(), before);
        if (popup->main_node) centre(*popup->main_node, before);
        if (const auto picture = popup->find("moment")) turnLayout(*picture);
      }
      revise(*child);
    }
  }
  for (const auto& child : overlay().children()) {
    if (child->size() == before) child->setSize(view().size);
    if (child->name() == "_roll_msg_bg_")
      child->setPosition(view().size.w / 2, view().size.h - 100);
    else if (child->name() == "msg_container")
      for (const auto& toast : child->children()) toast->setPosition(toast->position() + Point{view().size.w - before.w, view().size.h - before.h} * 0.5f);
    else  // in the same part of the view as before
      child->setPosition(child->position().x / before.w * view().size.w, child->position().y / before.h * view().size.h);
  }
}

}  // namespace

void watchTurns() {
  // Must be set before the first turn, which divides by it.
  last = view().size;
  turned.add(layOutAnew);
}

bool turnPhone() {
  if (helper::platform::bridge() && !helper::platform::locked()) helper::AndroidCallbackHelper::AndroidScreenCallBack(view().lying() ? "1" : "2");
  return helper::platform::bridge();
}

static void turn(bool standing) {
  // Sorting the sides makes a repeated request harmless: 1280 x 720 asked to stand gives 720 x
  // 1280, and so does 720 x 1280.
  const int a = int(std::lround(view().size.w * view().scale)), b = int(std::lround(view().size.h * view().scale));
  app.setFrame(standing ? std::min(a, b) : std::max(a, b), standing ? std::max(a, b) : std::min(a, b));
}

// Bound to no scene: one that changes meanwhile is laid out in the new shape, too.
void helper::AndroidCallbackHelper::AndroidScreenCallBack(std::string_view turned) {
  // The comparison is made now and only its result is kept, since the view's text may be gone
  // after 0.1 s. Anything but "1" means lying.
  if (running() && upward::isGuideEndById(app.config.game.FORCE_END_ID)) after(0.1, [standing = turned == "1"] { turn(standing); });
}
