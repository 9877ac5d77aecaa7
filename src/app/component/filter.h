// Boxes to tick: what a list shows. The layout keeps a node for them, as wide as they may be, and 48 points high for each row.
//
//   filterBy(*window->child("qualities"), {LANG("WHITE"), LANG("GREEN")}, {true, true}, [this](const Ticks& on) { build(on); });
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "stage/node.h"

using Ticks = std::vector<bool>;
void filterBy(stage::Node& place, const std::vector<std::string>& captions, Ticks on, std::function<void(const Ticks& on)> changed);
// The first box stands for all: it unticks the others, any of them unticks it, and with none left it is ticked again.
void filterOrAll(stage::Node& place, const std::vector<std::string>& captions, std::function<void(const Ticks& on)> changed);
