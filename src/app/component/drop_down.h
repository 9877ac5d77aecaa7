// One of a few, chosen from a list that folds out of its button; a finger elsewhere folds it again. `"is": "drop_down"` in a layout.
//
//   dropDown(*window->child("sort"), {LANG("SORT_NEW"), LANG("SORT_PRICE")}, 0, [this](size_t option) { build(sort_ = option); });
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "stage/node.h"

// The list offers all but the one that is chosen. Call it again when there are other options.
void dropDown(stage::Node& button, std::vector<std::string> options, size_t chosen, std::function<void(size_t option)> choose, int columns = 1);
