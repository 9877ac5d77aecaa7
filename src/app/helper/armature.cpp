/*
 * Makes figures from the rows of the armature table and fits them into nodes of a layout. An
 * unknown name is reported and yields an empty figure, so callers needn't test the result.
 */
#include "app/helper/armature.h"

#include "app/app.h"
#include "app/config/config.h"
#include "app/csv/tables/armature.h"
#include "app/helper/layout.h"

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

Ref<Figure> createHalf(std::string_view name, Node& place, std::optional<double> speed, bool instead) {
  auto made = createByName(name, {}, speed);
  const Rect box = place.box();
  // Matches the height of the place: 300 for a figure of 600 gives 0.5. Instead of the place, its
  // own scale counts too, since the figure then hangs in the parent.
  if (made->size().h > 0) made->setScale(place.size().h / made->size().h * (instead ? std::abs(place.scale().y) : 1));
  made->setPosition(instead ? Point{box.x + box.w / 2, box.y} : Point{place.size().w / 2, 0});
  if (!instead || !place.parent()) {
    place.add(made);
    layout::stayInMiddle(*made, true);
    return made;
  }
  // Name and depth are taken over before the place goes, so lookups by name find the figure.
  made->setName(place.name());
  place.parent()->add(made, place.z());
  place.remove();
  return made;
}

std::string figureOf(std::string_view name) {
  const auto row = csv::armature(name);
  if (!row) missing("armature", name);
  return std::string(row ? playerOf(*row) : name);
}

void removeAllNowArmature() { dropFigures(); }

}  // namespace helper::armature
