// Where the player is in a window: what he has chosen, typed and scrolled to. It waits while he is where the window has sent him.
#pragma once

#include <any>
#include <map>
#include <string>

#include "stage/node.h"

struct Bookmark {
  std::map<std::string, std::any, std::less<>> chosen;  // what the window says itself: PopupLayer::kept()
  std::map<std::string, std::string> typed;             // by the path of the line
  std::map<std::string, float> scrolled;                // by the path of the list
  bool draft = false;                                   // what he has typed is there again whenever the window opens

  void look(const stage::Node& window);     // at its lines and lists
  void restore(stage::Node& window) const;  // the lists as they fill, until a finger comes down
};
