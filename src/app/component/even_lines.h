// Markup on a label whose lines come out about equally long, so that no word is left alone on the last one.
#pragma once

#include <string_view>

#include "stage/kinds.h"

void setEven(stage::Label& label, std::string_view text, float most);                                      // `most`: the length of a line
inline void setEven(stage::Label& label, std::string_view text) { setEven(label, text, label.size().w); }  // as long as it is wide
