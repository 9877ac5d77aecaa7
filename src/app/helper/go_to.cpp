/*
 * Leads the player to a feature by its code: open windows are closed first, then a table of ways
 * yields either a window to open or a building to load. A way may carry a gate, which shows its
 * own toast when it refuses, so the caller adds no message. The gates read level, fame and rank
 * from the global player, so that must be set up before they are called.
 */
#include "app/helper/go_to.h"

#include <algorithm>
#include <string>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/ranking.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/links.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::logic {

namespace {

constexpr int first_place = 3;  // the tier

bool ranked(const char* if_not) {
  if (hasPlace()) return true;
  // The number comes from row 2, one below first_place, so a change of the tier moves the number
  // in the toast with it. That row must exist.
  upward::toast(LANG(if_not, {{"num", csv::ranking(first_place - 1)->direct_value}}));  // as many fans lead there at once
  return false;
}
bool matchOpens() { return levelOpens(feature::match); }
// The level is asked first and && stops at a refusal, so the player sees one toast and not two.
bool arenaOpens() { return levelOpens(feature::investors) && fameOpens(feature::investors); }

struct Way {
  int code;
  // If this is empty, openNewLayer goes to links::toLoading with the map and names below.
  Back window;
  std::string_view parent = {}, child = {};  // or a building
  bool company = false;                      // of the company's map; else of the district
  // Null lets the way through without a check.
  bool (*gate)() = nullptr;
};
const Way ways[] = {
    {1, doors::boxes.back()},
    {2, doors::awards.back()},
    {3, {}, "panel_studio", "panel_technical"},
    {4, doors::gameMatch.back(), "", "", false, matchOpens},
    {5, {}, "main_city", "panel_npc", true},
    {6, {}, "panel_studio", "panel_laboratory"},
    {7, doors::market.back()},
    {8, {}, "main_city", "panel_npc", true},
    {9, doors::rankings.back(), "", "", false, rankOpens},
    {10, {}, "panel_studio", "panel_recover"},
    {11, {}, "panel_studio", "panel_restaurant"},
    {12, doors::welfare.back()},
    {13, {}, "main_city", "panel_decorate_buttom/decorate_shop", true},
    {14, doors::missions.back(false)},
    {15, {}, "panel_studio", "panel_trading"},
    {16, {}, "panel_studio", "panel_travel"},
    {17, {}, "panel_studio", "panel_game"},
    {18, doors::worldMission.back()},
    {19, {}, "main_city", "studio_1", true},
    {20, doors::saleLayer.back()},
    {22, doors::investorMatch.back(), "", "", false, arenaOpens},
    {23, doors::worldShop.back()},
    {24, doors::investorShop.back()},
};

}  // namespace

bool levelOpens(int feature) {
  // The feature needs a row in "system_unlock", also for fameOpens.
  const auto level = csv::system_unlock(feature)->lv;
  if (global->player.level() >= level) return true;
  upward::toast(LANG("SYSTEM_UNCLOCK_LV", {{"num", level}}));
  return false;
}

bool fameOpens(int feature) {
  const auto fame = csv::system_unlock(feature)->prestige;
  if (global->player.fame() >= fame) return true;
  upward::toast(LANG("SYSTEM_UNCLOCK_P", {{"num", fame}}));
  return false;
}

bool hasPlace() { return global->player.rank_id() >= first_place; }
bool rankOpens() { return ranked("RANK_OPEN_FAIL"); }
// As with the arena, a level that is too low hides the message about the rank.
bool marketOpens() { return levelOpens(feature::market) && ranked("MARKET_NOT_OPEN"); }

void openNewLayer(int code) {
  removeChildPop();
  const auto way = std::ranges::find(ways, code, &Way::code);
  // A code without a row, such as 21, ends here silently, and a refused gate ends here after its
  // toast. In both cases the windows are already closed.
  if (way == std::end(ways) || (way->gate && !way->gate())) return;
  if (way->window)
    way->window.open();
  else
    links::toLoading({.company = way->company, .parent = std::string(way->parent), .child = std::string(way->child)});
}

void removeChildPop() {
  if (!running()) return;
  // The children are fetched before the loop, because removing windows changes what the scene
  // holds.
  const auto children = running()->children();
  for (const auto& child : children)
    if (auto* window = dynamic_cast<PopupLayer*>(child.get()); window && window->name() != "_waiting_") {
      // Must be cleared before removePopSelf(), so that the window has nothing left to return to
      // when it goes.
      window->back = {};  // nor does the one before it come back
      window->removePopSelf();
    }
}

void openBtnMore(bool open) {
  // In a scene that is not a hub this does nothing.
  if (auto* hub = dynamic_cast<links::Hub*>(app.getCurScene())) hub->openBtnMore(open);
}

}  // namespace helper::logic
