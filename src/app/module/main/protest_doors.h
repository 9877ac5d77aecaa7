// The ways through a protest: what to do about it, the apology, and how it went.
#pragma once

#include <functional>

#include "app/system/popup_layer.h"
#include "proto/event.pb.h"

namespace doors {
inline constexpr Door<> playerTrouble{"app.module.main.PlayerTroubleLayer"};
inline constexpr Door<std::function<void()>> apologize{"app.module.main.ApologizeLayer"};  // what follows when it has closed
inline constexpr Door<LogicMsg_pb::ProtestSolveResp> eventResult{"app.module.main.EventResultLayer"};
}  // namespace doors
