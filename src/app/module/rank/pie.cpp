/*
 * Turns shares in ten-thousandths into whole degrees that fill the circle, cuts a slice into
 * convex pieces, and makes a piece a fan of points around the centre.
 */
#include "app/module/rank/pie.h"

#include <algorithm>
#include <numeric>

#include "app/helper/math.h"

using namespace stage;

namespace pie {

std::vector<int> angles(const std::vector<int>& parts) {
  std::vector<int> all;
  for (const int part : parts) all.push_back(part > 0 ? std::clamp(int(helper::math::getUpOrDown(360. * part / 10'000)), 1, 360) : 0);
  // The first share is overwritten, so the sum is 360 however the others were rounded: 5000, 2500,
  // 2500 give 180, 90, 90.
  if (!all.empty()) all[0] = 360 - std::accumulate(all.begin() + 1, all.end(), 0);
  return all;
}

// The second half begins a degree early, so that no seam shows.
std::vector<Piece> pieces(int from, int degrees) {
  if (degrees < 1) return {};
  if (degrees < 180) return {{from, degrees}};
  if (degrees < 350) return {{from, degrees / 2}, {from + degrees / 2 - 1, degrees - degrees / 2 + 1}};
  // Halves would come near or past 180 here, so the slice is cut in three: 360 gives 120 each.
  const int first = degrees / 3, second = (degrees - first) / 2;
  return {{from, first}, {from + first, second}, {from + first + second, degrees - first - second}};
}

Ref<Shape> draw(const Piece& piece, float radius, Color fill) {
  std::vector<Point> corners{{0, 0}};
  constexpr int top = 270;
  // Both ends count, so 90 degrees give 91 points on the rim.
  for (int degree = 0; degree <= piece.degrees; ++degree) corners.push_back(helper::math::calcPosition(top + piece.from + degree, radius));
  auto shape = make<Shape>();
  shape->addPolygon(std::move(corners), fill);
  return shape;
}

}  // namespace pie
