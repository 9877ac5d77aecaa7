// Points, y up, origin at the lower left; angles in degrees, clockwise.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace stage {

struct Point {
  float x = 0, y = 0;
  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
  friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
  friend Point operator*(Point a, float k) { return {a.x * k, a.y * k}; }
  bool operator==(const Point&) const = default;
};

inline float distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

struct Size {
  float w = 0, h = 0;
  friend Size operator*(Size a, float k) { return {a.w * k, a.h * k}; }
  bool operator==(const Size&) const = default;
};

struct Rect {
  float x = 0, y = 0, w = 0, h = 0;
  float right() const { return x + w; }
  float top() const { return y + h; }
  Point middle() const { return {x + w / 2, y + h / 2}; }
  bool empty() const { return w <= 0 || h <= 0; }
  bool holds(Point p) const { return p.x >= x && p.x <= x + w && p.y >= y && p.y <= y + h; }
  bool meets(const Rect& o) const { return x < o.x + o.w && o.x < x + w && y < o.y + o.h && o.y < y + h; }
  Rect common(const Rect& o) const {
    const float l = std::max(x, o.x), b = std::max(y, o.y);
    return {l, b, std::min(right(), o.right()) - l, std::min(top(), o.top()) - b};
  }
  bool operator==(const Rect&) const = default;
};

struct Color {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  bool operator==(const Color&) const = default;
};

// x' = a x + c y + e, y' = b x + d y + f
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;
  Point operator()(Point p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
  Matrix operator*(const Matrix& m) const {
    return {a * m.a + c * m.b, b * m.a + d * m.b, a * m.c + c * m.d, b * m.c + d * m.d, a * m.e + c * m.f + e, b * m.e + d * m.f + f};
  }
  // A flat matrix has no way back: every point comes from its origin.
  Matrix inverse() const {
    const float det = a * d - b * c;
    if (std::abs(det) < 1e-12f) return {0, 0, 0, 0, 0, 0};
    const float k = 1 / det;
    return {d * k, -b * k, -c * k, a * k, (c * f - d * e) * k, (b * e - a * f) * k};
  }
  Rect bounds(const Rect& r) const {
    const Point p = (*this)({r.x, r.y});
    const float ux = a * r.w, uy = b * r.w, vx = c * r.h, vy = d * r.h;
    const float l = p.x + std::min(0.f, ux) + std::min(0.f, vx), low = p.y + std::min(0.f, uy) + std::min(0.f, vy);
    return {l, low, std::abs(ux) + std::abs(vx), std::abs(uy) + std::abs(vy)};
  }
};

}  // namespace stage
