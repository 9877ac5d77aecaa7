#include "app/global/mission.h"

#include "app/global/hears.h"
#include "app/net/commands/mission.h"

AT_LOGIN(MISSION_GET_LIST) {}
