#pragma once

#include "stage/node.h"

// Whatever one tap ticks and the next one unticks asks this first: the second of two quick taps is none.
bool tappedTwice(stage::Node& widget);
