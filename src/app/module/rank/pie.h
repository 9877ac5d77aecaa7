// A market as a pie: how large each slice is, and the pieces that it is drawn with.
#pragma once

#include <vector>

#include "stage/shape.h"

namespace pie {

// In whole degrees, clockwise from the top. Parts are ten-thousandths; who has any gets a degree at least, and the first all the rest.
std::vector<int> angles(const std::vector<int>& parts);

struct Piece {
  int from, degrees;
};
std::vector<Piece> pieces(int from, int degrees);  // each is convex
stage::Ref<stage::Shape> draw(const Piece& piece, float radius, stage::Color fill);

}  // namespace pie
