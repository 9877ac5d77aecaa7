// The joints that figures share, and the movements played on them. Read from figures.json, which the art build writes.
// Here alone y points down, as it does in the pictures of the parts.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "stage/geometry.h"
#include "stage/own.h"

namespace stage {

struct Rig : Counted {
  static constexpr size_t most_parts = 32;
  struct Part {
    std::string name;
    int on;        // the part that it hangs on, always one before it; -1: the ground
    Point at;      // its joint, from the parent's
    Rect box, uv;  // its picture around the joint, and in the texture
    bool held;     // its picture is of the thing held
  };
  struct Key {
    float frame;
    std::array<float, 5> value;  // x, y, turn, width, height
  };
  struct Movement {
    std::string name, holds;
    int view = 0;
    float frames = 1;
    bool mirrored = false;
    std::vector<int> order;  // from back to front
    std::vector<std::vector<Key>> tracks;
  };
  struct Joint {
    Point at;
    float turn, width, height, sin, cos;
    Matrix matrix() const { return {{cos * width, sin * width}, {-sin * height, cos * height}, {at.x, at.y}}; }
  };
  using Pose = std::array<Joint, most_parts>;

  void pose(const Movement& movement, float frame, Pose& out) const;
  int find(std::string_view movement) const;  // -1 if there is none

  float fine = 1;  // points in a unit
  Rect box;        // the room that one takes up, in units, y up
  std::vector<std::vector<Part>> views;
  std::vector<Movement> movements;
};

struct Build {  // how one figure differs from the others of its rig
  Ref<const Rig> rig;
  float size;
};
Build buildOf(std::string_view figure, bool half);  // without a rig if there is no such figure
void readRigs();                                    // beside the loop; whoever then asks for a figure waits only for the rest
void dropRigs();

}  // namespace stage
