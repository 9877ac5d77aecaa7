// Many pictures that never move, drawn in one go.
#pragma once

#include <utility>
#include <vector>

#include "stage/canvas.h"
#include "stage/node.h"

// Keeps frames and places as plain pairs, with no child node for each. Places are in this node's
// coordinates, so moving it moves them all.
class Lot final : public stage::Node {
 public:
  explicit Lot(stage::Size size) {
    setAnchor({0, 0});
    setSize(size);
  }
  void put(const stage::Frame& frame, stage::Rect place) { pictures_.push_back({frame, place}); }
  void empty() { pictures_.clear(); }

 private:
  void draw(stage::Canvas& canvas) override {
    const stage::Matrix& world = placed();
    // Later pictures lie over earlier ones, and those out of sight are skipped.
    for (const auto& [frame, place] : pictures_)
      if (canvas.sees(world.bounds(place))) canvas.picture(frame, world, place, shade());
  }
  std::vector<std::pair<stage::Frame, stage::Rect>> pictures_;
};
