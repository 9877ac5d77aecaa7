// The company's hub: its map, the bar across the top, and a button for each feature.
#pragma once

#include <string>

#include "app/component/main_layout.h"
#include "app/component/top_bar.h"
#include "app/helper/links.h"
#include "app/module/city/main_city.h"
#include "app/system/game_scene.h"

class MainScene final : public GameScene, public helper::links::Hub {
 public:
  MainScene(const std::string& parent, const std::string& child);  // a building to begin at, or none

  stage::Ref<MainCityNew> main_city;
  stage::Ref<TopBar> top_bar;
  MainLayout main_layout;

  void scrollToBuild(const helper::links::Place& place) override { main_city->scrollToBuild(place.child); }
  void openBtnMore() override {
    if (!main_layout.drawerOpen()) main_layout.onBtnMore();
  }

  // ---- What the model says ----
  void checkRed() override;
  void isOpenSoon() override { main_layout.isOpenSoon(); }
  void emailOpenEvent(bool hide) override { main_layout.emailOpenEvent(hide); }
  void btnStateChange(int event, int before) override { main_layout.btnStateChange(event, before); }
  void btnQuestion(int open, int id, int status) override { main_layout.btnQuestion(open, id, status); }
  void showStaffEvent() override { main_layout.showStaffEvent(); }
  void resetStudio() override { main_city->plots->resetStudio(); }
  void refalshStudio(const LogicMsg_pb::CompanyInfo& studio) override { main_city->refalshStudio(studio); }
  void hideStudio(bool hide) override { main_city->hideStudio(hide); }
  void employeeHideShow(const LogicMsg_pb::EmployeeInfo& employee) override { main_city->walkers->employeeHideShow(employee); }
  bool startMoveStaff(int64_t id) override { return main_city->walkers->startMoveStaff(id); }
  void startMoveStaffToBooth(const LogicMsg_pb::StallInfo& stall) override { main_city->walkers->startMoveStaffToBooth(stall); }
  void startMoveBuy(const LogicMsg_pb::MissionInfo& order) override { main_city->walkers->startMoveBuy(order); }
  void startMovePapa() override { main_city->walkers->startMovePapa(); }
  void startMoveCeo() override { main_city->walkers->startMoveCeo(); }

 private:
  void onEnter() override;
  void onEntered() override;
  void landScapeLayoutRevise() override { main_layout.baseLayout(); }
  void portraitLayoutRevise() override { main_layout.baseLayout(); }
  void press(std::string_view button);
  void onBtnTask();
  void openComic();
  void resumeGuide();  // the tutorial goes on here
  void refresh();
};
