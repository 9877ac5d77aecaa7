// Lines, polygons, and a cover with a hole in it.
#pragma once

#include <vector>

#include "stage/kinds.h"

namespace stage {

class Shape : public Node {
 public:
  void addPolygon(std::vector<Point> corners, Color fill);  // convex
  void addLine(std::vector<Point> points, float width, Color color);
  void addDisc(Point centre, float radius, Color fill);
  void clearShapes();
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;
  Rect reach() const override;

 private:
  struct Corner {
    Point at, out;  // `out` in pixels
    Color color;
  };
  std::vector<Corner> triangles_;
  Rect reach_;
};

// Covers its box but for a hole. Touches in the hole go through; all others end here.
class Cover : public Node {
 public:
  explicit Cover(Color fill = {0, 0, 0, 180});
  void setHole(Rect hole, float round = 12);  // in own points; empty: no hole
  Rect hole() const { return hole_; }
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;
  bool hit(Point local) const override;

 private:
  Color fill_;
  Rect hole_;
  float round_ = 0;
};

}  // namespace stage
