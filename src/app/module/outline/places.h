// What the places of the travel club look like, and what may be found there.
#pragma once

#include <string>
#include <string_view>

#include "stage/list.h"

std::string pictureOf(int place);
void showItems(stage::List& list, std::string_view first, std::string_view second = "");  // ids as the tables write them
