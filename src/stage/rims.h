// The rims of the letters on a button have its colour. On a grey one they are grey, too.
#pragma once

#include "stage/kinds.h"

namespace stage {
void greyRims(Button& button, bool on);
}
