// The page on which the members of a league vote on their chairman.
#pragma once

#include "proto/commerce.pb.h"
#include "stage/node.h"

class Impeachment {
 public:
  explicit Impeachment(stage::Node& page);
  void draw(const LogicMsg_pb::LeagueInfo& league, const LogicMsg_pb::LeagueMemberInfo& mine);

 private:
  void offerVote(const LogicMsg_pb::LeagueMemberInfo& mine);
  stage::Ref<stage::Node> page_;
};

// Why the player can't start one now, as a key; null: nothing speaks against it.
const char* keepsFromImpeaching(const LogicMsg_pb::LeagueInfo& league, const LogicMsg_pb::LeagueMemberInfo& mine);
