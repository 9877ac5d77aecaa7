// The buttons of both hubs: a row in hub_buttons.cpp is all that a new one needs, with a place where one more fits (Hub.NoTwoButtonsOverlap
// tells). From there it is drawn and placed, opens its window, stays grey until the company is large enough, and shows its dot.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "app/global/red.h"
#include "app/system/args.h"

struct HubButton {
  // In each place they stand one after another, as in the table.
  enum Place : unsigned {
    drawer = 1 << 0,         // behind the menu's button
    left_lying = 1 << 1,     // down the left edge of a lying view
    left_standing = 1 << 2,  // and of a standing one
    top = 1 << 3,            // along the upper edge of a lying one
    right = 1 << 4,          // who wants something
    next = 1 << 5,           // what the next levels bring
    asks = 1 << 6,           // the questionnaire
    map = 1 << 7,            // in the left corner: to the other map
    menu = 1 << 8,           // in the right one
    above_menu = 1 << 9,
    visit_left = 1 << 10,  // the corners of a friend's district
    visit_right = 1 << 11,
  };
  std::string_view name;
  unsigned where;
  std::string_view picture, caption;      // none: the layout has drawn it
  Back (*window)(const Back& from) = {};  // none: the hub knows what to do
  int feature = 0;                        // that opens it
  std::optional<RedTypes> dot = {};       // and what for
  bool free = true;                       // false: shut while the forced tutorial runs

  bool onHub() const { return where & ~unsigned(drawer); }
  float size() const { return where & (top | next | asks) ? 64 : where & (map | menu) ? 88 : 84; }
  std::string path() const { return (where & drawer ? "panel_more_btn/" : "") + std::string(name); }
};
std::span<const HubButton> hubButtons();
bool closed(const HubButton& button);
bool opens(const HubButton& button);  // or says from when on
