/*
 * Keeps buildings and their production in step with the server. Whole lists replace what is held;
 * the answers to the player's orders and the server's notices then change single rows, buildings
 * by build_id and makes by id within their building. The player's makes and a visited friend's are
 * grouped alike but held apart, and the messages below touch only the player's.
 */
#include "app/global/zonebuild.h"

#include <algorithm>

#include "app/global/hears.h"
#include "app/net/commands/zone.h"

using LogicMsg_pb::MakeInfo;

// A building without makes yields the shared empty list, so the reference stays valid and the
// lookup adds no entry to the map.
const ZoneBuildManager::Makes& ZoneBuildManager::getMakeList(int building, bool of_friend) const {
  static const Makes none;
  const auto& all = of_friend ? friend_makes_ : zone_map_make;
  const auto found = all.find(building);
  return found == all.end() ? none : found->second;
}

// Looks at the player's own makes only, not the friend's.
bool ZoneBuildManager::isOneFinish() const {
  return std::ranges::any_of(zone_map_make, [](const auto& group) { return bool(rowOf(group.second, &MakeInfo::is_finish, 1)); });
}

ZoneBuildManager::ByBuilding ZoneBuildManager::grouped(const LogicMsg_pb::MakeInfoList& list) {
  ByBuilding groups;
  for (const auto& make : list.list()) groups[make.build_id()].emplace_back(make);
  // Stable: makes begun at the same time keep the order of the message.
  for (auto& [building, makes] : groups) std::ranges::stable_sort(makes, {}, [](const auto& make) { return make->begin_time(); });
  return groups;
}

// A new make goes to the end without sorting, a known one keeps its place. The group is created if
// missing, and stays, empty, when its last make goes; getMakeList then still gives an empty list.
void ZoneBuildManager::changeZoneMakeInfor(const MakeInfo& changed, bool remove) {
  auto& makes = zone_map_make[changed.build_id()];
  if (remove)
    removeRow(makes, &MakeInfo::id, changed.id());
  else
    changeOrAddRow(makes, &MakeInfo::id, changed);
}

// Both are replaced together, so no makes of the friend visited before remain.
void ZoneBuildManager::setFriendInfor(const LogicMsg_pb::FriendGradenInfo& visited) {
  friend_infor = visited;
  friend_makes_ = grouped(visited.make_list());
}

ALWAYS(BUILDING_LIST) { global->zonebuild.setZoneList(answer); }
IN_GAME(BUILDING_CHANGE_NOTIFY) { global->zonebuild.changeZoneInfor(answer); }
// Also when the window that asked has closed meanwhile.
IN_GAME(BUILDING_CREATE) { global->zonebuild.changeZoneInfor(answer); }
IN_GAME(BUILDING_LV_UP) { global->zonebuild.changeZoneInfor(answer); }
IN_GAME(BUILDING_LV_UNLOCK) { global->zonebuild.changeZoneInfor(answer); }
IN_GAME(BUILDING_SPEED_UP) { global->zonebuild.changeZoneInfor(answer); }
IN_GAME(BUILDING_POS_UNLOCK) { global->zonebuild.changeZoneInfor(answer); }

ALWAYS(MAKE_LIST) { global->zonebuild.setZoneMakeList(answer); }
IN_GAME(MAKE_START) { global->zonebuild.changeZoneMakeInfor(answer); }
IN_GAME(MAKE_CHANGE_NOTIFY) { global->zonebuild.changeZoneMakeInfor(answer); }
IN_GAME(MAKE_SPEED_UP) { global->zonebuild.changeZoneMakeInfor(answer); }
// Only build_id and id of the answer matter here: the row is taken out, not updated.
IN_GAME(MAKE_CANCEL) { global->zonebuild.changeZoneMakeInfor(answer, true); }
IN_GAME(MAKE_FINISH) { global->zonebuild.changeZoneMakeInfor(answer, true); }
IN_GAME(MAKE_REMOVE_NOTIFY) { global->zonebuild.changeZoneMakeInfor(answer, true); }
