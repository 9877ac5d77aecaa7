// Leagues. A player without one hears an empty answer.
#include "app/net/commands/league.h"
#include "server/serve.h"

SERVE_LIST(LEAGUE_GET_INFO)
SERVE_LIST(LEAGUE_GET_MEMBER_LIST)
