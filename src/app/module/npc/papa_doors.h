// The chairman's missions, and the letter that brings a new one.
#pragma once

#include "app/global/doors.h"

namespace doors {
inline constexpr Door<> papaMission{"app.module.npc.PapaMission"};
}  // namespace doors

void endLesson();  // the one that leads here
