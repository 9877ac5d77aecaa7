// The company's grounds with people at work and people on their way. Drag it; two fingers zoom, or the mouse with Ctrl held.
#include <fmt/format.h>

#include "app/component/map_view.h"
#include "app/component/town.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

// Paths run to the lower right and to the lower left: x = a - b, y = 3500 - (a + b) / 2.
struct Path {
  float a0, b0, a1, b1;
};
constexpr Path paths[] = {{2190, 2425, 4500, 2425}, {4523, -1800, 4523, 2400}, {2828, -100, 2828, 740}, {3898, -100, 3898, 740}, {2180, 722, 3920, 722}};
constexpr const char* names[] = {"Tourist", "Student", "Pilot", "Chef", "Ninja", "Panda", "Robot", "Explorer", "Racer", "Fairy", "Wizard", "Nurse", "Frog", "King", "Sailor", "Elf"};

Point onMap(float a, float b) { return {a - b, 3500 - (a + b) / 2}; }

void walk(Figure& figure, Path way, bool back) {
  const bool along_a = way.a0 != way.a1;
  const Point from = figure.position(), to = back ? onMap(way.a0, way.b0) : onMap(way.a1, way.b1);
  figure.play(back ? "back_walk" : "front_walk");
  figure.setScale(Point{along_a != back ? -Town::tall : Town::tall, Town::tall});
  figure.run(moveTo(to, distance(from, to) / 70).then(call([&figure, way, back] { walk(figure, way, !back); })));
}

}  // namespace

PAGE("town", [](Node& page) {
  auto town = make<Town>();
  for (int i = 0; i < 40; ++i) {
    auto figure = make<Figure>(names[i % int(std::size(names))]);
    const Path& way = paths[i % int(std::size(paths))];
    const float part = float(random(0., 1.));
    figure->setPosition(onMap(way.a0 + (way.a1 - way.a0) * part, way.b0 + (way.b1 - way.b0) * part));
    walk(*figure, way, i % 2);
    figure->skip(float(i) * 0.1f);
    town->addWalker(figure);
  }
  auto map = make<MapView>(town, page.size());
  map->setClipping(true);
  map->setZoom(0.5f, {});
  map->centre({3300, 1900});
  page.add(map);
});
