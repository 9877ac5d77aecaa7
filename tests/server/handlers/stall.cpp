// The street booths.
#include "app/net/commands/stall.h"
#include "server/serve.h"

SERVE_LIST(STALL_LIST)
