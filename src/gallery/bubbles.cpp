// Tooltips: hold a thing, wherever it stands.
#include "app/helper/pop.h"
#include "app/system/node_ext.h"
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;

PAGE("bubbles", [](Node& page) {
  const auto layout = loadLayout("gallery/bubbles", page);
  for (const auto& thing : layout->children())
    if (thing->name() == "thing")
      bubble(*thing, {.bubble = {.text = "<j>功能饮料 Energy drink<|><w>给一位员工恢复三十点体力。 Gives one employee 30 energy."}, .effect = true});
  gallery::onTap(*layout->child("btn_modal"), [] {
    helper::pop::showBubble({}, {.text = "<j>评分规则 How critics think<|><w>分数来自玩法、画面、音乐和稳定。<|>Fun, looks, sound and few bugs make the score.",
                                 .size = {380, 0},
                                 .modal = true});
  });
  gallery::onTap(*layout->child("btn_tap"), [where = layout->child("btn_tap")->toWorld({80, 50})] {
    helper::pop::showBubble(where, {.text = "点一下别处就关上。 Tap anywhere to close it."}, {.click_mask = true});
  });
});
