// The ways to the booths in the street.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/booth.pb.h"

namespace doors {
inline constexpr Door<int> boothRecord{"app.module.booth.BoothRecordLayer"};  // who stands at this one, and what it costs to have him back
}  // namespace doors
