// Friends.
#include "app/net/commands/friend.h"
#include "server/serve.h"

SERVE_LIST(FRIEND_LIST)
