// The company's map behind the buttons of its hub: studios with their own staff, street life, and what a tap opens.
#pragma once

#include <memory>
#include <string_view>

#include "app/component/map_view.h"
#include "app/component/town.h"
#include "app/module/city/walkers.h"
#include "app/system/game_scene.h"

class MainCityNew final : public stage::Node, public Orientable {
 public:
  MainCityNew();

  stage::Ref<Town> scroll_child;      // the map
  stage::Ref<MapView> scroll_parent;  // the window onto it
  std::unique_ptr<Walkers> walkers;   // who is on it

  void initCompanyInfor();  // draws every studio
  void refalshStudio(const LogicMsg_pb::CompanyInfo& studio);
  void hideStudio(bool hide) { scroll_child->openUpperLobby(!hide); }  // the second zone
  // A building by its name: "panel_npc", "panel_decorate_buttom/decorate_shop", "studio_3". False: there is none.
  bool scrollToBuild(std::string_view name);

 private:
  void landScapeLayoutRevise() override { revise(); }
  void portraitLayoutRevise() override { revise(); }
  void revise();
  bool onTouchLocation(stage::Point on_map);
  void onStudio(int no);
  void drawStudio(const LogicMsg_pb::CompanyInfo& studio);
  void nextStep();  // a bubble over the studio that could make a game
  stage::Ref<stage::Node> bubble_;
};
