// A company as others see it: in lists of friends, members and places.
#pragma once

#include "proto/profile.pb.h"
#include "server/player.h"

LogicMsg_pb::PlayerSimpleInfo seen(Player& who);
