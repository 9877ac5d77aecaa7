/*
 * Keeps the platforms' state and answers what is open. scope_list takes the changes, found by
 * scope_id; scope_map numbers the same shared rows from 1 by their place in the last whole list,
 * and the questions go through it. So a changed row is seen in both, but a row that a change adds
 * gets no number until the next whole list.
 */
#include "app/global/scope.h"

#include <algorithm>

#include "app/csv/tables/game_console_init.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/net/commands/scope.h"

using LogicMsg_pb::ScopeInfo;

const Record<ScopeInfo>& ScopeManager::getScope(int platform) const {
  const auto found = scope_map.find(platform);
  return found == scope_map.end() ? noRecord<ScopeInfo>() : found->second;
}

// An expire_time of 0 means open; an unknown platform counts as closed.
bool ScopeManager::getScopeIs_lock(int platform) const {
  const auto& scope = getScope(platform);
  return scope && scope->expire_time() == 0;
}

// Group 2 ends at platform 6, so 4, 5 and 6 must all be open.
bool ScopeManager::getScopeTypeIsLock(int group) const {
  const int last = group * 3;
  return group >= 1 && group <= 3 && getScopeIs_lock(last - 2) && getScopeIs_lock(last - 1) && getScopeIs_lock(last);
}

// Node 1 is the lowest bit: node 3 tests 1 << 2 and gives 4, not 1, when set. The limit of 31
// keeps the shift clear of the sign bit.
int ScopeManager::getScopeNode(int platform, int node) const {
  const auto& scope = getScope(platform);
  return scope && node >= 1 && node <= 31 ? scope->nodes_flag() & 1 << (node - 1) : 0;
}

// The map is sorted by number, so the first hit is the lowest. An empty map gives 9 too.
int ScopeManager::getNowScope() const {
  const auto closed = std::ranges::find_if(scope_map, [](const auto& scope) { return scope.second->expire_time() != 0; });
  return closed == scope_map.end() ? 9 : closed->first;
}

// One group is enough: its third platform (3, 6 or 9) open, and the player's level at least the lv
// of its row.
bool ScopeManager::isCompleteModel() const {
  for (const int group : {1, 2, 3})
    if (getScopeIs_lock(group * 3) && global->player.level() >= csv::game_console_init(group)->lv) return true;
  return false;
}

// The map must be emptied first: its size gives the next number, and emplace wouldn't overwrite an
// old entry.
void ScopeManager::setScopeList(const LogicMsg_pb::ScopeInfoList& list) {
  scope_list = recordsOf(list.list());
  scope_map.clear();
  for (const auto& scope : scope_list) scope_map.emplace(int(scope_map.size()) + 1, scope);
}

void ScopeManager::scopeChangeInfo(const LogicMsg_pb::ScopeInfoList& list) {
  for (const auto& info : list.list()) changeOrAddRow(scope_list, &ScopeInfo::scope_id, info);
}

ALWAYS(SCOPE_INFO_LIST) { global->scope.setScopeList(answer); }
IN_GAME(SCOPE_INFO_CHANGE_NOTIFY) { global->scope.scopeChangeInfo(answer); }
