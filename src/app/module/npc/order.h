// What the windows of a visitor's order share.
#pragma once

#include <cstdint>

namespace config_msg {
class MissionRewardList;
}

bool isGameCard(int64_t item);  // stands for any game of that subject, type and platform, and at least as good
int64_t owned(int64_t item);    // how many there are of what he wants

void flyPay(const config_msg::MissionRewardList&);  // what he has given, from the middle of the screen
