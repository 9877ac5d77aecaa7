// Who is on his way through the town: people on its paths, cars on its roads.
#pragma once

#include <string>
#include <vector>

#include "app/component/town.h"

void enliven(Town& town, int people = 32);
std::vector<std::string> passersBy();               // the figures of all that it lets walk, drive and fly
bool greet(const Town& town, stage::Point on_map);  // whoever walks there cheers, and goes on; false: nobody does
bool nudge(const Town& town, stage::Point on_map);  // the same for who has his place there, and hops on it; trees sway
