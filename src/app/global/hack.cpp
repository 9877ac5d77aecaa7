/*
 * Keeps the attacks on the player's own company and tells from their end times, held against the
 * server's clock, whether an attack or the shield still runs. The server's list replaces the rows,
 * and a later notice changes a single one.
 */
#include "app/global/hack.h"

#include <numeric>

#include "app/comm/abilities.h"
#include "app/config/prices.h"
#include "app/global/comm.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/global/record.h"
#include "app/global/talent.h"
#include "app/net/commands/hack.h"

using LogicMsg_pb::HackInfo;

namespace {
constexpr int shield_kind = 3;  // its row carries the shield, too
}

int64_t hackSeconds(const LogicMsg_pb::EmployeeInfo& who) {
  const auto can = abilities(skillsOf(who));
  return 60 * prices::hackMinutes(who.level(), std::accumulate(can.begin(), can.end(), 0.));
}

// A kind without a row gives the default message, whose end time of 0 reads as no attack and no
// shield.
const HackInfo& HackManager::row(int kind) const {
  const auto& found = rowOf(hackInfoList, &HackInfo::type, kind);
  return found ? *found : HackInfo::default_instance();
}

bool HackManager::isAttacked(int kind) const { return getHackTime(kind) > global->comm.server_time; }
bool HackManager::isBuffTime() const { return row(shield_kind).buff_expire() > global->comm.server_time; }
int HackManager::getBuffTime() const {
  const int end = row(shield_kind).buff_expire();
  // With an end of 100 this still gives 100 at server time 102, and 0 from 103 on.
  return end > global->comm.server_time - 3 ? end : 0;
}

void HackManager::setHackList(const LogicMsg_pb::HackInfoList& list) {
  // The first row tells whose list it is, so an empty list leaves the old rows in place.
  if (list.list_size() && list.list(0).account_id() == global->player.account_id()) hackInfoList = recordsOf(list.list());
}

void HackManager::changeInfo(const HackInfo& changed) { changeRow(hackInfoList, &HackInfo::type, changed); }

ALWAYS(HACK_INFO_LIST) { global->hack.setHackList(answer); }
IN_GAME(HACK_INFO_CHANGE_NOTIFY) { global->hack.changeInfo(answer); }
