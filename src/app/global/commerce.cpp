#include "app/global/commerce.h"

#include "app/global/hears.h"
#include "app/net/commands/league.h"

AT_LOGIN(LEAGUE_GET_INFO) {}
AT_LOGIN(LEAGUE_GET_MEMBER_LIST) {}
