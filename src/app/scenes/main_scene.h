// The company's hub: its map, the bar across the top, and a button for each feature.
#pragma once

#include <string>

#include "app/module/city/main_city.h"
#include "app/module/city/main_rord_win.h"
#include "app/scenes/hub_scene.h"

class MainScene final : public HubScene {
 public:
  MainScene(const std::string& parent, const std::string& child);  // a building to begin at, or none

  stage::Ref<MainCityNew> main_city;
  stage::Ref<MainRordWin> main_rord;  // only if the settings say so

  void press(std::string_view button) override;
  void scrollToBuild(const helper::links::Place& place) override { main_city->scrollToBuild(place.child); }
  void onBtnStudio(int no) override;

  // ---- What the model says ----
  void showStaffEvent(int64_t employee) override { main_layout.showStaffEvent(employee); }
  void resetStudio() override { main_city->plots->resetStudio(); }
  void refalshStudio(const LogicMsg_pb::CompanyInfo& studio) override { main_city->refalshStudio(studio); }
  void hideStudio(bool hide) override { main_city->hideStudio(hide); }
  void employeeHideShow(const LogicMsg_pb::EmployeeInfo& employee) override { main_city->walkers->employeeHideShow(employee); }
  bool startMoveStaff(int64_t id) override { return main_city->walkers->startMoveStaff(id); }
  void startMoveStaffToBooth(const LogicMsg_pb::StallInfo& stall) override { main_city->walkers->startMoveStaffToBooth(stall); }
  void startMoveBuy(const LogicMsg_pb::MissionInfo& order) override { main_city->walkers->startMoveBuy(order); }
  void startMovePapa() override { main_city->walkers->startMovePapa(); }
  void addPlayerEventTrouble() override { main_city->protest->addPlayerEventTrouble(); }
  void startMoveCeo() override { main_city->walkers->startMoveCeo(); }

 private:
  void onEnter() override;
  void onEntered() override;
  void refresh() override;
  void onBtnTask();
  void openComic();
  void resumeGuide();  // the tutorial goes on here
};
