#include "app/helper/go_to.h"

#include <string>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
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

bool rankOpens() {
  if (global->player.rank_id() >= 3) return true;
  upward::toast(LANG("RANK_OPEN_FAIL"));
  return false;
}
bool matchOpens() { return levelOpens(feature::match); }
bool arenaOpens() { return levelOpens(feature::investors) && fameOpens(feature::investors); }

struct Way {
  int code;
  std::string_view module;                   // a window
  std::string_view parent = {}, child = {};  // or a building
  bool company = false;                      // of the company's map; else of the district
  bool (*gate)() = nullptr;
};
constexpr Way ways[] = {
    {1, doors::boxes.path},
    {2, "app.module.achieve.AchieveWall"},
    {3, "", "panel_studio", "panel_technical"},
    {4, doors::gameMatch.path, "", "", false, matchOpens},
    {5, "", "main_city", "panel_npc", true},
    {6, "", "panel_studio", "panel_laboratory"},
    {7, doors::market.path},
    {8, "", "main_city", "panel_npc", true},
    {9, doors::rankings.path, "", "", false, rankOpens},
    {10, "", "panel_studio", "panel_recover"},
    {11, "", "panel_studio", "panel_restaurant"},
    {12, doors::welfare.path},
    {13, "", "main_city", "panel_decorate_buttom/decorate_shop", true},
    {14, "app.module.task.Task"},
    {15, "", "panel_studio", "panel_trading"},
    {16, "", "panel_studio", "panel_travel"},
    {17, "", "panel_studio", "panel_game"},
    {18, doors::worldMission.path},
    {20, doors::saleLayer.path},
    {22, doors::investorMatch.path, "", "", false, arenaOpens},
    {23, doors::worldShop.path},
    {24, doors::investorShop.path},
};

}  // namespace

bool levelOpens(int feature) {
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

void openNewLayer(int code) {
  removeChildPop();
  for (const Way& way : ways) {
    if (way.code != code || (way.gate && !way.gate())) continue;
    if (!way.module.empty())
      openModule(way.module);
    else
      links::toLoading({.company = way.company, .parent = std::string(way.parent), .child = std::string(way.child)});
  }
}

void removeChildPop() {
  if (!running()) return;
  const auto children = running()->children();
  for (const auto& child : children)
    if (auto* window = dynamic_cast<PopupLayer*>(child.get()); window && window->name() != "_waiting_") {
      window->back = {};  // nor does the one before it come back
      window->removePopSelf();
    }
}

void openBtnMore() {
  if (auto* hub = dynamic_cast<links::Hub*>(app.getCurScene())) hub->openBtnMore();
}

}  // namespace helper::logic
