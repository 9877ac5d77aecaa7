#include "app/global/hack.h"

#include "app/global/hears.h"
#include "app/net/commands/hack.h"

AT_LOGIN(HACK_INFO_LIST) {}
