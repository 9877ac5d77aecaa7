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
  void showStaffEvent(int64_t employee = 0) override;
  void resetStudio() override { main_city->plots->resetStudio(); }

 private:
  void onEnter() override;
  void onEntered() override;
  void refresh() override;
  void onBtnTask();
  void openComic();
  void resumeGuide();  // the tutorial goes on here
};
