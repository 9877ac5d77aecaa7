/*
 * Adds one bobbing arrow to a list that overflows and removes it when the list reports its end;
 * while arrow_ is set, show() adds no second one.
 */
#include "app/component/more_below.h"

#include "stage/kinds.h"

using namespace stage;

void MoreBelow::show(List& list) {
  if (arrow_ || list.inner().size().h <= list.size().h) return;
  const auto arrow = make<Sprite>("#widgets/down_arrow");
  arrow->setName("more");
  arrow->setPosition(list.size().w / 2, arrow->size().w / 2);
  arrow->setOpacity(200);
  arrow->run(moveBy({0, 10}, 0.5f).ease(sineInOut).then(moveBy({0, -10}, 0.5f).ease(sineInOut)).forever());
  list.add(arrow, 1);
  arrow_ = arrow;
}

void MoreBelow::hear(List::Event event) {
  if (event != List::atEnd && event != List::bouncedAtEnd) return;
  // Emptied first, so a later end event finds nothing.
  if (const auto gone = std::exchange(arrow_, {})) gone->remove();
}
