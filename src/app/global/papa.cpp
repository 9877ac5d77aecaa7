/*
 * Keeps the story's missions and carries their changes to the screen. A notice first updates the
 * list, then the marks on the npc and the scene's staff events, and at last swaps an open story
 * window for the letter if a new mission has come. The marks are worked out from the list, so it
 * has to be up to date before changeState runs.
 */
#include "app/global/papa.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/doors.h"
#include "app/global/hears.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/net/commands/task.h"

using LogicMsg_pb::PapaMissionInfo;

namespace {

// Whoever is reading the story when it goes on is told so.
void tellStory() {
  const auto window = stage::running() ? stage::running()->find<PopupLayer>("PapaMissionLyaer") : stage::Ref<PopupLayer>();
  if (!window) return;
  window->removePopFlag();
  window->remove();
  doors::papaLetter();
}

}  // namespace

const Record<PapaMissionInfo>& PapaMissionManager::getPapaMission() const {
  // A single mission is taken whatever its status; among several it is the one under way.
  return mission_list.size() == 1 ? mission_list.front() : rowOf(mission_list, &PapaMissionInfo::status, MissionManager::under_way);
}

// Below the story's unlock level the answer is no, whatever waits. Above it, a claimable part
// counts even if its mission is still under way.
bool PapaMissionManager::isRewatdGet() const {
  const auto waits = [](const auto& mission) { return mission.status() == MissionManager::claimable; };
  return global->player.level() >= csv::system_unlock(feature::story)->lv &&
         std::ranges::any_of(mission_list, [&](const auto& mission) { return waits(*mission) || std::ranges::any_of(mission->subs(), waits); });
}

void PapaMissionManager::changeState() const {
  auto* npc = papa_npc.get();
  // The npc may be absent from the screen; then there are no marks to set.
  if (!npc) return;
  for (const auto* mark : {"img", "ex"}) npc->child(mark)->setVisible(isRewatdGet());
}

void PapaMissionManager::papaRemove(int id) {
  removeRow(mission_list, &PapaMissionInfo::id, id);
  changeState();
}

void PapaMissionManager::papaChange(const google::protobuf::RepeatedPtrField<PapaMissionInfo>& missions) {
  // Looks at the first mission of the notice alone. changeRow fails for an unknown id, which makes
  // the mission new; an empty notice is not new and just refreshes the screen.
  const bool is_new = !missions.empty() && !changeRow(mission_list, &PapaMissionInfo::id, missions.Get(0));
  if (is_new) mission_list.emplace_back(missions.Get(0));
  changeState();
  if (auto* scene = app.getCurScene()) scene->showStaffEvent();
  if (is_new) tellStory();
}

ALWAYS(PAPA_MISSION_LIST) { global->papa.setPapaMission(answer); }
IN_GAME(PAPA_MISSION_CHANGE_NOTIFY) { global->papa.papaChange(answer.list()); }
IN_GAME(PAPA_MISSION_REMOVE_NOTIFY) { global->papa.papaRemove(answer.id()); }
