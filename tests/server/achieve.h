// The hall of games: whoever makes the right one has earned a place.
#pragma once

#include "proto/develop.pb.h"
#include "server/player.h"

void honour(Player& me, const LogicMsg_pb::DevelopInfo& game, int platform);
