// The treasure boxes in a small panel; above it stands what may be in one of them.
#include "app/app.h"
#include "app/component/low_panel.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/module/box/doors.h"

using namespace stage;

namespace {

// Has to match the distance between the boxes in the panel, since the hint finds its box by it.
constexpr float apart = 150;

class BoxPanel final : public LowPanel {
 public:
  BoxPanel() : LowPanel("box/BoxPanel") {
    constexpr float from_right = 700;
    for (int kind = 1; kind <= 4; ++kind) {
      const auto box = main_node->child("box_" + std::to_string(kind));
      box->onTouch(app.commClickHandler([kind] { doors::boxHint(kind); }));
      // Each box starts 700 to the right of its place and moves back by the same amount, so it
      // ends where the layout has it. Each kind sets out 0.04 seconds after the one before.
      box->setPosition(box->position() + Point{from_right, 0});
      box->run(wait(0.04f * float(kind)).then(moveBy({-from_right, 0}, 0.1f)));
    }
  }
};

class BoxHint final : public LowPanel {
 public:
  explicit BoxHint(int box) : LowPanel("box/BoxHint", second) {
    const int kind = std::clamp(box, 1, 4);
    setRich(*main_node->child<Label>("name"), LANG("BOX_TYPE_", kind, {{"tag", "bb"}}));
    setRich(*main_node->child<Label>("gift"), LANG("BOX_GIFT_", kind) + "  ·  " + LANG("BOX_GIFT2_", kind));
    // Kinds 1 to 4 lie evenly around the middle, at 2.5, which gives -225, -75, 75 and 225.
    pointDown((float(kind) - 2.5f) * apart);
  }
};

}  // namespace

WINDOW(doors::boxPanel, BoxPanel);
WINDOW(doors::boxHint, BoxHint);
