// The way to the friends.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<int> friends{"app.module.friend.Friend"};  // anything but 0: begins with new faces
}
