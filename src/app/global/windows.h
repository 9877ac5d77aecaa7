// How the model opens a window over the running scene: by the name of its class. One that isn't built stays closed.
#pragma once

#include <string_view>

#include "app/system/args.h"

class PopupLayer;

PopupLayer* openWindow(std::string_view name, const Args& args = {});
