// Points, y up, origin at the lower left; angles in degrees, clockwise.
#pragma once

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstring>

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

// Two numbers worked out in one go, as each node needs it in each frame.
using Pair = float __attribute__((vector_size(8)));

// A step to the right, turned. Exact at every quarter turn, and several times as fast as the library's sine and cosine: what is
// left of the nearest quarter, 45 degrees at most, needs three terms. They are fitted to that range; the error is below 1e-7.
inline Pair direction(float degrees) {
  constexpr float whole = 3 << 22;  // so large that a sum with it has no fraction, and its last bits count
  const float turns = degrees * (1 / 90.f) + whole;
  const auto quarter = std::bit_cast<uint32_t>(turns);
  const float a = degrees - (turns - whole) * 90;
  const Pair b{a * a, a * a};
  const Pair both = Pair{0.017453293f, 1} + b * Pair{-8.8609552e-07f, -1.5230839e-04f} +
                    b * b * (Pair{1.3494144e-11f, 3.8653605e-09f} + b * Pair{-9.6285056e-17f, -3.8435259e-14f});
  const float sine = a * both[0], cosine = both[1];
  const Pair turned = quarter & 1 ? Pair{-sine, cosine} : Pair{cosine, sine};
  return quarter & 2 ? -turned : turned;
}

// Where the own points lie outside: x goes one to the right, y one up, from the place of 0, 0.
struct Matrix {
  Pair x{1, 0}, y{0, 1}, origin{0, 0};
  Pair at(float right, float up) const { return origin + (x * right + y * up); }
  Point operator()(Point p) const {
    const Pair there = at(p.x, p.y);
    return {there[0], there[1]};
  }
  Matrix operator*(const Matrix& m) const { return {x * m.x[0] + y * m.x[1], x * m.y[0] + y * m.y[1], at(m.origin[0], m.origin[1])}; }
  bool operator==(const Matrix& m) const { return std::memcmp(this, &m, sizeof m) == 0; }
  float area() const { return x[0] * y[1] - x[1] * y[0]; }  // of what was 1 x 1, below 0 if mirrored
  // A flat matrix has no way back: every point comes from its origin.
  Matrix inverse() const {
    if (std::abs(area()) < 1e-12f) return {{0, 0}, {0, 0}, {0, 0}};
    const float k = 1 / area();
    const Matrix turned{Pair{y[1], -x[1]} * k, Pair{-y[0], x[0]} * k};
    return {turned.x, turned.y, -turned.at(origin[0], origin[1])};
  }
  Rect bounds(const Rect& r) const {
    const Pair across = x * r.w, up = y * r.h, size{std::abs(across[0]) + std::abs(up[0]), std::abs(across[1]) + std::abs(up[1])};
    const Pair low = origin + (x * r.x + y * r.y + (across + up - size) * 0.5f);
    return {low[0], low[1], size[0], size[1]};
  }
};

}  // namespace stage
