#include "app/helper/links.h"

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/zonebuild.h"
#include "app/helper/clouds.h"
#include "app/helper/go_to.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/net/pause.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "proto/config.pb.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::links {

namespace {

int change = 0;        // the latest one; what an earlier one still had in mind is void
bool closing = false;  // the clouds, in front of a scene that is to come
int silence = 0;       // the pause since somebody last left

// No finger reaches the old scene while the new one is on its way, and no news: the new one shows it.
void leave() {
  silence = net::pause();
  SCREEN_LOCK(true);
  pop::holdTouches(true);
}

void enter(std::string_view scene, const Args& args, SceneSwitch how) try {
  closing = false;
  ++change;
  app.enterScene(scene, args, how);
} catch (...) {  // the old one stays; behind clouds it has gone, and comes back
  pop::holdTouches(false);
  SCREEN_LOCK(false);
  net::resume(silence);
  if (!app.getCurScene()) app.enterScene(app.getCurSceneName());
  resumeTune();
  throw;
}

// As when the account changes: whatever else was to come won't.
void enterAtOnce(std::string_view scene, const Args& args, SceneSwitch how) {
  leave();
  logic::removeClouds();
  enter(scene, args, how);
}

void stopAllHere() {
  if (running()) stopAll(*running());
  music::stopAllSounds();
}

}  // namespace

void resumeTune() {
  if (auto* hub = dynamic_cast<Hub*>(app.getCurScene())) hub->resumeBackScene();
}

void toLoading(const Place& place, bool direct) {
  if (app.getCurSceneName() == "LoginScene" && !app.net.is_running) return;  // a tap from before the player was sent there
  const std::string_view scene = place.company ? "MainScene" : "ZoneScene";
  if (app.getCurSceneName() == scene && running() == app.getCurScene()) {
    if (auto* hub = dynamic_cast<Hub*>(app.getCurScene())) hub->scrollToBuild(place);
    return;
  }
  if (!Registry<GameScene>::all().contains(scene)) return upward::toast(LANG("MODULE_NOT_OPEN"));
  stopAllHere();
  toReplaySence(scene, {place.parent, place.child, place.level, place.friend_id}, direct);
}

void toTalentMarket() {
  const bool stands = bool(global->zonebuild.getZone(house::talent_market));
  toLoading({.company = false, .parent = "panel_studio", .child = "panel_technical", .level = stands ? 0 : 1});
}

void toReplaySence(std::string_view scene, const Args& args, bool direct) {
  if (direct) return enterAtOnce(scene, args, {global && global->guide.change_scene ? "" : "shrinkGrow", 0.1f});
  if (std::exchange(closing, true)) return;
  leave();
  logic::closeClouds(scene);
  const auto& game = app.config.game;
  after(65. / game.ZHEN_TIME / game.ARMATURE_COMM_SPEED_ADD, [scene = std::string(scene), args, mine = ++change] {
    if (mine != change) return;
    stage::enter(make<Scene>());  // there is no room for both: the old one goes first
    logic::loadRes(scene, [=] {
      if (mine == change) enter(scene, args, {});
    });
  });
}

void toMain() {
  stopAllHere();
  enterAtOnce("MainScene", {}, {"shrinkGrow"});
}

void toPayMent(int shop_type) {
  if (logic::levelOpens(feature::shops)) doors::shop(shop_type, {}, 0, 0);
}
void toEnergyBuy(std::function<void()> closed) { doors::buyCoffee(closed); }
void toNotice(bool is_auto_pop) { doors::noticeList(is_auto_pop); }
void popReward(const config_msg::MissionRewardList& rewards, const std::string& title, const std::string& text) { doors::rewards(rewards, title, text); }
void toFriend() { app.enterScene("FriendScene", {}, {"crossFade"}); }
void toChat(const std::string& target, const std::string& back_scene, bool avoid_link) {
  app.enterScene("ChatScene", {target, back_scene, avoid_link}, {"crossFade"});
}
void toTreasure() { upward::toast(LANG("MODULE_NOT_OPEN")); }

}  // namespace helper::links

AT_START(links) {
  upward::toReplaySence = [](std::string_view scene) { helper::links::toReplaySence(scene, {}, true); };
}
