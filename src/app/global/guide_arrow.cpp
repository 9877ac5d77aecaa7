// Lessons about features: when the player is ready for one, and the arrow that shows the way to it.
#include "app/app.h"
#include "app/csv/csv.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_function.h"
#include "app/csv/tables/npc_mission_dialog.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/pass.h"
#include "app/global/player.h"
#include "app/global/sale.h"
#include "app/global/scope.h"
#include "stage/scene.h"

using namespace stage;

namespace {
constexpr int friends_help = 3, friends_level = 8;  // the argument of a lesson about visitors, and from which level on it is given
}  // namespace

// Goes through the orders in list order and returns the node of the first visitor who still waits
// and is found in the scene; an empty Ref means nobody.
Ref<Node> waitingVisitor(bool needs_help) {
  for (const auto& order : global->mission.getUnCompleteMission(MissionManager::order)) {
    // An expiry of -1 never runs out. At server time 100 an order that ends at 100 is already
    // over, one that ends at 101 still counts.
    if (order->expire_time() != -1 && order->expire_time() <= global->comm.server_time) continue;
    if (needs_help && !MissionManager::isNeedHelp(*order)) continue;
    const auto visitor = csv::npc_mission_dialog(order->dialog_id());
    if (!visitor) continue;
    if (const auto walker = searchNodeGuide("npcStaff" + std::string(visitor->npc), "studio_0")) return walker;
  }
  return {};
}

// The row's type selects the condition and args gives its threshold; types 5, 12 and 13 take a
// level and a second number from args1 instead. A missing row or an unlisted type gives false.
bool GuideManager::slg_checkGuideStart(int id) const {
  const auto guide = csv::guide(id);
  if (id <= 0 || !guide) return false;
  const auto& player = global->player;
  const int64_t level = player.level(), least = guide->args;
  auto both = csv::numbers(guide->args1);
  // Pads with zeros, so that both[1] can be read even if args1 holds fewer numbers.
  both.resize(2);
  const bool grown = level >= both[0];
  switch (guide->type) {
    case 1: return level >= least;
    case 2: return isGuideOver(int(least));
    case 4: return player.rank_id() >= least;
    case 5: return grown && global->pass.passMapIsPass(int(both[1]));
    case 6: return least == friends_help ? level >= friends_level && waitingVisitor(true) : bool(waitingVisitor());
    case 7: return player.flag_box_red() > 0;
    case 9: return level >= least && global->scope.isCompleteModel();
    case 11: return global->sale.getListNum() >= least;
    case 12: return grown && int64_t(global->item.getGameOrItemList().size()) >= both[1];
    case 13: return grown && player.fame() >= both[1];
    default: return false;
  }
}

void GuideManager::checkFunGuide() {
  if (!isGuideOver(app.config.game.FORCE_END_ID) || !running() || running() != app.getCurScene()) return;
  // The hub that the player is not in. In MainScene it is 2, so rows with scene 2 are passed over
  // below; outside both hubs nothing starts.
  const int other_hub = app.getCurSceneName() == "MainScene" ? 2 : app.getCurSceneName() == "ZoneScene" ? 1 : 0;
  if (!other_hub) return;
  for (int id = 1; id <= app.config.game.ALL_GUIDE_ID; ++id) {
    const auto row = csv::guide_function(id);
    if (!row || row->guide_id <= 0 || login_is_guide_.contains(id) || isGuideOver(int(row->guide_id))) continue;
    const int guide = int(row->guide_id);
    if (!checkGuideLv(guide)) {
      sendGuide(guide, 2);
    } else if (row->scene != other_hub && slg_checkGuideStart(guide)) {
      // A refused or unset announcement ends the whole search and leaves next_guide and
      // next_fun_id as they were.
      if (!guide_look.announce || !guide_look.announce(*row)) return;
      next_guide = guide;
      next_fun_id = id;
      return;
    }
  }
}

void GuideManager::deleteTouchLayer(bool at_once) {
  const auto arrow = running() ? running()->find("fun_guide_node") : Ref<Node>();
  if (!arrow) return;
  if (at_once) return arrow->remove();
  login_is_guide_.insert(next_fun_id);
  // Without its name the arrow can't be found again while it fades, so a second call leaves it
  // alone.
  arrow->setName("");
  arrow->run(fadeOut(3).then(removeSelf()));
}
