/*
 * Hands the server's achievement list, its changes and rewards taken to the manager in global.
 */
#include "app/global/achieve.h"

#include "app/global/hears.h"
#include "app/net/commands/achieve.h"

ALWAYS(ACHIEVEMENT_LIST) { global->achieve.setAcceptedData(answer); }
IN_GAME(ACHIEVEMENT_CHANGE_NOTIFY) { global->achieve.changeAchieveInfo(answer); }
IN_GAME(ACHIEVEMENT_REWARD_GET) { global->achieve.rewardAchieveInfo(int(answer.id())); }
