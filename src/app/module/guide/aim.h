// What hears the tap that a step asks for: a button, a plot with the house on it, somebody who walks.
#pragma once

#include "stage/node.h"

namespace csv {
struct GuideStage;
}

class Aim {
 public:
  Aim(const csv::GuideStage& step, const stage::Node& target) : step_(step), target_(target) {}
  stage::Rect area() const;  // as the target counts
  bool holds(stage::Point) const;
  bool ready() const;                                        // a visitor who is still on his way has nothing to say yet
  void bringIntoView(float seconds, float above = 0) const;  // if it stands on a map: to the middle, or so many points above

 private:
  float aboveGround() const;
  const csv::GuideStage& step_;
  const stage::Node& target_;
};
