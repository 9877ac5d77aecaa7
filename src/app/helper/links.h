// The ways through the game: into the two hubs, to a building in them, and to the shop.
//
//   helper::links::toLoading({.parent = "main_city", .child = "panel_npc"});     the company's map, moved to its visitors
//   helper::links::toLoading({.company = false});                                 the district, behind the clouds
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "app/system/args.h"

namespace config_msg {
class MissionRewardList;
}

namespace helper::links {

struct Place {
  bool company = true;                  // "MainScene"; else the district, "ZoneScene"
  std::string parent = {}, child = {};  // a building there
  int level = 0;
  int64_t friend_id = 0;  // whose district; 0: the player's own
};

// A hub moves its map to a building. Scenes that can do it derive from this.
class Hub {
 public:
  virtual ~Hub() = default;
  virtual void scrollToBuild(const Place& place) = 0;
  virtual void press(std::string_view button) = 0;
  virtual void openBtnMore(bool open) = 0;  // its drawer, or closes it
  virtual void resumeBackScene() = 0;       // its music, from the start
  virtual void onBtnStudio(int no) {}       // its map moves to a studio, if it has any
};

void resumeTune();                                        // the running hub's, from the start
void toLoading(const Place& place, bool direct = false);  // moves the running hub, or changes hubs
void toTalentMarket();                                    // or to its plot
// At once, or behind the clouds; one change at a time. A scene that fails to come leaves the player where he is.
void toReplaySence(std::string_view scene, const Args& args = {}, bool direct = false);
void toMain();

void toPayMent(int shop_type);  // the shop, once the company is large enough for it; 0: as it opens
void toEnergyBuy(std::function<void()> closed = {});
void toNotice(bool is_auto_pop = false);
void popReward(const config_msg::MissionRewardList& rewards, const std::string& title, const std::string& text);
void toTreasure();
void toFriend();  // the friends on a screen of their own
// Whom to talk to, the scene to come back to, and true: guild links lead nowhere.
void toChat(const std::string& target, const std::string& back_scene, bool avoid_link = false);

}  // namespace helper::links
