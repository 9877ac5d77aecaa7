// What a row of both friends' screens shows of a player.
#pragma once

#include <string_view>

#include "proto/friend.pb.h"
#include "stage/kinds.h"

// His row, and its button with the picture of what that does; without one there is no button.
stage::Ref<stage::Button> showPlayer(stage::Node& row, const LogicMsg_pb::PlayerSimpleInfo& who, std::string_view act);
