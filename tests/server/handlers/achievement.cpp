// Achievements.
#include "app/net/commands/achievement.h"
#include "server/serve.h"

// Nothing here builds or changes the list; the macro serves it.
SERVE_LIST(ACHIEVEMENT_LIST)
