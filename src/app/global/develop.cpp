#include "app/global/develop.h"

#include "app/global/hears.h"
#include "app/net/commands/develop.h"

const Record<LogicMsg_pb::DevelopInfo>& DevelopManager::getDevelop(int64_t id_or_studio) const {
  for (const auto& game : develop_list)
    if (game->id() == id_or_studio || game->company_no() == id_or_studio) return game;
  return noRecord<LogicMsg_pb::DevelopInfo>();
}

ALWAYS(DEVELOP_LIST) { global->develop.setDevelopList(answer); }
