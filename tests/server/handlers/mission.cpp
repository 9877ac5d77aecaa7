// Missions, visitors' orders and the chairman's story.
#include "app/net/commands/mission.h"
#include "server/serve.h"

SERVE_LIST(MISSION_GET_LIST)
SERVE_LIST(PAPA_MISSION_LIST)
