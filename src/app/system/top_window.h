#pragma once

class PopupLayer;

PopupLayer* topWindow();  // the topmost that is open; null: none

// The phone's own way back: closes what is open, as a finger on its cross or beside it would. False: there is nothing to close.
bool goBack();
