// The company's map behind the buttons of its hub: studios with their own staff, street life, and what a tap opens.
#pragma once

#include <memory>
#include <string_view>

#include "app/component/map_view.h"
#include "app/component/town.h"
#include "app/module/city/booths.h"
#include "app/module/city/plots.h"
#include "app/module/city/projects.h"
#include "app/module/city/protest.h"
#include "app/module/city/walkers.h"
#include "app/net/commands/event.h"
#include "app/net/listens.h"
#include "app/system/game_scene.h"

class MainCityNew final : public stage::Node, public Orientable, private Listens {
 public:
  MainCityNew();
  ~MainCityNew() override;

  stage::Ref<Town> scroll_child;      // the map
  stage::Ref<MapView> scroll_parent;  // the window onto it
  std::unique_ptr<Walkers> walkers;   // who is on it
  std::unique_ptr<Plots> plots;
  std::unique_ptr<Booths> booths;
  std::unique_ptr<Projects> projects;  // what is made there
  stage::Ref<Protest> protest;

  void initCompanyInfor();                                     // draws every studio
  void refalshStudio(const LogicMsg_pb::CompanyInfo& studio);  // as the model knows it
  void hideStudio(bool hide);                                  // the second zone
  // To a building, by its name: "panel_npc", "panel_decorate_buttom/decorate_shop", "studio_3". False: there is none.
  bool scrollToBuild(std::string_view name, bool ring = true);
  void ring(Walker& who);       // a tap there is for him, whatever hangs over him
  void scrollToCenter(int no);  // a studio, clear of its window

  void keepReadable(stage::Node& label);  // it grows and shrinks less than the map

 private:
  void onEnter() override;
  void onExit() override;
  void layoutRevise() override;
  void initDecorate();
  void listenToStudios();

  // ---- Taps ----
  bool onTouchLocation(stage::Point on_map);
  bool onAsked();
  bool hasSign(int no, stage::Point world) const;  // over a studio
  bool hangsOver(const stage::Node& whose, stage::Point world) const;
  void onStudio(int no);
  void onBtnBuild(int no);
  void onBtnWork(int no);
  bool onLandmark(stage::Point on_map);
  void onBtnShopCar();
  void onBtnTaskCar();
  void onBtnWorldMission();
  void onBtnCeoBg();
  void onBtnFountain();

  Hold wish_{*this, {FOUNTAIN_GET}, {.coins = false, .spinner = true, .no_dim = true}};  // one at a time
  stage::Ref<stage::Node> news_, missions_;                                              // something new at the board, and at the sign
  static inline bool notices_read_ = false, world_tasks_read_ = false;                   // since the client started, whoever plays
};
