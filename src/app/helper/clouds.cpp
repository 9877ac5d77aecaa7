/*
 * Covers the change between the two hubs with a curtain of clouds and loads the next hub in small
 * steps behind it. closeClouds hangs up the curtain and starts reading the map; loadRes then
 * queues the steps, runs the caller's `done` and opens the curtain. The functions share no pointer
 * to the curtain but find it by its name, and one timer holds a delayed opening. openAhead queues
 * the same loading without a curtain.
 */
#include "app/helper/clouds.h"

#include <algorithm>
#include <array>
#include <vector>

#include "app/app.h"
#include "app/component/district.h"
#include "app/component/map_art.h"
#include "app/component/street_life.h"
#include "app/component/town.h"
#include "app/config/config.h"
#include "app/global/second_zone.h"
#include "app/helper/armature.h"
#include "stage/large.h"
#include "stage/scene.h"
#include "stage/steps.h"

using namespace stage;

namespace helper::logic {

namespace {

constexpr const char* curtain_name = "qiehuan_yun";
constexpr float covered = 1387;  // points, the longer way
int opening = 0;                 // the timer that opens the clouds

struct Resources {
  std::string_view scene;
  std::vector<std::string> map;  // what it is drawn with
  std::function<bool()> (*map_ahead)();
  std::vector<std::string> (*passers_by)();
  std::vector<std::string_view> armatures;
  std::vector<std::string> sheets;
  float rest;  // seconds until the clouds open
};
// Any name but "ZoneScene" gets the resources of the main scene. The table is static, so the
// queued steps may keep references into it.
const Resources& resourcesOf(std::string_view scene) {
  static const std::array all = {
      Resources{"MainScene",
                {"map", "offices", "floor", "shadow"},
                [] { return Town::ahead(secondZoneIsOpen()); },
                passersBy,
                {"dzggp", "penquan01", "penquan02", "shangdianche", "decorate_light", "studio_0_jing", "facaishu", "jiashan", "rongyuqiang"},
                // of its buttons and counters; the games that visitors think of
                {"parts", "plots", "avator", "ranking", "items", "lose_path", "items_type", "items_subject", "quality"},
                0},
      Resources{
          "ZoneScene", {"district", "district_shadow"}, District::ahead, [] { return std::vector<std::string>(); }, {"penquan33", "penquan02"}, {}, 0.2f}};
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
  // The curtain goes when the opening movement is over. The time is divided by the same speed that
  // the clouds were given above, so a change of that speed shortens or lengthens both.
  curtain->run(wait(float(52. / game.ZHEN_TIME / game.ARMATURE_COMM_SPEED_ADD)).then(removeSelf()));
}

// Whoever holds the answer keeps the map.
std::shared_ptr<void> openBySteps(const Resources& all) {
  // Shared by the step that fills it and by the caller, so what the map function holds outlives
  // the step itself.
  const auto map = std::make_shared<std::function<bool()>>();
  bySteps([&all, map] {
    // Made in the first step and not when queued, and then called until it answers false.
    if (!*map) *map = all.map_ahead();
    return (*map)();
  });
  // The names are gathered at once; only the opening of the figures is spread over steps.
  std::vector<std::string> figures = all.passers_by();
  for (const auto name : all.armatures) figures.push_back(armature::figureOf(name));
  bySteps([figures = std::move(figures)]() mutable { return openSome(figures); });
  for (const auto& sheet : all.sheets)
    bySteps([&sheet] {
      // One sheet a step, so that no single step has to load them all.
      loadSheet(sheet);
      return false;
    });
  return map;
}

void open(const Resources& all, const std::function<void()>& done) {
  // Queued first, so the old figures are dropped before new ones are opened.
  bySteps([] {
    armature::removeAllNowArmature();
    return false;
  });
  // Capturing `map` keeps what was loaded until `done` has had its chance to build the scene from
  // it.
  whenOpened([&all, map = openBySteps(all), done] {
    guarded("scene", done);  // the clouds open in every case
    if (all.rest > 0)
      opening = after(all.rest, openClouds);
    else
      openClouds();
  });
}

}  // namespace

void closeClouds(std::string_view scene) {
  readAhead(resourcesOf(scene).map);
  const auto& game = app.config.game;
  const bool lying = view().lying();
  // An opening still pending from the last change would find the new curtain by its name and open
  // it too early.
  cancel(opening);
  if (const auto before = app.getNotifyChild(curtain_name)) {
    if (before->find("jiazai")) return;  // it hasn't opened yet, and stays
    // Without its name it is no longer found, so openClouds and removeClouds reach only the new
    // curtain.
    before->setName("");                 // it goes by itself
  }
  const auto curtain = make<Node>();
  curtain->setName(curtain_name);
  curtain->setPosition(view().centre());
  const auto clouds = armature::createByName(lying ? "qiehuan" : "qiehuan2", {}, game.ARMATURE_COMM_SPEED_ADD);
  clouds->setName("armature_qiehuan");
  // Grows with the longer side but never shrinks: a view 1600 wide gives about 1.15, one of 1000
  // stays at 1.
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

std::shared_ptr<void> openAhead(std::string_view scene) { return openBySteps(resourcesOf(scene)); }

void whenOpened(std::function<void()> then) {
  // Answers false to run once. The callback itself waits for the next frame.
  const auto enter = [then = std::move(then)] {
    after(0, then);  // in one frame the scene is made, in the next one drawn
    return false;
  };
  bySteps([enter] {
    bySteps(enter);  // behind what the map has asked for
    return false;
  });
}

void removeClouds() {
  if (const auto curtain = app.getNotifyChild(curtain_name)) curtain->remove();
}

void loadRes(std::string_view scene, std::function<void()> done) {
  after(0, [&all = resourcesOf(scene), done = std::move(done)] { open(all, done); });  // the old scene goes first, which takes a frame
}

}  // namespace helper::logic
