// How many of something: one more or less for a tap, on and on while it is held. `"is": "amount"` in a layout;
// in "amount_typed" also as many as there may be, or typed.
//
//   chooseAmount(*window->child("amount"), {.most = held, .changed = [this](int64_t count) { showPrice(count_ = count); }});
#pragma once

#include <cstdint>
#include <functional>

#include "stage/node.h"

struct AmountChoice {
  int64_t least = 1, most = 1, first = 1;            // with `most` below `least` there is nothing to choose: it shows `most`
  int64_t step = 1;                                  // what a tap on more or less adds
  bool nearest = false;                              // a typed amount out of bounds becomes the nearest one; else the last one stays
  std::function<void(int64_t amount)> changed = {};  // hears the first amount, too, at once
};
void chooseAmount(stage::Node& chooser, AmountChoice choice);  // again, when there is another choice
