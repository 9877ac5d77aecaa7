/*
 * Plain geometry without state, in which angles come and go in degrees and are turned into radians
 * only for the trigonometric calls. calcPosition() turns clockwise and getAngle()
 * counter-clockwise, so an angle from one needs its sign changed for the other.
 */
#include "app/helper/math.h"

#include <cmath>
#include <numbers>

namespace helper::math {
namespace {
constexpr double degree = std::numbers::pi / 180;
}

Distance calcDisPoints(stage::Point p, stage::Point q) {
  const double dx = std::abs(double(p.x) - q.x), dy = std::abs(double(p.y) - q.y);
  return {std::hypot(dx, dy), dx, dy};
}

Path calcEllipsePath(stage::Point p, stage::Point q) {
  const auto [d, dx, dy] = calcDisPoints(p, q);
  if (d == 0) return {{q}, 0};
  const bool right = p.x >= q.x, above = p.y >= q.y;
  // The centre is the corner of the box around p and q from which the start angle hits p exactly,
  // and a quarter turn ends at q.
  const stage::Point centre = above ? stage::Point{q.x, p.y} : stage::Point{p.x, q.y};
  const double start = above ? (right ? 360 : 180) : 270;
  const double turn = right ? -1 : 1;
  // Step i turns by i / d degrees, so i steps turn by i(i + 1) / 2d. This is the smallest count
  // that reaches 90: for d = 100 it is 134, which ends at 90.45.
  const int count = int(std::ceil(std::sqrt(180 * d + 0.25) - 0.5));
  Path path{{}, d};
  for (int i = 1; i <= count; ++i) {
    const double angle = (start + turn * i * (i + 1) / (2 * d)) * degree;
    path.points.push_back({float(centre.x + dx * std::cos(angle)), float(centre.y + dy * std::sin(angle))});
  }
  return path;
}

stage::Point calcPosition(double angle, double radius) { return {float(radius * std::cos(angle * degree)), float(-radius * std::sin(angle * degree))}; }

double getAngle(stage::Point from, stage::Point to) {
  const double angle = std::atan2(double(to.y) - from.y, double(to.x) - from.x) / degree;
  return angle < 0 ? angle + 360 : angle;
}

double getPercent(double t1, double t2, double t3, double value) {
  // A band without width counts as full, which avoids a division by zero. With thresholds 10, 20
  // and 40, a value of 30 gives 75 + 25 * 0.5 = 87.5.
  const auto part = [](double low, double high, double v) { return high > low ? (v - low) / (high - low) : 1; };
  if (value <= t1) return 50 * part(0, t1, value);
  if (value <= t2) return 50 + 25 * part(t1, t2, value);
  return 75 + 25 * part(t2, t3, value);
}

int64_t getUpOrDown(double number) { return int64_t(std::floor(number + 0.5)); }

}  // namespace helper::math
