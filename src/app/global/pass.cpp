#include "app/global/pass.h"

#include "app/global/hears.h"
#include "app/net/commands/pass.h"

AT_LOGIN(PASS_MAP_INFO_LIST) {}
