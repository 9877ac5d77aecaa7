/*
 * Brings the server's notices about the player into his record and shows what he gained. The
 * handlers for money, points, level and fame compare the old value with the new one, so they read
 * the old one before they write. A new level sets off more: the contest letter, the second zone, a
 * celebration and the reports to the SDK.
 */
#include "app/global/player.h"

#include <algorithm>
#include <ctime>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/config/prices.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/guide.h"
#include "app/global/hears.h"
#include "app/global/pass.h"
#include "app/global/pop.h"
#include "app/net/commands/player.h"
#include "app/net/message.h"
#include "app/sdk/sdk.h"
#include "app/system/upward.h"
#include "proto/logic.pb.h"

// Counted from the midnight, by the player's own clock, that began the day of the role.
int PlayerManager::getLoginDays(int64_t time) const {
  if (time == 0) time = global->comm.server_time;
  const time_t born = create_time();
  std::tm day = *std::localtime(&born);
  day.tm_hour = day.tm_min = day.tm_sec = 0;
  // The flag copied from the moment of birth may be wrong for midnight on a day when the clocks
  // change; -1 lets mktime() find out.
  day.tm_isdst = -1;
  const int64_t since = time - std::mktime(&day);
  // A role made at 15:00 and asked about at 01:00 the next night gives 25 hours, 90000 / 86400 =
  // 1, so day 2. A time before that midnight counts as day 1.
  return since < 0 ? 1 : int(since / 86400) + 1;
}

// ---- What the server tells of him ----

namespace {

// `quiet`: gains of these kinds have a window of their own.
void tellGain(int item, int64_t before, int64_t now, std::initializer_list<int> quiet, int type) {
  // Nothing is shown while a claim holds the coins back. The subtraction is unsigned because a
  // signed one could overflow between far ends of the range.
  if (now > before && !global->pop.holds(&Held::coins) && std::ranges::count(quiet, type) == 0)
    upward::showGain(item, int64_t(uint64_t(now) - uint64_t(before)));
}

void onNewLevel(GameScene& scene, int before, int now) {
  scene.isOpenSoon();
  // The letter for country 1 is laid out again at each new level until the contest's guide is
  // over.
  if (now >= csv::system_unlock(feature::contest)->lv && !global->guide.isGuideOver(FunGuideType::GameConTest)) {
    global->pass.letter = {.map = 1, .waits = true};
    scene.emailOpenEvent(false);
  }
  // Both sides are tested so that this runs only on the step that crosses the threshold, even if
  // several levels come at once.
  if (before < prices::second_zone_level && now >= prices::second_zone_level) doors::mainBuildLayer();
  global->pop.celebrate(doors::levelUp.back());
  scene.resetStudio();
  helper::sdk().BIUpLoad(3, now);
  helper::sdk().onLog(3);
}

}  // namespace

IN_GAME(PLAYER_INFO_CHANGE_NOTIFY) {
  auto& player = global->player;
  // Copied before the merge, which writes into the very message that level() and fame() read.
  const int level = player.level(), fame = player.fame();
  message::merge(player.getPlayerInfo(), answer);
  auto* scene = app.getCurScene();
  if (scene && player.level() > level) onNewLevel(*scene, level, player.level());
  if (player.fame() > fame) upward::showFame(int(unsigned(player.fame()) - unsigned(fame)));
  // The studio follows a loss of fame too, while the message above tells only of a gain.
  if (scene && player.fame() != fame) scene->resetStudio();
}

ALWAYS(PLAYER_FLAG_GET) { global->player.setPlayerFlag(answer); }
IN_GAME(PLAYER_FLAG_CHANGE_NOTIFY) { message::merge(global->player.getPlayerFlag(), answer); }

IN_GAME(MONEY_CHANGE_NOTIFY) {
  using namespace LogicMsg_pb;
  // Has to come before set_money(), or old and new would be equal and no gain would ever show.
  tellGain(1, global->player.money(), answer.money(), {PM_CHANGE_RANK, PM_CHANGE_WORLD_TASK, PM_CHANGE_ARENA}, answer.type());
  global->player.getPlayerInfo().set_money(answer.money());
}

IN_GAME(POINT_CHANGE_NOTIFY) {
  tellGain(2, global->player.point(), answer.point(), {LogicMsg_pb::PM_CHANGE_RANK}, answer.type());
  global->player.getPlayerInfo().set_point(answer.point());
}

IN_GAME(ENERGY_CHANGE_NOTIFY) { global->player.getPlayerFlag().set_energy(answer.current()); }

IN_GAME(VIP_CHANGE_NOTIFY) {
  auto& player = global->player.getPlayerInfo();
  player.set_vip(answer.vip());
  player.set_vip_score(answer.vip_score());
  player.set_next_vip_exp(answer.next_vip_exp());
}

IN_GAME(FANS_CHANGE_NOTIFY) {
  // A notice may carry a gain without a total; the known total then stays.
  if (answer.has_fans()) global->player.getPlayerInfo().set_fans(answer.fans());
  if (answer.change1() > 0) upward::queueFans(answer.change1(), answer.change2());
}

AT_LOGIN(VIP_TIMES_QUERY) { global->player.setVIPTimes(answer); }
