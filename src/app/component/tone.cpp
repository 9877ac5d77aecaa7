/*
 * Gives a button the pictures of its tone and colours the outlines of its labels to match, keeping
 * their width.
 */
#include "app/component/tone.h"

#include <string>

using namespace stage;

namespace {

Color rimOf(std::string_view tone) {
  if (tone == "go") return {0x1c, 0x70, 0x31};
  if (tone == "price") return {0x8f, 0x4a, 0x08};
  if (tone == "calm") return {0x1d, 0x58, 0xa4};
  if (tone == "warn") return {0x96, 0x27, 0x20};
  // A tone without a colour of its own, "off" for one, gets this rim.
  return {0x5b, 0x60, 0x77};
}

}  // namespace

void setTone(Button& button, std::string_view tone) {
  button.setPicture("#ui/button_" + std::string(tone), "#ui/pressed_" + std::string(tone), "#ui/button_off");
  for (const auto& child : button.children())  // its title is one of them
    if (auto* label = dynamic_cast<Label*>(child.get())) label->setOutline({rimOf(tone), label->outline().width});
}
