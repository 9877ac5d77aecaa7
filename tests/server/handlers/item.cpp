// The bag and the shops.
#include "app/net/commands/item.h"
#include "server/serve.h"

SERVE_LIST(ITEM_GET_LIST)
