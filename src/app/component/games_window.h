// A window of finished games, or of other things in rows, is no higher than they are. Its layout's root has the size, and its list takes what
// the rest leaves.
//
//   void portraitLayoutRevise() override { fitGames(*main_node, *list_, games_.size()); }  // and so when it lies, and at first
#pragma once

#include "stage/list.h"

void fitGames(stage::Node& root, stage::List& list, size_t count, size_t columns = 3);
