#include "app/helper/clouds.h"

#include <algorithm>
#include <array>
#include <vector>

#include "app/app.h"
#include "app/component/district.h"
#include "app/component/street_life.h"
#include "app/component/town.h"
#include "app/config/config.h"
#include "app/helper/armature.h"
#include "app/system/loading.h"
#include "stage/large.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::logic {

namespace {

constexpr const char* curtain_name = "qiehuan_yun";
constexpr float covered = 1387;  // points, the longer way

struct Resources {
  std::string_view scene, sheets;
  std::vector<std::string> map;  // what it is drawn with
  std::function<bool()> (*ahead)();
  void (*traffic)();
  std::vector<std::string_view> armatures;
  float rest;  // seconds until the clouds open
};
const Resources& resourcesOf(std::string_view scene) {
  static const std::array all = {
      Resources{"MainScene",
                "MainCity",
                {"map", "floor", "shadow"},
                Town::ahead,
                openTraffic,
                {"dzggp", "penquan01", "penquan02", "shangdianche", "decorate_light", "studio_0_jing", "facaishu", "jiashan", "rongyuqiang"},
                0},
      Resources{"ZoneScene", "Zone", {"district", "district_shadow"}, District::ahead, [] {}, {"penquan33", "penquan02"}, 0.2f}};
  return scene == all[1].scene ? all[1] : all[0];
}

void openClouds() {
  const auto curtain = app.getNotifyChild(curtain_name);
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

// The map, one step of it in a frame.
void preload(const Resources& all, std::function<bool()> ahead, std::function<void()> done) {
  bool more = false;
  guarded("map", [&] { more = ahead(); });
  if (more)
    after(0, [&all, ahead = std::move(ahead), done = std::move(done)] { preload(all, ahead, done); });
  else
    after(0, [&all, ahead = std::move(ahead), done = std::move(done)] {
      guarded("traffic", all.traffic);
      after(0, [&all, ahead, done] { preload(all, 0, [ahead, done] { done(); }); });
    });
}

}  // namespace

void readMap(std::string_view scene) { readAhead(resourcesOf(scene).map); }

void closeClouds(std::string_view scene) {
  readMap(scene);
  const auto& game = app.config.game;
  const bool lying = view().lying();
  if (const auto opening = app.getNotifyChild(curtain_name)) opening->setName("");  // of the change before; it goes by itself
  const auto curtain = make<Node>();
  curtain->setName(curtain_name);
  curtain->setPosition(view().centre());
  const auto clouds = armature::createByName(lying ? "qiehuan" : "qiehuan2", {}, game.ARMATURE_COMM_SPEED_ADD);
  clouds->setName("armature_qiehuan");
  clouds->setScale(std::max({1.f, view().size.w / covered, view().size.h / covered}));
  clouds->play(0, false);
  curtain->add(clouds, 1);
  const auto runner = armature::createByName("jiazai", {}, game.ARMATURE_COMM_SPEED);
  runner->setName("jiazai");
  runner->setPosition(0, lying ? -300 : -500);
  runner->play("stand");
  curtain->add(runner, 2);
  app.addNotifyChild(curtain);
}

void removeClouds() {
  if (const auto curtain = app.getNotifyChild(curtain_name)) curtain->remove();
}

void loadRes(std::string_view scene, std::function<void()> done) {
  after(0, [&all = resourcesOf(scene), done = std::move(done)] {
    armature::removeAllNowArmature();
    after(0, [&all, done] { preload(all, all.ahead(), done); });
  });
}

std::optional<std::string> getGameTip() {
  const auto tip = loadingTip();
  return tip ? std::optional("<rb>Tip: " + *tip) : std::nullopt;
}

}  // namespace helper::logic
