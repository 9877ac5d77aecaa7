// The chairman's missions, and the letter that brings a new one.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> papaMission{"app.module.npc.PapaMission"};
}  // namespace doors

void endLesson();  // the one that leads here
