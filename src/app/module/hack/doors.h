// The ways to hacking and its defence.
#pragma once

#include <cstdint>

#include "app/component/staff_picker.h"

struct HackPlan {
  int64_t account_id = 0;  // the company to attack
  int attack_type = 0;     // 1 to 3, once one is chosen; 0: none
  Staff staff_list = {};   // the first of them does it
  bool is_revenge = false;
};
struct GuardPlan {
  int attack_type = 0;
  Staff staff_list = {};
};

namespace doors {
inline constexpr Door<HackPlan> hacker{"app.module.hack.Hacker"};
inline constexpr Door<GuardPlan> defend{"app.module.hack.DefendLayer"};
inline constexpr Door<Back> noHacker{"app.module.hack.AddHacker"};  // where they are to be had; and who opens again
}  // namespace doors
