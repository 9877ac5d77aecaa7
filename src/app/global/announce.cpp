/*
 * Passes the server's list of notices on to the manager.
 */
#include "app/global/announce.h"

#include "app/global/hears.h"
#include "app/net/commands/announcement.h"

AT_LOGIN(NOTICE_INFO_LIST) { global->announce.setNoticeList(answer); }
