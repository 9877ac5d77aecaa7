#include "stage/rims.h"

namespace stage {

namespace {
constexpr Color grey_rim{0x5b, 0x60, 0x77};
constexpr float usual = 2.5f;
struct LookBefore {
  Color color;
  Outline outline;
};
}  // namespace

void greyRims(Button& button, bool on) {
  for (const auto& child : button.children()) {
    auto* label = dynamic_cast<Label*>(child.get());
    const bool title = label == &button.label();
    if (!label || (!title && label->outline().width <= 0)) continue;
    const Outline now = label->outline(), grey{grey_rim, now.width > 0 ? now.width : usual};
    if (on && !(now == grey)) {
      label->data<LookBefore>() = {label->textColor(), now};
      label->setOutline(grey);
      if (title) label->setTextColor({});
    } else if (!on && now == grey && label->hasData<LookBefore>()) {  // else it has been given another one since
      const LookBefore before = label->data<LookBefore>();
      label->setOutline(before.outline);
      if (title) label->setTextColor(before.color);
    }
  }
}

}  // namespace stage
