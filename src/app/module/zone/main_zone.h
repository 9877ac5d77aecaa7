// The district's map behind the buttons of its hub: the player's houses, or a friend's, and what a tap on each opens.
#pragma once

#include <string_view>

#include "app/component/district.h"
#include "app/component/map_view.h"
#include "app/net/listens.h"
#include "app/system/game_scene.h"
#include "proto/building.pb.h"
#include "proto/salon.pb.h"

class MainZone final : public stage::Node, public Orientable, protected Listens {
 public:
  explicit MainZone(int64_t friend_id = 0);

  stage::Ref<District> scroll_child;
  stage::Ref<MapView> scroll_parent;

  // "panel_technical". With a level it says up to which one the house has to grow. False: there is none.
  bool scrollToBuild(std::string_view house, int level = 0);
  void reflashZoneInfor(int64_t friend_id);  // whose houses are shown; 0: the player's own

 private:
  using Building = LogicMsg_pb::BuildingInfo;
  void attached() override { hear(); }
  void detached() override { hush(); }
  void landScapeLayoutRevise() override { revise(); }
  void portraitLayoutRevise() override { revise(); }
  void revise();
  void limit();

  void drawAll();
  void drawHouse(std::string_view house, const Building* building);
  void showPlot(std::string_view house);
  void showProgress(std::string_view house, const Building& building);
  void changed(const Building& building);

  bool onTouchLocation(stage::Point on_map);
  void onHouse(const std::string& house, int id);
  void onClickBuild(const std::string& house, const Building* building);
  void toLeague();
  void onCandidates(const LogicMsg_pb::SalonItemInfoList& candidates);

  int64_t friend_id_;
  int last_lv_;
};
