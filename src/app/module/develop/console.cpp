/*
 * Turns the numbers of a console into sprites and markup for the workshop's windows. showConsole
 * puts a picture together from three parts chosen by type and quality, while showEffects and
 * bonusOf write what the console changes. They are free functions that keep nothing between calls,
 * so they can be used in any order.
 */
#include "app/module/develop/console.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/time.h"

using namespace stage;
using LogicMsg_pb::Attributes, LogicMsg_pb::ConsoleDevInfo, LogicMsg_pb::ConsoleInfo;

std::string signedNumber(int64_t value) { return fmt::format("{:+}", value); }

void showConsole(Node& picture, int type, int quality) {
  struct Look {
    const char* shape;
    int colour, pad;
  };
  constexpr std::array looks{Look{"11_", 4, 1}, Look{"23_", 1, 1}, Look{"33_", 1, 0}};  // as their icons in lists
  // A type outside 1 to 3 takes the nearest look, so 0 is drawn as 1 and 7 as 3.
  const auto& look = looks.at(size_t(std::clamp(type, 1, 3)) - 1);
  const auto part = [&](const char* name, int which) {
    picture.child<Sprite>(name)->setPicture("#consoles/" + std::string(name) + "_" + look.shape + std::to_string(which));
  };
  part("body", look.colour);
  // Ten points of quality make one step of trim, up to 4: 27 gives 2, and 95 gives 4.
  part("trim", std::clamp(quality / 10, 0, 4));
  part("pad", look.pad);
}

template <class Design>
void showEffects(Node& lines, const Design& design) {
  const std::array effects{LANG("DEVELOPING_DES6", {{"num", 4 * int64_t(design.energy_cost())}}),
                           LANG("DEVELOPING_DES7") + signedNumber(design.dev_cost_add()) + "%",
                           LANG("DEVELOPING_DES9") + helper::time::intToCountDown(design.dev_time(), {.words = true, .color = "bb"}),
                           LANG("DEVELOPING_DES8") + signedNumber(design.sale_add()) + "%"};
  for (size_t i = 0; i < effects.size(); ++i) setRich(*lines.child<Label>("txt_" + std::to_string(i + 1)), effects[i]);
}
// The template's body is in this file, so another type of design needs its own line here to link.
template void showEffects(Node&, const ConsoleDevInfo&);
template void showEffects(Node&, const ConsoleInfo&);

std::string bonusOf(const Attributes& attributes, size_t most) {
  std::string text;
  size_t shown = 0;
  const auto all = abilities(attributes);
  for (size_t i = 0; i < all.size() && shown < most; ++i) {
    // Skipped sides still count for the icon: values 0, 3, 0, 5 show icons 2 and 4.
    if (all[i] <= 0) continue;
    text += fmt::format("<*77777777{}><bb>+{:g}  ", i + 1, all[i]);
    ++shown;
  }
  return text;
}
