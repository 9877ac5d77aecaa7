// What the district's houses have made, in bubbles over their roofs: a tap collects it. At a friend's it is picked.
#pragma once

#include "app/component/hold.h"
#include "app/net/commands/friend.h"
#include "proto/zone.pb.h"
#include "stage/node.h"

class MainZone;

class Makes final : private Listens {
 public:
  explicit Makes(MainZone& zone);
  using Listens::hear, Listens::hush;

  void buildAnimaPao(int building, bool hidden = false);

 private:
  stage::Ref<stage::Node> bubble(const LogicMsg_pb::MakeInfo& make);
  void onBtnGet(int64_t make, stage::Node& bubble);
  void flyAway(int item, int count);
  MainZone& zone_;
  stage::Weak<stage::Node> choose_sender_;  // the bubble that was tapped last
  Hold pick_{*this, {FRIEND_GARDEN_PICK}, {.coins = false, .spinner = true}};
};
