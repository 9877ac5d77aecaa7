// A question with two answers, in the layout "staff/Recover_energy": what it shows there. The window sees to the buttons,
// "btn1" for no and "btn2" for yes.
#pragma once

#include <string_view>

#include "stage/node.h"

struct Question {
  std::string_view who = "secretary_half", title, text, no, yes, tone = "go";  // of the second button
};
void showQuestion(stage::Node& window, const Question& question);
