// The fingers on the screen, for the loop and for those few who ask beyond what Node::onTouch tells.
#pragma once

#include "stage/geometry.h"

namespace stage {

class Node;

inline constexpr float finger_room = 72;  // what hears fingers and is smaller than this, hears them from around it too

Node* touchedAt(Point);  // who would take a finger that comes down there; null: nobody

struct LastUp {
  Point at;
  double when = -1;                                  // by now()
  bool again(Point tap, double within = 0.5) const;  // the second of two quick taps there: it was meant for the same thing
};
LastUp lastUp();               // the last finger that went up
double downSince(int finger);  // when it came down, by now()
void letGo(Node& leaving);     // the node, and all it holds, hear that their fingers are gone
void forgetFreeFingers();      // those that no node has taken came down on a scene that leaves: the next one doesn't hear of them
bool inTransition();           // while one scene gives way to another neither can be touched: a second tap would ask for it twice

}  // namespace stage
