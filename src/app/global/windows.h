// For the queue of celebrations and the tutorial's table, which need the window itself: it is given back, also one that was
// refused. None, if there is no such window.
#pragma once

#include "app/system/args.h"

class PopupLayer;

PopupLayer* openWindow(const Back& way);
