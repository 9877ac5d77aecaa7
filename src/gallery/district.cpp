// The district in the evening, as the art build makes it. A tap on a house shows what becomes of it next.
#include "app/component/district.h"

#include "app/component/map_view.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

// All that a plot goes through, and what may happen to a house.
struct Next {
  int step = 0;
};
void change(District& district, const std::string& house) {
  const int levels = district.levelsOf(house), step = ++district.house(house)->data<Next>().step % (levels + 4);
  district.show(house, {.level = step < levels       ? step + 1
                                 : step < levels + 2 ? 1
                                                     : 0,
                        .at_work = step == levels || step == levels + 3,
                        .closed = step == levels + 1});
}

}  // namespace

PAGE("district", [](Node& page) {
  const auto district = make<District>();
  district->showAll();
  auto view = make<MapView>(district, page.size());
  view->setClipping(true);
  view->setLimits({0.15f, 0.5f});
  view->scaleByPoint({}, 0.5f);
  view->scrollToCenter({2900, 1900}, 0);
  view->onTouchLocation = [district = district.get()](Point at) {
    const std::string house = district->houseAt(at);
    if (!house.empty()) change(*district, house);
    return !house.empty();
  };
  page.add(view);
});
