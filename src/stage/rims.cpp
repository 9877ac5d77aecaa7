/*
 * Turns the outlines of a button's direct child labels grey and back, keeping the former outline
 * as data on each label.
 */
#include "stage/rims.h"

namespace stage {

namespace {
constexpr Color grey_rim{0x5b, 0x60, 0x77};
struct RimBefore {
  Outline outline;
};
}  // namespace

void greyRims(Button& button, bool on) {
  for (const auto& child : button.children()) {
    auto* label = dynamic_cast<Label*>(child.get());
    if (!label || label->outline().width <= 0) continue;
    const Outline now = label->outline(), grey{grey_rim, now.width};
    // A label already grey is passed over, lest grey be stored as its former outline.
    if (on && !(now == grey)) {
      label->data<RimBefore>().outline = now;
      label->setOutline(grey);
    } else if (!on && now == grey && label->hasData<RimBefore>()) {  // else it has been given another one since
      label->setOutline(label->data<RimBefore>().outline);
    }
  }
}

}  // namespace stage
