// What the windows of a visitor's order share.
#pragma once

#include <cstdint>

bool isGameCard(int64_t item);  // stands for any game of that subject, type and platform, and at least as good
int64_t owned(int64_t item);    // how many there are of what he wants
