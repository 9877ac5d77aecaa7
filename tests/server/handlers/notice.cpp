// The notice board. A list with something in it opens the board.
#include "app/net/commands/notice.h"
#include "server/serve.h"

SERVE_LIST(NOTICE_INFO_LIST)
