#pragma once

#include <functional>

#include "stage/node.h"

// Whatever one tap ticks and the next one unticks asks this first: the second of two quick taps is none.
bool tappedTwice(stage::Node& widget);

// Whoever taps a place again within a second means what he saw there. By then another button may lie there, or the same one say something
// else: it doesn't hear him, and nobody pays unasked. Buttons, maps and masks see to that by themselves; whatever else opens or uncovers
// something tells of its taps.
void tapped(const stage::Node& widget);
bool meantElse(const stage::Node& widget, stage::Point tap);
void nothingMeant();                                           // whoever taps now is asked to
void tapAnywhere(stage::Node& all, std::function<void()> fn);  // on a card, or on somebody's words: sees to both
