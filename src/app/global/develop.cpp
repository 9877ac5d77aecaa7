/*
 * Finds a game in the making and tells whether it waits for something; the list comes from the
 * server, and a started game is added to it.
 */
#include "app/global/develop.h"

#include "app/csv/tables/employee_random_event.h"
#include "app/global/comm.h"
#include "app/global/hears.h"
#include "app/net/commands/develop.h"

// The first game that fits either number wins.
const Record<LogicMsg_pb::DevelopInfo>& DevelopManager::getDevelop(int64_t id_or_studio) const {
  for (const auto& game : develop_list)
    if (game->id() == id_or_studio || game->company_no() == id_or_studio) return game;
  return noRecord<LogicMsg_pb::DevelopInfo>();
}

// With need_time 500 it gives 0 at server time 499, and need_id from 500 on, if that row exists.
int DevelopManager::needOf(const LogicMsg_pb::DevelopInfo& game) {
  const bool due = game.need_status() <= 0 && game.need_time() <= global->comm.server_time;
  return due && csv::employee_random_event(game.need_id()) ? game.need_id() : 0;
}

ALWAYS(DEVELOP_LIST) { global->develop.setDevelopList(answer); }
IN_GAME(DEVELOP_START) { global->develop.changeInfo(answer); }
