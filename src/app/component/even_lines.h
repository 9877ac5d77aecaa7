// Markup on a label that is no wider than its longest line: a bubble around it fits tightly.
#pragma once

#include <string_view>

#include "stage/kinds.h"

void setEven(stage::Label& label, std::string_view text, float most);  // `most`: the length of a line
void setEven(stage::Label& label, std::string_view text);              // as long as it is wide, also after a turn
