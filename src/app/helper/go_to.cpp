#include "app/helper/go_to.h"

#include <array>
#include <memory>
#include <vector>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/armature.h"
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
bool matchOpens() { return levelOpens(4); }
bool arenaOpens() { return levelOpens(17) && fameOpens(17); }

struct Way {
  int code;
  std::string_view module;                   // a window
  std::string_view parent = {}, child = {};  // or a building
  bool company = false;                      // of the company's map; else of the district
  bool (*gate)() = nullptr;
};
constexpr Way ways[] = {
    {1, "app.module.box.BoxList"},
    {2, "app.module.achieve.AchieveWall"},
    {3, "", "panel_studio", "panel_technical"},
    {4, "app.module.match.GameMatch", "", "", false, matchOpens},
    {5, "", "main_city", "panel_npc", true},
    {6, "", "panel_studio", "panel_laboratory"},
    {7, "app.module.rank.MarketRankLayer"},
    {8, "", "main_city", "panel_npc", true},
    {9, "app.module.rank.AllRankLayer", "", "", false, rankOpens},
    {10, "", "panel_studio", "panel_recover"},
    {11, "", "panel_studio", "panel_restaurant"},
    {12, "app.module.welfare.Welfare"},
    {13, "", "main_city", "panel_decorate_buttom/decorate_shop", true},
    {14, "app.module.task.Task"},
    {15, "", "panel_studio", "panel_trading"},
    {16, "", "panel_studio", "panel_travel"},
    {17, "", "panel_studio", "panel_game"},
    {18, "app.module.worldmission.WorldMission"},
    {20, "app.module.studio.SaleLayer"},
    {22, "app.module.investors.InvestorMatch", "", "", false, arenaOpens},
    {23, "app.module.worldmission.WorldShop"},
    {24, "app.module.investors.InvestorShop"},
};

struct Resources {
  std::string_view scene, sheets;
  std::vector<std::string_view> armatures;
  float rest;  // seconds until the clouds open
};
const Resources& resourcesOf(std::string_view scene) {
  static const std::array all = {
      Resources{"MainScene",
                "MainCity",
                {"dzggp", "penquan01", "penquan02", "shangdianche", "decorate_light", "studio_0_jing", "facaishu", "jiashan", "rongyuqiang"},
                0},
      Resources{"ZoneScene", "Zone", {"penquan33", "penquan02"}, 0.2f}};
  return scene == all[1].scene ? all[1] : all[0];
}

void openClouds() {
  const auto curtain = app.getNotifyChild("qiehuan_yun");
  if (!curtain) return;
  const auto& game = app.config.game;
  if (const auto clouds = curtain->find<Figure>("armature_qiehuan")) {
    clouds->setSpeed(float(game.ARMATURE_COMM_SPEED_ADD));
    clouds->play("play2", false);
  }
  if (const auto runner = curtain->find("jiazai")) runner->remove();
  curtain->run(wait(float(52. / game.ZHEN_TIME / game.ARMATURE_COMM_SPEED_ADD)).then(removeSelf()));
}

// One armature after the other, then the sheets up to the first gap.
void preload(const Resources& all, size_t next, std::function<void()> done) {
  if (next < all.armatures.size()) return armature::preload(all.armatures[next], [&all, next, done = std::move(done)] { preload(all, next + 1, done); });
  for (int n = 0; loadSheet(std::string(all.sheets) + std::to_string(n)); ++n) {
  }
  guarded("scene", done);  // the clouds open in every case
  if (all.rest > 0)
    after(all.rest, openClouds);
  else
    openClouds();
}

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
    if (auto* window = dynamic_cast<PopupLayer*>(child.get()); window && window->name() != "_waiting_") window->removePopSelf();
}

void openBtnMore() {
  if (auto* hub = dynamic_cast<links::Hub*>(app.getCurScene())) hub->openBtnMore();
}

void loadRes(std::string_view scene, std::function<void()> done) {
  armature::removeAllNowArmature();
  preload(resourcesOf(scene), 0, std::move(done));
}

std::optional<std::string> getGameTip() {
  std::vector<int> known;
  for (int i = 1; i <= 100; ++i)
    if (lang::has("LOADING_TIPS" + std::to_string(i))) known.push_back(i);
  if (known.empty()) return {};
  return "<rb>Tip: " + LANG("LOADING_TIPS", known[size_t(random(0, int(known.size()) - 1))]);
}

}  // namespace helper::logic
