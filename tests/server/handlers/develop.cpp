// Games in the making.
#include "app/net/commands/develop.h"

#include "server/serve.h"

SERVE_LIST(DEVELOP_LIST)
SERVE_LIST(DEV_MATCH_INFO_LIST)
SERVE_LIST(DEVELOP_TIPS_LIST)
SERVE_LIST(SCORE_RECORD_LIST_GET)
