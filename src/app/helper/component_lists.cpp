// Lists that tell there is more, and go on by an item.
#include "app/helper/component.h"

using namespace stage;

namespace helper::component {

void arrowListView(List& list) {
  constexpr int tag = 17823921;
  for (const auto& child : list.children())
    if (child->tag() == tag) return;
  auto place = make<Node>();
  place->setTag(tag);
  auto arrow = make<Sprite>("#ui/arrow");
  arrow->setScale(0.6f);
  arrow->run(moveBy({5, 0}, 0.5f).ease(sineInOut).then(moveBy({-5, 0}, 0.5f).ease(sineInOut)).forever());
  place->add(arrow);
  const auto look = [&list, place = place.get()] {
    const auto& items = list.items();
    const Point end = items.empty() ? Point{} : list.toLocal(items.back()->toWorld({items.back()->size().w, 0}));
    const bool down = end.y < -2, right = end.x > list.size().w + 2;
    place->setVisible(down || right);
    place->setRotation(down ? 90.f : 0.f);
    place->setPosition(down ? Point{list.size().w / 2, 20} : Point{list.size().w - 20, list.size().h / 2});
  };
  look();
  place->every(0.1f, look);
  list.add(place, 9999);
}

void changeListViewIndexHorizontal(List& list, bool back) {
  const auto& items = list.items();
  size_t first = 0;                              // that is seen whole
  while (first < items.size() && list.toLocal(items[first]->toWorld({0, 0})).x < -1) ++first;
  if (back ? first > 0 : first + 1 < items.size()) list.showItem(back ? first - 1 : first + 1, 0.3f);
}

}  // namespace helper::component
