// What few need to know of the fingers on the stage.
#pragma once

namespace stage {

class Node;

double downSince(int finger);  // when it came down, by now()
void letGo(Node& leaving);     // the node, and all it holds, hear that their fingers are gone

}  // namespace stage
