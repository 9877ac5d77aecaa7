// What few need to know of the fingers on the stage.
#pragma once

#include "stage/geometry.h"

namespace stage {

class Node;

Node* touchedAt(Point);  // who would take a finger that comes down there; null: nobody

double downSince(int finger);  // when it came down, by now()
void letGo(Node& leaving);     // the node, and all it holds, hear that their fingers are gone

}  // namespace stage
