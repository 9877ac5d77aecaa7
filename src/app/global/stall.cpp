/*
 * Keeps the occupied booth places as the server reports them and opens the booth's window when a
 * new one comes in. Places outside 1 to 20 are dropped on entry, both from whole lists and from
 * single additions, so the rows kept belong to a real booth. Changes and removals find their row
 * by place.
 */
#include "app/global/stall.h"

#include <algorithm>

#include "app/app.h"
#include "app/global/doors.h"
#include "app/global/hears.h"
#include "app/net/commands/booth.h"

using LogicMsg_pb::StallInfo;

// Places 3 and 4 both belong to booth 2, so at most these two places match. The rows are shared,
// not copied.
Records<StallInfo> StallManager::getInfoByPos(int booth) const {
  Records<StallInfo> found;
  std::ranges::copy_if(stall_list, std::back_inserter(found), [=](const auto& stall) { return boothOf(stall->pos()) == booth; });
  return found;
}

void StallManager::setStallDate(const LogicMsg_pb::StallInfoList& stalls) {
  stall_list = recordsOf(stalls.list());
  std::erase_if(stall_list, [](const auto& stall) { return !boothOf(stall->pos()); });
}

// The row is stored before the scene is looked at, so it is kept even when no window can open.
void StallManager::addStall(const StallInfo& stall) {
  if (!boothOf(stall.pos())) return;
  stall_list.emplace_back(stall);
  auto* scene = app.getCurScene();
  if (!scene || app.getCurSceneName() != "MainScene") return;
  // An open booth window goes first, so that the new one takes its place.
  if (const auto open = scene->find<PopupLayer>("BoothLayer")) {
    open->removePopFlag();
    open->remove();
  }
  doors::booth(stall);
}

ALWAYS(STALL_LIST) { global->stall.setStallDate(answer); }
IN_GAME(STALL_ADD_NOTIFY) { global->stall.addStall(answer); }
IN_GAME(STALL_CHANGE_NOTIFY) { global->stall.stallChange(answer); }
IN_GAME(STALL_FINISH) { global->stall.removeBooth(answer); }
