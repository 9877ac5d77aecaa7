// While one scene gives way to another there is nobody to show what the server says: it waits, in its order.
#pragma once

namespace net {

void pause(bool on);
bool paused();

}  // namespace net
