// A small panel that points at something on its window, one at a time, until the next tap.
//
//   if (const auto panel = pop_out.open(*main_node, "gamecontest/RewardNode", *chest)) {
//     fill(*panel);
//     pop_out.settle();
#pragma once

#include <string_view>

#include "stage/node.h"

class PopOut {
 public:
  stage::Ref<stage::Node> open(stage::Node& window, std::string_view layout, stage::Node& at);  // empty if it points there already: it closes
  void settle();                                                                                // its "img_bg" has its size: all of it stays on the screen
  void close();
  stage::Ref<stage::Node> panel() const { return stage::Ref<stage::Node>(panel_.get()); }
  bool pointsAt(const stage::Node& node) const { return panel_ && at_.get() == &node; }

 private:
  stage::Weak<stage::Node> panel_, at_;
};
