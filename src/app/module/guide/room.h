// Where the secretary's bubble may stand in a window: where it hides least of what else there is to read and to tap.
#pragma once

#include <vector>

#include "stage/node.h"

class Room {
 public:
  struct Place {
    stage::Point at;  // the middle of the bubble
    enum Side { anywhere, above, below, left } side = anywhere;
  };

  // Around what she speaks of, if that is anywhere.
  Room(const stage::Node& window, const stage::Node* about);
  Place best(stage::Size bubble) const;

 private:
  void gather(const stage::Node&, stage::Rect seen);
  std::vector<Place> places(stage::Size bubble) const;
  float hidden(const stage::Rect& bubble) const;

  const stage::Node* about_;
  stage::Rect what_;                // she speaks of
  std::vector<stage::Rect> taken_;  // by words and buttons
};
