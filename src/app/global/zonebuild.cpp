#include "app/global/zonebuild.h"

#include "app/global/hears.h"
#include "app/net/commands/building.h"

AT_LOGIN(BUILDING_LIST) {}
AT_LOGIN(MAKE_LIST) {}
