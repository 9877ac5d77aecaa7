#pragma once

#include <functional>

namespace stage {
class Node;
}
class PopupLayer;

PopupLayer* topWindow();  // the topmost that is open; null: none

// The phone's own way back: closes what is open, as a finger on its cross or beside it would. False: there is nothing to close.
bool goBack();

// Something small that lies on a window, a card or an open list, goes before it, as long as it is visible.
void goesFirst(stage::Node& card, std::function<void()> close);
