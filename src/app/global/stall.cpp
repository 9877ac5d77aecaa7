#include "app/global/stall.h"

#include "app/global/hears.h"
#include "app/net/commands/stall.h"

AT_LOGIN(STALL_LIST) {}
