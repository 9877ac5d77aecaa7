#pragma once

#include "stage/node.h"

// Whatever one tap ticks and the next one unticks asks this first: the second of two quick taps is none.
bool tappedTwice(stage::Node& widget);

// What a payment brings, or a fight, goes at a tap anywhere, and below it lies the button that has led to it. So this tap counts like one on
// a button: for half a second no other does, and nobody pays twice.
void tappedAway();

// The same when an answer has given a button another price, or another meaning: whoever taps again can't have seen it yet.
inline void buttonChanged() { tappedAway(); }
