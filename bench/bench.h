// What the parts of this program share.
#pragma once

#include <functional>

// A line of the table. Past its limit it fails the whole run.
void row(const char* what, double value, double most, const char* unit);

// How many times as long the first one takes: both by turns, each pair compared for itself, and of some tries the quietest.
double against(const std::function<void()>& work, const std::function<void()>& bound, int pairs = 200);

void screens();
void tables();
