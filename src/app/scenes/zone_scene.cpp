/*
 * Shows a district on the hub, either the player's own or a friend's, and decides how to move
 * between them. The constructor only stores the house and its level; onEnter() sets up the hub and
 * its buttons, and onEntered() scrolls to the house once the greeting and the guide have had their
 * turn. A friend's id above 0 is the mark of a foreign district throughout, and reflashZoneInfor()
 * passes it to the bar, the layout and the map together.
 */
#include "app/scenes/zone_scene.h"

#include "app/app.h"
#include "app/component/map_zoom.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/pop.h"
#include "app/helper/icons.h"
#include "app/system/upward.h"

using namespace stage;

ZoneScene::ZoneScene(const std::string& parent, const std::string& child, int level, int64_t friend_id)
    : HubScene("ZoneScene", "district"), main_zone(make<MainZone>(friend_id)), house_(child), level_(level) {
  add(main_zone, -100);
}

void ZoneScene::onEnter() {
  enterHub(*main_zone->scroll_parent, main_zone->friendId());
  main_node->child<Label>("img_zone/txt")->setText(LANG("MAIN_IMG_BACK"));
  for (const char* way : {"img_zone/img", "img_back/img"}) {  // to the company
    const auto picture = main_node->child<Sprite>(way);
    picture->setPicture(helper::logic::getStudioPath(1));
    picture->setScale(1.33f);  // as high as an icon, and wider
  }
  main_node->setVisible(upward::isForceOver());
  // The timer is needed only if the buttons start hidden; it looks five times a second for the
  // guide step that brings them back.
  if (!main_node->visible())  // the tutorial may end here
    every(0.2f, [this] {
      if (global->guide.isGuideEndById(app.config.game.FORCE_END_ID)) main_node->setVisible(true);
    });
  add(make<MapZoom>(*main_zone->scroll_parent), -50);
  if (main_zone->friendId() > 0) reflashZoneInfor(main_zone->friendId());
}

void ZoneScene::onEntered() {
  welcome();
  auto& guide = global->guide;
  const bool led = guide.slg_getGuideStep();
  if (!led) guide.checkFunGuide();
  if (!house_.empty()) main_zone->scrollToBuild(house_, level_);  // last: he is here for it, wherever an arrow points
  // While a guide step is running, its event goes out and the waiting windows are left for another
  // time.
  if (led) return global->done("district.entered");
  global->pop.showPopLayer();  // what waited for a window that has gone with the scene before
}

void ZoneScene::scrollToBuild(const helper::links::Place& place) {
  // The order of the cases matters. With friend 7 on the screen, a place with friend_id 9 reloads
  // the data in this scene, one with 0 starts the scene anew for the player's own district, and
  // the plain scroll is reached only at home.
  if (place.friend_id > 0) return reflashZoneInfor(place.friend_id);
  if (main_zone->friendId() > 0) return helper::links::toReplaySence("ZoneScene", {place.parent, place.child, place.level, place.friend_id});  // home
  main_zone->scrollToBuild(place.child, place.level);
}

void ZoneScene::reflashZoneInfor(int64_t friend_id) {
  top_bar->reflashZoneInfor(friend_id);
  main_layout.reflashZoneInfor(friend_id);
  main_zone->reflashZoneInfor(friend_id);
}

void ZoneScene::press(std::string_view button) {
  if (button == "img_zone" || button == "img_back") return helper::links::toLoading({});
  // img_task is dropped here and doesn't reach HubScene.
  if (button != "img_task") HubScene::press(button);
}

SCENE("ZoneScene", ZoneScene, std::string, std::string, int, int64_t);
