// While one scene gives way to another there is nobody to show what the server says: it waits, in its order.
#pragma once

namespace net {

int pause();  // its number: only the end of the latest one is heard, for another scene may be on its way by then
void resume(int pause);
bool paused();

}  // namespace net
