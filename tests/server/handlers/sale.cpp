// Games on sale.
#include "app/net/commands/sale.h"

#include "server/serve.h"

SERVE_LIST(SALE_LIST)
