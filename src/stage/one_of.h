// One of them by chance: oneOf(lines). There has to be one.
#pragma once

#include <iterator>

#include "stage/loop.h"

namespace stage {

template <class List>
decltype(auto) oneOf(const List& all) {
  return *std::next(std::begin(all), random(0, int(std::size(all)) - 1));
}

}  // namespace stage
