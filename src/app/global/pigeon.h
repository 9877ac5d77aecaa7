// The pigeons of the company's grounds. Where they sit is drawn at each login.
#pragma once

#include <string_view>
#include <vector>

#include "stage/geometry.h"

class PigeonManager {
 public:
  struct Spot {
    std::string_view parent_node;  // the layer that it sits in
    std::string_view node;         // a decoration of the map: it sits just above or below that one
    stage::Point at;
    bool is_up;
  };

  PigeonManager();
  int getSinglePigeon() const { return single_; }                      // on a roof: spot 1 or 2
  const std::vector<int>& getGroundPigeon() const { return ground_; }  // three to five of the spots 3 to 9
  static const Spot& getPigeonInfoByID(int spot);

 private:
  int single_;
  std::vector<int> ground_;
};
