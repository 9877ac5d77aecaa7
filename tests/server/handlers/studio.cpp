// The studios.
#include "app/net/commands/studio.h"

#include "server/serve.h"

SERVE_LIST(COMPANY_LIST)
