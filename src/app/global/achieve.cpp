#include "app/global/achieve.h"

#include "app/global/hears.h"
#include "app/net/commands/achievement.h"

AT_LOGIN(ACHIEVEMENT_LIST) {}
