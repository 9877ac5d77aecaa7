// Players who protest in front of the company: the crowd on the map, and what happens when the player has chosen how to settle it.
#pragma once

#include <string_view>

#include "app/component/town.h"
#include "app/net/listens.h"

class Protest final : public stage::Node, Listens {
 public:
  explicit Protest(Town& town);  // they are there already, if the player's flag says so
  void addPlayerEventTrouble();
  bool onTouchLocation(stage::Point on_map);

 private:
  void attached() override { hear(); }
  void detached() override { hush(); }
  void look();
  void settle(int way);
  // One of the company's people sets out after so many seconds. The fight begins when the leader arrives.
  void startMoveStaffToTrouble(float delay, std::string_view armature, std::initializer_list<const char*> legs, bool leads);
  void fight();
  void end();  // the result is shown, and they go home
  Town& town_;
  int status_ = 0;  // of the flag, when he last looked
};
