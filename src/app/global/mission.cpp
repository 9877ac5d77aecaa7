/*
 * Keeps the missions the player has accepted and the ids of finished ones that can't be repeated.
 * Queries hand out copied lists, filtered by type or sorted, while the server's notices add,
 * change and remove rows. When a change makes a mission claimable, the player gets a toast; for a
 * visitor's order this depends on the goods that the item manager received last.
 */
#include "app/global/mission.h"

#include <algorithm>

#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/mission.h"
#include "app/global/hears.h"
#include "app/global/item.h"
#include "app/global/record.h"
#include "app/net/commands/task.h"
#include "app/system/upward.h"

using LogicMsg_pb::MissionInfo;

const Record<MissionInfo>& MissionManager::getMissionInfoById(int id) const { return rowOf(accepted_mission_list, &MissionInfo::mission_id, id); }

MissionManager::Missions MissionManager::getUnCompleteMission(int type) const {
  Missions found;
  std::ranges::copy_if(accepted_mission_list, std::back_inserter(found), [=](const auto& mission) { return !type || mission->mission_type() == type; });
  return found;
}

MissionManager::Missions MissionManager::getMissionByType(int type) const {
  auto found = getUnCompleteMission(type);
  // Higher status first, so claimable (2) comes before under_way (1). The stable sort keeps the
  // list's order among equals.
  std::ranges::stable_sort(found, std::greater(), [](const auto& mission) { return mission->status(); });
  return found;
}

bool MissionManager::hasCompleteByParams(int type) const {
  return std::ranges::any_of(accepted_mission_list, [=](const auto& mission) {
    const int its = mission->mission_type();
    // Type 0 stands for daily and main missions together, so a claimable visitor's order counts
    // only when asked for by its type.
    return mission->status() == claimable && (type ? its == type : its == daily || its == main_line);
  });
}

bool MissionManager::isFriendAid(int64_t item) { return std::ranges::count(ITEM_FRIENDLY, item) > 0; }

bool MissionManager::isNeedHelp(const MissionInfo& order) {
  return std::ranges::any_of(order.complete_list().list(), [](const auto& wanted) { return isFriendAid(wanted.type_id()); });
}

void MissionManager::change(const MissionInfo& changed) { changeRow(accepted_mission_list, &MissionInfo::mission_id, changed); }

// An id that isn't in the list is ignored and not noted as finished either. A repeatable mission
// leaves the list but stays out of finished_id_map, since it may come again.
void MissionManager::complete(int id) {
  if (!removeRow(accepted_mission_list, &MissionInfo::mission_id, id)) return;
  if (const auto row = csv::mission(id); row && !row->can_repeat) finished_id_map.insert(id);
}

void MissionManager::remove(int id) { removeRow(accepted_mission_list, &MissionInfo::mission_id, id); }

// ---- What the player is told ----

namespace {

// The goods that came last are what the visitor has been waiting for.
bool isDelivered(const MissionInfo& order) {
  return std::ranges::any_of(global->item.item_add_list.list(), [&](const auto& item) {
    // Kind and number must both agree; one matching pair is enough, even if the order wants more
    // kinds.
    return std::ranges::any_of(order.complete_list().list(),
                               [&](const auto& condition) { return condition.type_id() == item.item_id() && condition.num() == item.item_num(); });
  });
}

// A visitor's order whose goods are not among those that came last gets no toast at all.
void tellComplete(const MissionInfo& mission) {
  if (mission.mission_type() != MissionManager::order)
    upward::toast(LANG("MISSION_WANCHEN"));
  else if (isDelivered(mission))
    upward::toast(LANG("MISSION_NPC_WANCHEN"));
}

}  // namespace

ALWAYS(MISSION_GET_LIST) { global->mission.setAcceptedData(answer); }
AT_LOGIN(MISSION_FINISHED_LIST) { global->mission.setFinishedData(answer); }
IN_GAME(MISSION_CHANGE_NOTIFY) { global->mission.change(answer); }
IN_GAME(MISSION_COMPLETE) { global->mission.complete(answer.mission_id()); }
IN_GAME(MISSION_NPC_COMPLETE) { global->mission.complete(answer.mission_id()); }
IN_GAME(MISSION_REMOVE_NOTIFY) {
  for (const auto& mission : answer.list()) global->mission.remove(mission.mission_id());
}

IN_GAME(MISSION_LIST_CHANGE_NOTIFY) {
  for (const auto& mission : answer.list()) {
    const auto& kept = global->mission.getMissionInfoById(mission.mission_id());
    if (kept) {
      // Must be read before the row is overwritten in the next step. A change from 1 to 2 is told,
      // a repeated 2 is not.
      const bool was_complete = kept->status() == MissionManager::claimable;
      kept.change() = mission;
      if (mission.status() == MissionManager::claimable && !was_complete) tellComplete(mission);
    } else {
      // A mission seen for the first time is added without a toast, even if it is already
      // claimable.
      global->mission.accepted_mission_list.emplace_back(mission);
    }
  }
}
