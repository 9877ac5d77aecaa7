// Celebrations that wait for each other.
#pragma once

class PopLayerManager {
 public:
  void resetPopLayer() {}                        // forgets all that waits
};
