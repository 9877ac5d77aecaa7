/*
 * Passes the server's answers about friends on to the list: whole lists replace it, single answers
 * change or remove one row.
 */
#include "app/global/friend.h"

#include "app/global/hears.h"
#include "app/net/commands/friend.h"

ALWAYS(FRIEND_LIST) { global->friend_.setData(answer); }
IN_GAME(FRIEND_LIST_CHANGE_NOTIFY, aloud) { global->friend_.setData(answer); }
IN_GAME(FRIEND_BLACKLIST_SET) { global->friend_.change(answer); }
IN_GAME(FRIEND_DELETE) { global->friend_.delete_(answer.id()); }
