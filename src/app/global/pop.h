// Celebrations that wait for each other.
#pragma once

#include <string_view>

class PopLayerManager {
 public:
  bool getGetGameState() const { return false; } // something waits, or is being shown
  void addPopLayer(std::string_view module) {}
  void resetPopLayer() {}                        // forgets all that waits
};
