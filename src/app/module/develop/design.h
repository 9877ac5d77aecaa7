// The design of a new console: four steppers, a name, and what all of it promises.
#pragma once

#include <functional>

#include "app/component/spend.h"
#include "proto/console.pb.h"
#include "stage/node.h"

// Brings the layout "develop/DevelopDetailNode" to life. `start` hears of a design whose name fits.
using StartDesign = std::function<void(const LogicMsg_pb::ConsoleDevStartReq& wish, const Cost& price)>;
void designConsole(stage::Node& view, int type, StartDesign start);
