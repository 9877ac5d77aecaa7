#include "app/global/papa.h"

#include "app/global/hears.h"
#include "app/net/commands/mission.h"

AT_LOGIN(PAPA_MISSION_LIST) {}
