// A company as others see it: in lists of friends, members and places.
#pragma once

#include "proto/profile.pb.h"
#include "server/player.h"

LogicMsg_pb::PlayerSimpleInfo seen(Player& who);
bool isRobot(int64_t account);  // one of the companies that are always there
