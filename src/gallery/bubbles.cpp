// Tooltips: hold a thing, wherever it stands.
#include "app/helper/pop.h"
#include "app/system/node_ext.h"
#include "gallery/gallery.h"

using namespace stage;
using gallery::say;

// Shows bubbles in two ways: tied to each child named "thing", or opened by a tap through
// showBubble.
PAGE("bubbles", [](Node& page) {
  const auto layout = gallery::lay(page, "bubbles");
  for (const auto& thing : layout->children())
    if (thing->name() == "thing") bubble(*thing, {.bubble = {.text = say("<j>功能饮料<|><w>给一位员工恢复三十点体力，也恢复话痨。")}, .effect = true});
  gallery::onTap(*layout->child("btn_modal"), [] {
    helper::pop::showBubble({}, {.text = say("<j>评委怎么想<|><w>分数来自玩法、画面、音乐，还有当天的午饭。"), .size = {380, 0}, .modal = true});
  });
  // The point is worked out once, while the page is built, from {80, 50} in the button's own
  // space.
  gallery::onTap(*layout->child("btn_tap"), [where = layout->child("btn_tap")->toWorld({80, 50})] {
    helper::pop::showBubble(where, {.text = say("点一下别处，它就关上。")}, {.click_mask = true});
  });
});
