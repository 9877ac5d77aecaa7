#pragma once

#include "stage/node.h"

// What goes at a tap anywhere, such as a celebration, has this as a base. Whoever has tapped it away impatiently buys nothing with
// his next tap, wherever that lands: for half a second buttons and the map hear nothing.
struct TappedAway {
  TappedAway() = default;
  TappedAway(const TappedAway&) = delete;
  ~TappedAway();
};

// Whatever one tap ticks and the next one unticks asks this first: the second of two quick taps is none.
bool tappedTwice(stage::Node& widget);
