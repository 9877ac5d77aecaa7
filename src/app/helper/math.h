// Distances, directions and curves. Angles are in degrees.
#pragma once

#include <vector>

#include "stage/geometry.h"

namespace helper::math {

struct Distance {
  double far, dx, dy;  // dx and dy without their signs
};
Distance calcDisPoints(stage::Point p, stage::Point q);

// A quarter of an ellipse from p towards q, each step longer than the one before; for things that fly. Equal points: just q.
struct Path {
  std::vector<stage::Point> points;
  double chord;
};
Path calcEllipsePath(stage::Point p, stage::Point q);

stage::Point calcPosition(double angle, double radius);  // on a circle, clockwise on the screen from the right-hand side
double getAngle(stage::Point from, stage::Point to);     // 0 to under 360, counter-clockwise; equal points: 0

// A bar that is half full at the first threshold, three quarters at the second and full at the third.
double getPercent(double t1, double t2, double t3, double value);
int64_t getUpOrDown(double number);  // to the nearest whole one, halves go up

}  // namespace helper::math
