/*
 * Collects flat shapes as triangles and draws them with soft edges, and draws a cover with an
 * optional hole. Lines and discs become polygons, and addPolygon stores each corner with a
 * direction outwards instead of a finished place. Shape::draw turns that direction into a distance
 * in pixels, so the rim stays equally thin at any scale. Cover stores no triangles and works out
 * its bands and round corners at each draw.
 */
#include "stage/shape.h"

#include <cmath>

namespace stage {

namespace {

// Two equal points give a zero vector instead of a division by zero.
Point unit(Point way) {
  const float length = std::hypot(way.x, way.y);
  return length > 0 ? way * (1 / length) : Point{};
}
Point side(Point from, Point to) {  // to the right of the way
  const Point way = unit(to - from);
  return {way.y, -way.x};
}

}  // namespace

// Every outline gets a rim one pixel wide that fades out: the renderer smooths no edges.
void Shape::addPolygon(std::vector<Point> corners, Color fill) {
  const size_t count = corners.size();
  if (count < 3) return;
  // Twice the area, with a sign: negative means clockwise. Such corners are reversed, as side()
  // points outwards only when they run the other way.
  float area = 0;
  for (size_t i = 0; i < count; ++i) {
    const Point a = corners[i], b = corners[(i + 1) % count];
    area += a.x * b.y - b.x * a.y;
  }
  if (area < 0) std::reverse(corners.begin(), corners.end());
  std::vector<Point> out(count);
  for (size_t i = 0; i < count; ++i) {
    const Point before = side(corners[(i + count - 1) % count], corners[i]), after = side(corners[i], corners[(i + 1) % count]), both = unit(before + after);
    // Lengthened so that both edges move out by one: at a right angle the factor is 1 / 0.707,
    // which makes (1, -1) of (0.707, -0.707). The limit of 0.4 keeps sharp tips from growing
    // beyond 2.5.
    out[i] = both * (1 / std::max(0.4f, both.x * after.x + both.y * after.y));
  }
  Color clear = fill;
  clear.a = 0;
  const auto inner = [&](size_t i) { return Corner{corners[i], out[i] * -0.5f, fill}; };
  const auto outer = [&](size_t i) { return Corner{corners[i], out[i] * 0.5f, clear}; };
  // A fan from corner 0, which must see all the others; in a convex outline it does.
  for (size_t i = 1; i + 1 < count; ++i) triangles_.insert(triangles_.end(), {inner(0), inner(i), inner(i + 1)});
  for (size_t i = 0; i < count; ++i) {
    const size_t next = (i + 1) % count;
    triangles_.insert(triangles_.end(), {inner(i), outer(i), outer(next), inner(i), outer(next), inner(next)});
  }
  for (const Point p : corners) {
    const float l = std::min(reach_.x, p.x - 1), b = std::min(reach_.y, p.y - 1);
    reach_ = {l, b, std::max(reach_.right(), p.x + 1) - l, std::max(reach_.top(), p.y + 1) - b};
  }
  reachChanged();
}

// Each stretch is a rectangle of its own, with square ends. Fewer than two points add nothing.
void Shape::addLine(std::vector<Point> points, float width, Color color) {
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    const Point across = side(points[i], points[i + 1]) * (width / 2);
    addPolygon({points[i] + across, points[i + 1] + across, points[i + 1] - across, points[i] - across}, color);
    // Fills the gap that two rectangles leave on the outside of a bend; up to a width of 2 it is
    // left out.
    if (i > 0 && width > 2) addDisc(points[i], width / 2, color);
  }
}

void Shape::addDisc(Point centre, float radius, Color fill) {
  // A radius of 4 gets 12 corners, 40 gets 60, and from 64 on it stays at 96.
  const int count = std::clamp(int(radius * 1.5f), 12, 96);
  std::vector<Point> corners;
  for (int i = 0; i < count; ++i) {
    const float angle = 6.2831853f * float(i) / float(count);
    corners.push_back(centre + Point{std::cos(angle), std::sin(angle)} * radius);
  }
  addPolygon(std::move(corners), fill);
}

void Shape::clearShapes() {
  triangles_.clear();
  reach_ = {};
  reachChanged();
}

