#include "app/global/friend.h"

#include "app/global/hears.h"
#include "app/net/commands/friend.h"

AT_LOGIN(FRIEND_LIST) {}
