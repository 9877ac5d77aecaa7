/*
 * Hands each list of shared missions that arrives to its manager.
 */
#include "app/global/worldmis.h"

#include "app/global/hears.h"
#include "app/net/commands/worldmission.h"

IN_GAME(WORLD_TASK_LIST) { global->worldmis.setWorldTaskList(answer); }
