/*
 * Takes off the window's root the height that its list does not need, then lays out the children
 * again for the new size.
 */
#include "app/component/games_window.h"

#include <algorithm>

#include "stage/layout.h"

using namespace stage;

void fitGames(Node& root, List& list, size_t count, size_t columns) {
  constexpr float between = 8, least = 280;  // room for somebody who says that there are none
  const size_t rows = (count + columns - 1) / columns;
  // Seven games in three columns make three rows with four gaps, above and below included. A list
  // that is already too short leaves the root unchanged.
  const float high = float(rows) * (list.itemTemplate()->size().h + between) + between, spare = list.size().h - std::max(least, high);
  if (spare <= 0) return;
  root.setSize({root.size().w, root.size().h - spare});
  for (const auto& child : root.children()) reviseLayout(*child);
}