Rect Shape::reach() const { return reach_; }

void Shape::draw(Canvas& canvas) {
  if (triangles_.empty()) return;
  const Matrix& m = placed();
  const Rect uv = white().uv;
  std::vector<SDL_Vertex> vertices;
  vertices.reserve(triangles_.size());
  // At 2 pixels to a point, the half pixel of a straight edge becomes 0.25 points. The lower limit
  // prevents a division by zero when the node is shrunk to nothing.
  const float grow = std::max(1e-4f, std::sqrt(std::abs(m.area())) * canvas.scale());  // pixels in an own point
  for (const Corner& corner : triangles_) {
    vertices.push_back({canvas.pixel(m(corner.at + corner.out * (1 / grow))), Canvas::blend(shade() * shadeOf(corner.color)), {uv.x, uv.y}});
  }
  canvas.triangles(*white().sheet, vertices.data(), int(vertices.size()));
}

Ref<Node> Shape::clone() const {
  auto made = make<Shape>();
  made->triangles_ = triangles_;
  made->reach_ = reach_;
  copyTo(*made);
  return made;
}

// ---- Cover ----

Cover::Cover(Color fill) : fill_(fill) {
  onTouch([](Node&, const Touch&) {});
}
void Cover::setHole(Rect hole, float round) {
  hole_ = hole;
  // At most half the shorter side, so that the arcs do not cross: a hole of 100 by 40 turns 30
  // into 20. The inner max keeps the upper bound from falling below the lower.
  round_ = std::clamp(round, 0.f, std::max(0.f, std::min(hole.w, hole.h) / 2));
}

// Points in the hole do not count as the cover's.
bool Cover::hit(Point local) const { return Node::hit(local) && (hole_.empty() || !hole_.holds(local)); }

void Cover::draw(Canvas& canvas) {
  const Shade own = shade() * shadeOf(fill_);
  const auto fill = [&](float l, float b, float r, float t) {
    if (r > l && t > b) canvas.quad(*white().sheet, placed(), {l, b, r - l, t - b}, white().uv, own);
  };
  const float w = size().w, h = size().h;
  if (hole_.empty()) return fill(0, 0, w, h);
  // Kept within the cover, so a hole that sticks out leaves a band without width or height, which
  // fill skips.
  const float l = std::clamp(hole_.x, 0.f, w), r = std::clamp(hole_.right(), 0.f, w), b = std::clamp(hole_.y, 0.f, h), t = std::clamp(hole_.top(), 0.f, h);
  fill(0, 0, w, b);
  fill(0, t, w, h);
  // The side bands reach only from b to t; overlapping the others would make a translucent colour
  // darker there.
  fill(0, b, l, t);
  fill(r, b, w, t);
  if (round_ <= 0) return;
  // What each round corner leaves of its square.
  constexpr int steps = 8;
  std::vector<SDL_Vertex> rest;
  const SDL_Color color = Canvas::blend(own);
  const auto vertex = [&](Point at) { return SDL_Vertex{canvas.pixel(placed()(at)), color, {white().uv.x, white().uv.y}}; };
  for (const Point way : {Point{-1, -1}, Point{1, -1}, Point{-1, 1}, Point{1, 1}}) {
    // For the lower left corner at (0, 0) and a round of 20 the middle is (20, 20), and the arc
    // runs from (0, 20) to (20, 0). The triangles between it and the corner are filled.
    const Point corner{way.x < 0 ? hole_.x : hole_.right(), way.y < 0 ? hole_.y : hole_.top()}, middle = corner - way * round_;
    const auto arc = [&](int i) {
      const float angle = 1.5707963f * float(i) / steps;
      return vertex(middle + Point{way.x * std::cos(angle), way.y * std::sin(angle)} * round_);
    };
    for (int i = 0; i < steps; ++i) rest.insert(rest.end(), {vertex(corner), arc(i), arc(i + 1)});
  }
  canvas.triangles(*white().sheet, rest.data(), int(rest.size()));
}

Ref<Node> Cover::clone() const {
  auto made = make<Cover>(fill_);
  made->hole_ = hole_;
  made->round_ = round_;
  copyTo(*made);
  return made;
}

}  // namespace stage
