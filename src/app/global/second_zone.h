// The plots, and the upper floor of the lobby, that a company buys one day.
#pragma once

#include "app/global/global.h"
#include "app/global/player.h"

inline bool secondZoneIsOpen() { return global->player.flag_company_zone_open() != 1; }
