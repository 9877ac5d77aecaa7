/*
 * Works out where a tap counts for a guide step and whether the target can take one yet. The area
 * is in the target's own coordinates, so a screen point goes through toLocal before holds compares
 * it, and bringIntoView takes the same area's middle back to the world.
 */
#include "app/module/guide/aim.h"

#include <cmath>

#include "app/component/district.h"
#include "app/component/map_view.h"
#include "app/csv/tables/guide_stage.h"
#include "app/global/guide.h"
#include "app/module/city/walker.h"

using namespace stage;

namespace {

constexpr float finger = 72;

// The finished one, which floats over its studio.
bool onGame(Point at) {
  const auto game = searchNodeGuide("img_icon", "img_item");
  return game && game->worldBox().holds(at);
}

}  // namespace

// How far a house rises over its plot, which is what the step names.
float Aim::aboveGround() const {
  const Node* house = target_.parent() ? target_.parent()->parent() : nullptr;
  const float roof = house ? District::roofOf(*house) : 0;
  return roof > 0 ? std::max(0.f, target_.toLocal(house->toWorld({0, roof})).y - target_.size().h) : 0;
}

Rect Aim::area() const {
  const Size all = target_.size();
  if (step_.lingxing) return {0, 0, all.w, all.h + aboveGround()};
  if (!dynamic_cast<const Walker*>(&target_)) return {0, 0, all.w, all.h};
  const Matrix& world = target_.world();
  // Dividing by the world scale keeps a walker at least a finger wide on screen: at scale 0.5 the
  // least side is 72 / 0.5 = 144.
  const float least = finger / std::max(0.01f, std::hypot(world.x[0], world.x[1])), w = std::max(least, all.w), h = std::max(least, all.h);
  return {(all.w - w) / 2, (all.h - h) / 2, w, h};
}

bool Aim::holds(Point at) const {
  // A map above the target may claim the point first, even outside the area.
  for (const Node* up = &target_; up; up = up->parent())
    if (const auto* map = dynamic_cast<const MapView*>(up); map && map->hangsOver && map->hangsOver(target_, at)) return true;
  const Rect box = area();
  const Point p = target_.toLocal(at) - box.middle();
  // A diamond, not the box: in 200 by 100, (50, 20) gives 9000 < 10000 and hits, (50, 30) gives
  // 11000 and misses.
  if (step_.lingxing) return std::abs(p.x) * box.h + std::abs(p.y) * box.w < box.w * box.h / 2 || onGame(at);
  return std::abs(p.x) <= box.w / 2 && std::abs(p.y) <= box.h / 2;
}

void Aim::bringIntoView(float seconds, float above) const {
  for (Node* up = target_.parent(); up; up = up->parent())
    if (auto* map = dynamic_cast<MapView*>(up)) return map->scrollToCenter(map->map().toLocal(target_.toWorld(area().middle()) - Point{0, above}), seconds);
}

bool Aim::ready() const {
  const auto* who = dynamic_cast<const Walker*>(&target_);
  return !who || who->onTap;
}
