// How a fight for the investors has ended: the company's own people, the result, and the place that it brought.
#pragma once

#include <optional>

#include "proto/investors.pb.h"
#include "stage/node.h"

struct FightEnd {
  const LogicMsg_pb::ArenaPlayerInfo &ours, &theirs;
  int64_t winner;                   // an account; 0: nobody
  std::optional<int> place_before;  // of the company. None: it is an old fight
};
float showFightEnd(stage::Node& panel, const FightEnd& end);  // seconds until it has been seen
void stamp(stage::Node& card, int power, int against);        // who of two was the stronger one, on the card of the first
