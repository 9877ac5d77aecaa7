// Who is on his way through the town: people on its paths, cars on its roads.
#pragma once

#include <string>
#include <vector>

#include "app/component/town.h"

void enliven(Town& town, int people = 32);
std::vector<std::string> passersBy();  // the figures of all that it lets walk, drive and fly
