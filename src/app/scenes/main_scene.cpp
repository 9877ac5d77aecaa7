/*
 * Builds the scene on the city map and directs the player's arrival: the constructor puts the map
 * in, onEnter() hands it to the hub, and onEntered() asks for the notices and takes up the
 * tutorial. Buttons come in through press(), which handles a few itself and passes the rest to
 * HubScene. The task button asks main_layout who has an event, then finds that figure and brings
 * the map to it.
 */
#include "app/scenes/main_scene.h"

#include "app/app.h"
#include "app/config/config.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/music.h"
#include "app/module/main/doors.h"
#include "app/net/commands/announcement.h"

using namespace stage;

MainScene::MainScene(const std::string& parent, const std::string& child) : HubScene("MainScene", "company"), main_city(make<MainCityNew>()) {
  add(main_city, -100);
  // The name is captured by value, since the reference need not outlive the constructor and the
  // scroll comes half a second later.
  if (!child.empty()) after(0.5f, [this, child] { main_city->scrollToBuild(child); });
}

void MainScene::onBtnStudio(int no) { main_city->scrollToBuild(fmt::format("studio_{}", no)); }

void MainScene::onEnter() {
  enterHub(*main_city->scroll_parent);
  every(1, [this] { showStaffEvent(); });
  if (app.config.game.IS_OPEN_ROLD) add(main_rord = make<MainRordWin>(*main_city), 1);
  // The exchange runs first, so newcomer is used up even when the guide's check then keeps the
  // comic closed.
  if (std::exchange(global.newcomer, false) && !global->guide.isGuideOver(1)) openComic();
}

void MainScene::onEntered() {
  if (welcome()) after(0.5f, [] { app.net.send<NOTICE_INFO_LIST>(); });
  after(0.1f, [this] { resumeGuide(); });  // some lessons point at people, who take their places on the map in its first moment
}

// Over everything; the tutorial begins below it, and is silent so long.
void MainScene::openComic() {
  const auto comic = Registry<PopupLayer>::all().find(doors::comic.path);
  if (comic == Registry<PopupLayer>::all().end()) return;
  add(comic->second({}), 99999999);
  helper::music::playMusic("guide", true);
  after(6, [this] { resumeBackScene(); });
  global->guide.delay_play_music = true;
}

void MainScene::resumeGuide() {
  auto& guide = global->guide;
  if (std::exchange(guide.change_scene, false)) main_city->initCompanyInfor();
  guide.isForceOver() ? guide.slg_startGuide() : global->done("company.entered");
}

void MainScene::refresh() {
  HubScene::refresh();
  main_city->initCompanyInfor();
}

void MainScene::press(std::string_view button) {
  if (button == "img_zone") return helper::links::toLoading({.company = false});
  // main_rord stays empty if the settings leave it out; the button then goes on to HubScene.
  if (button == "img_rank" && main_rord) return main_rord->toggle();
  button == "img_task" ? onBtnTask() : HubScene::press(button);
}

void MainScene::showStaffEvent(int64_t employee) { main_layout.showStaffEvent(employee); }

// To the one who needs something, or brings it.
void MainScene::onBtnTask() {
  const int64_t id = main_layout.staffWithEvent();
  // A negative id means that no one has an event, and papa_npc takes the place. The cast below
  // gives null for a node that isn't there as well as for one that is no Walker.
  const auto found = id < 0 ? main_city->scroll_child->seek("papa_npc") : global->employee.EmployeeNode(id);
  auto* figure = dynamic_cast<Walker*>(found.get());
  if (!figure || !figure->parent()) return;
  MapView& map = *main_city->scroll_parent;
  // Divided by the zoom, the shift keeps its size on the screen: 100 map units at zoom 1, 50 at
  // zoom 2.
  map.scrollToCenter(figure->position() + Point{0, 100 / map.zoom()});  // his thanks stand clear of what tells the reward
  main_city->ring(*figure);
}

SCENE("MainScene", MainScene, std::string, std::string);
