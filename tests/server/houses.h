// The houses of the district, for what happens to them.
#pragma once

#include "proto/zone.pb.h"
#include "server/player.h"

void closeHouse(Player& me, LogicMsg_pb::BuildingInfo& house, int event, double seconds);  // tells why; it opens by itself
