// The district's map behind the buttons of its hub: the player's houses, or a friend's, and what a tap on each opens.
#pragma once

#include <set>
#include <string>
#include <string_view>

#include "app/component/district.h"
#include "app/component/map_view.h"
#include "app/module/zone/makes.h"
#include "app/net/listens.h"
#include "app/system/game_scene.h"
#include "proto/restaurant.pb.h"
#include "proto/zone.pb.h"

class MainZone final : public stage::Node, public Orientable, protected Listens {
 public:
  explicit MainZone(int64_t friend_id = 0);

  stage::Ref<District> scroll_child;
  stage::Ref<MapView> scroll_parent;

  // "panel_technical". With a level it says up to which one the house has to grow. False: there is none.
  bool scrollToBuild(std::string_view house, int level = 0);
  void reflashZoneInfor(int64_t friend_id);  // whose houses are shown; 0: the player's own

  int64_t friendId() const { return friend_id_; }
  stage::Ref<stage::Node> panelOf(int building) const;  // none: it has no door, and never changes
  // What hangs on the map is as large as this on the screen, with the map at its smallest and at its largest.
  void keepReadable(stage::Node& label, float least, float most);
  enum Sign : uint8_t { plot, title, state, goods };  // what it tells of the house
  void makeWay(stage::Node& plate, Sign sign) { plates_.push_back({stage::Weak<stage::Node>(&plate), plate.position(), sign}); }

 private:
  using Building = LogicMsg_pb::BuildingInfo;
  void attached() override;
  void detached() override;
  void layoutRevise() override;
  void listenToHouses();

  // ---- Houses ----
  void reset();    // every plot is free
  void drawAll();  // one house after another, so that no frame waits for all
  void drawHouse(const Building& building);
  void showPlots();
  void placePlates();
  void showPlate(const stage::Node& house, stage::Node& shown, int id);
  void showProgress(const Building& building, const stage::Node& house, stage::Node& shown);
  void showClosed(const Building& building, stage::Node& shown);
  void changed(const Building& building, bool hurried);
  void balloons(const std::string& house);

  // ---- Doors ----
  bool onTouchLocation(stage::Point on_map);
  bool visit(const std::string& house, stage::Point at);
  std::string houseOn(const stage::Node& ground) const;
  bool hangsOver(const stage::Node& ground, stage::Point world) const;
  void onNameClick(int id, stage::Point at);
  bool tooSmallFor(const std::string& house) const;  // the company; a toast says so
  int64_t opensAt(int id) const;                     // the level that a house which stands there waits for
  void onDoor(int id, stage::Point at);
  void onClickBuild(int id);
  void toLeague(stage::Point at);
  void onCandidates(const LogicMsg_pb::SalonItemInfoList& candidates);

  int64_t friend_id_;
  int last_lv_;
  std::set<int> is_tip_;            // houses whose builders were seen at work: what comes of it is celebrated
  bool asked_impeachment_ = false;  // how the league's vote ended
  struct Plate {
    stage::Weak<stage::Node> node;
    stage::Point home;
    Sign sign;
  };
  std::vector<Plate> plates_;  // what stands over the houses
  int poller_ = 0;
  Makes makes_{*this};
};
