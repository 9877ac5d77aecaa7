/*
 * Both messages carry the whole CEO and replace the old.
 */
#include "app/global/ceo.h"

#include "app/global/hears.h"
#include "app/net/commands/ceo.h"

ALWAYS(CEO_INFO) { global->ceo.setCeoInfor(answer); }
IN_GAME(CEO_CHANGE_NOTIFY) { global->ceo.ChangeCeoInfor(answer); }
