#include "app/helper/armature.h"

#include "app/app.h"
#include "app/config/config.h"
#include "app/csv/tables/armature.h"

using namespace stage;

namespace helper::armature {

namespace {
std::string_view playerOf(const csv::Armature& row) { return row.figure.empty() ? row.name : row.figure; }
}  // namespace

Ref<Figure> createByName(std::string_view name, Listener listener, std::optional<double> speed) {
  const auto row = csv::armature(name);
  if (!row) missing("armature", name);
  auto made = row ? make<Figure>(playerOf(*row), row->half != 0) : make<Figure>();
  made->setSpeed(float(speed.value_or(app.config.game.ARMATURE_SPEED)));
  if (listener) made->onEvent(std::move(listener));
  if (row && row->scale > 0) made->setScale(float(row->scale));
  return made;
}

Ref<Figure> createHalf(std::string_view name, Node& place, bool inside, std::optional<double> speed) {
  auto made = createByName(name, {}, speed);
  const Rect box = place.box();
  if (made->size().h > 0) made->setScale(place.size().h / made->size().h * (inside ? 1 : std::abs(place.scale().y)));
  made->setPosition(inside ? Point{place.size().w / 2, 0} : Point{box.x + box.w / 2, box.y});
  if (inside || !place.parent()) {
    place.add(made);
    return made;
  }
  made->setName(place.name());
  place.parent()->add(made, place.z());
  place.remove();
  return made;
}

void preload(std::string_view name, Callback done) {
  const auto row = csv::armature(name);
  if (row)
    openFigures({std::string(playerOf(*row))});
  else
    missing("armature", name);
  after(0, std::move(done));
}

void removeAllNowArmature() { dropFigures(); }

}  // namespace helper::armature
