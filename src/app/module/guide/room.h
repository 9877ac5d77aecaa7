// Where the secretary's bubble may stand in a window: where it hides least of what else there is to read and to tap.
#pragma once

#include <vector>

#include "stage/node.h"

class Room {
 public:
  struct Place {
    stage::Point at;  // the middle of the bubble
    enum Side { anywhere, above, below, left, right } side = anywhere;
    float odd = 0;       // how much better it has to be than the usual one, in square points that are hidden
    bool hides = false;  // something to read or to tap
  };

  static constexpr stage::Size her_face{60, 28};  // how far she looks out of her bubble, at the left and above
  static constexpr float her_arrow = 45;          // from how far away it points: from further it would seem to mean something else

  // Around what it is about, if that is anywhere.
  Room(const stage::Node& window, const stage::Node* about);
  Place best(stage::Size bubble) const;
  bool free(const stage::Rect& box) const { return hidden(box, {}) <= 0; }
  stage::Rect all() const;  // around whatever there is to read and to tap, and what it is about

  // How far off a frame around it may stand, so that it touches no words.
  static float air(const stage::Node& about, const stage::Rect& what, float most);
  // The window that holds it, or else the topmost; the scene, if none is open.
  static const stage::Node& windowOf(const stage::Node*);

 private:
  void gather(const stage::Node&, stage::Rect seen);
  std::vector<Place> places(stage::Size bubble) const;
  float hidden(const stage::Rect& bubble, const stage::Rect& face) const;
  bool straysFrom(const Place&, const stage::Rect& bubble) const;

  const stage::Node* about_;
  stage::Rect what_;                         // it is about
  std::vector<stage::Rect> buttons_, told_;  // the latter by words and pictures
  std::vector<stage::Rect> numbers_;         // of what is told
};
