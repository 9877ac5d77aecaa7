// The district's hub: the same buttons above the houses of the player, or of a friend.
#pragma once

#include <string>

#include "app/module/zone/main_zone.h"
#include "app/scenes/hub_scene.h"

class ZoneScene final : public HubScene {
 public:
  // A house to begin at, how far it ought to grow, and whose district it is; 0: the player's own.
  ZoneScene(const std::string& parent, const std::string& child, int level, int64_t friend_id);

  stage::Ref<MainZone> main_zone;

  void press(std::string_view button) override;
  void scrollToBuild(const helper::links::Place& place) override;
  void reflashZoneInfor(int64_t friend_id);  // another one's

 private:
  void onEnter() override;
  void onEntered() override;
  std::string house_;
  int level_;
};
