// The ways through the game: into the two hubs, to a building in them, and to the shop.
//
//   helper::links::toLoading({.parent = "main_city", .child = "panel_npc"});     the company's map, moved to its visitors
//   helper::links::toLoading({.company = false});                                 the district, behind the clouds
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "app/system/args.h"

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
  virtual void openBtnMore() = 0;      // its drawer, if it is closed
  virtual void resumeBackScene() = 0;  // its music, from the start
  virtual void onBtnStudio(int no) {}  // its map moves to a studio, if it has any
};

void resumeTune();                                        // the running hub's, after a window with one of its own
void toLoading(const Place& place, bool direct = false);  // moves the running hub, or changes hubs
// At once, or behind the clouds; one change at a time. A scene that fails to come leaves the player where he is.
void toReplaySence(std::string_view scene, const Args& args = {}, bool direct = false);
void toMain();

void toPayMent(int tab);  // the shop, once the company is large enough for it
void toEnergyBuy(std::function<void()> closed = {});
void toNotice(bool is_auto_pop = false);
void popReward(const Args& args);  // rewards and two texts
void toTreasure();
void toFriend();                // the friends on a screen of their own
void toChat(const Args& args);  // whom to talk to, the scene to come back to, and 1: guild links lead nowhere

}  // namespace helper::links
