// The company's grounds: a wide picture with houses, trees, desks and people on it, and whoever walks between them.
//
//   auto town = make<Town>();
//   town->addWalker(figure);        // moves by its own actions; what he passes behind hides him
//
// Points of the map: 6400 x 3500, y up. What stands is a child of its own, in drawing order, with its standing point as position.
#pragma once

#include <string>
#include <vector>

#include "stage/figure.h"
#include "stage/large.h"

class Town final : public stage::Node {
 public:
  explicit Town(bool upper_lobby_open = true);
  ~Town() override;

  void addWalker(stage::Ref<stage::Node> walker);    // by his feet
  int depth(stage::Point feet, stage::Rect picture) const;  // the z that lets one stand there
  static constexpr float tall = 1.35f;               // people, against their own measure

 private:
  struct Place {
    stage::Rect picture;
    float line[4];                                   // on the ground, from its left corner to the right one
  };
  struct Walker {
    stage::Weak<stage::Node> node;
    stage::Point seen;
  };
  void attached() override;
  void detached() override;
  void slotIn();
  std::vector<Place> places_;
  std::vector<Walker> walkers_;
  int poller_ = 0;
};
