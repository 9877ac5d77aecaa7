// A window of finished games, or of other things in rows, is no higher than they are. Its layout's root has the size, and its list takes what
// the rest leaves.
//
//   void layoutRevise() override { fitRows(*main_node, *list_, rowsOf(games_.size())); }  // and so at first
#pragma once

#include "stage/list.h"

constexpr size_t rowsOf(size_t count, size_t columns = 3) { return (count + columns - 1) / columns; }

inline constexpr float room_for_nobody = 310;                                      // somebody says that there is nothing yet
void fitRows(stage::Node& root, stage::List& list, size_t rows, float least = 0);  // without rows there is room for him
