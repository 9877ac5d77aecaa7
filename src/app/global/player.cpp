#include "app/global/player.h"

#include <algorithm>
#include <ctime>

#include "app/global/comm.h"
#include "app/global/hears.h"
#include "app/net/commands/player.h"

// Counted from the midnight, by the player's own clock, that began the day of the role.
int PlayerManager::getLoginDays(int64_t time) const {
  if (time == 0) time = global->comm.server_time;
  const time_t born = create_time();
  std::tm day = *std::localtime(&born);
  day.tm_hour = day.tm_min = day.tm_sec = 0;
  day.tm_isdst = -1;
  const int64_t since = time - std::mktime(&day);
  return since < 0 ? 1 : int(since / 86400) + 1;
}

AT_LOGIN(PLAYER_FLAG_GET) { global->player.setPlayerFlag(answer); }
AT_LOGIN(VIP_TIMES_QUERY) { global->player.setVIPTimes(answer); }
