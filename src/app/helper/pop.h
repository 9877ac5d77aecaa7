// Short feedback that every screen gives, and the small windows it asks with.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "app/system/popup_layer.h"
#include "app/system/upward.h"

namespace helper::pop {

// ---- Toasts: in the middle of the screen for 3 s, then up and away; older ones make room ----
void message(std::string_view rich, std::string_view background = "#ui/toast");
struct Gain {
  int64_t item_id, num;
  std::string name = {};  // in place of the item's own
};
void message(const Gain& gain);  // "You got [picture] Cola x3"
void clear();                    // takes away all that stands above the scenes

// ---- Waiting: no touches, and a spinner, as long as any owner holds it. It goes with its scene ----
struct Waiting {
  stage::Node* parent = nullptr;  // what it covers; else the running scene
  bool force = false;             // a release by one owner is one by all
  bool no_dim = false;            // keeps touches away and shows nothing
};
void waiting(bool take = true, std::string_view owner = "global", const Waiting& how = {});

// ---- Questions ----
PopupLayer& alert(const upward::Box& box);  // one at a time; a tap beside it closes it and answers nothing
PopupLayer& exit(const upward::Box& box);   // the same, asked by somebody from the company

}  // namespace helper::pop
