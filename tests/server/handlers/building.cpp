// The district's buildings and what they make.
#include "app/net/commands/building.h"
#include "server/serve.h"

SERVE_LIST(BUILDING_LIST)
SERVE_LIST(MAKE_LIST)
