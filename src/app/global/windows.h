// For the queue of celebrations and the tutorial's table, which name a window by its module path: it is given back, also one
// that was refused. None, if there is no such window.
#pragma once

#include <string_view>

#include "app/system/args.h"

class PopupLayer;

PopupLayer* openWindow(std::string_view path, const Args& args = {});
