// The company's grounds with people at work and people on their way. Drag it; two fingers zoom, or the mouse with Ctrl held.
#include "app/component/map_view.h"
#include "app/component/street_life.h"
#include "gallery/gallery.h"

using namespace stage;

PAGE("town", [](Node& page) {
  auto town = make<Town>();
  enliven(*town);
  auto map = make<MapView>(town, page.size());
  map->setClipping(true);
  map->scaleByPoint({}, 0.5f);
  map->scrollToCenter({3300, 1900}, 0);
  page.add(map);
});
