#pragma once

class PopupLayer;

PopupLayer* topWindow();  // the topmost that is open; null: none
