/*
 * Shrinks a window by the height its list doesn't need for the given rows, remembering the full
 * size on the root so that it can grow again.
 */
#include "app/component/rows_window.h"

#include <algorithm>

#include "stage/layout.h"

using namespace stage;

namespace {

// What the layout gives the window, and what is left of it: more rows may come.
struct Fit {
  Size whole, fitted;
};

float heightOf(const List& list, size_t rows) {
  constexpr float between = 8;
  const auto& row = list.itemTemplate() ? list.itemTemplate() : list.items().at(0);
  return float(rows) * (row->size().h + between) + between;
}

}  // namespace

void fitRows(Node& root, List& list, size_t rows, float least) {
  auto& [whole, fitted] = root.data<Fit>();
  // A size other than the one set here last came from elsewhere, so it becomes the new full size.
  if (root.size() != fitted) whole = root.size();
  // `spare` is reckoned for the full window: whole 1000, root now 700, list 400 and rows needing
  // 500 leave 200, so the root becomes 800.
  const float high = rows ? std::max(least, heightOf(list, rows)) : room_for_nobody, spare = list.size().h + whole.h - root.size().h - high;
  fitted = {whole.w, whole.h - std::max(0.f, spare)};
  if (root.size() == fitted) return;
  root.setSize(fitted);
  for (const auto& child : root.children()) turnLayout(*child);
}
