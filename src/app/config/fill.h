// A text that doesn't stand in res/text, a critic's say, with its values: fill("$type, at last!", {{"type", "Puzzle"}})
#pragma once

#include "app/config/lang.h"

namespace lang {
std::string fill(std::string_view text, Values values);
}
