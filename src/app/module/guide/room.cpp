#include "app/module/guide/room.h"

#include <cmath>

#include "app/component/map_view.h"
#include "app/module/guide/sheet.h"
#include "app/system/popup_layer.h"
#include "stage/kinds.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float rim = 12, apart = 36;  // points

float areaOf(const Rect& box) { return box.empty() ? 0 : box.w * box.h; }

}  // namespace

Room::Room(const Node& window, const Node* about) : about_(about) {
  if (about) what_ = about->worldBox();
  const Size all = view().size;
  gather(window, {0, 0, all.w, all.h});
}

void Room::gather(const Node& node, Rect seen) {
  if (!node.visible() || !node.opacity() || dynamic_cast<const MapView*>(&node) || dynamic_cast<const GuideSheet*>(&node)) return;
  const Rect box = node.worldBox().common(seen);
  if (node.clipping()) seen = box;
  const auto* label = dynamic_cast<const Label*>(&node);
  const bool button = node.hasTouch() && node.touchable() && areaOf(box) < areaOf({0, 0, view().size.w, view().size.h}) / 5;  // a larger one is a ground
  if ((label && !label->text().empty()) || button) taken_.push_back(box);
  for (const auto& child : node.children()) gather(*child, seen);
}

const Node& Room::windowOf(const Node* node) {
  const Node* window = node;
  while (window && !dynamic_cast<const PopupLayer*>(window)) window = window->parent();
  for (const auto& child : running()->children())
    if (!node && dynamic_cast<const PopupLayer*>(child.get())) window = child.get();
  return window ? *window : *running();
}

// The usual ones come first: there it stands if nothing is in the way.
std::vector<Room::Place> Room::places(Size bubble, Size face) const {
  const Size all = view().size;
  const float half = bubble.w / 2, high = bubble.h / 2;
  const auto inside = [&](Point at) {
    return Point{std::clamp(at.x, rim + face.w + half, std::max(rim + face.w + half, all.w - rim - half)),
                 std::clamp(at.y, rim + high, std::max(rim + high, all.h - std::max(rim, face.h) - high))};
  };
  std::vector<Place> found;
  if (!about_) {
    for (float y = high + apart; y < all.h - high; y += high)
      for (const float x : {all.w / 2, 0.f, all.w}) found.push_back({inside({x, y})});
    return found;
  }
  const Point middle = what_.middle();
  const bool up = all.h - what_.top() > what_.y;
  for (const float aside : {0.f, 1.f, -1.f})
    for (const bool above : {up, !up}) {
      const float x = middle.x + aside * (half - apart), y = above ? what_.top() + apart + high : what_.y - apart - high;
      found.push_back({inside({x, y}), above ? Place::above : Place::below});
    }
  for (const float aside : {0.f, 1.f, -1.f}) found.push_back({inside({what_.x - apart - half, middle.y + aside * (high - apart)}), Place::left});
  for (const float aside : {0.f, 1.f, -1.f})
    found.push_back({inside({what_.right() + apart + face.w + half, middle.y + aside * (high - apart)}), Place::right});
  return found;
}

float Room::hidden(const Rect& bubble) const {
  constexpr float whole = 20;  // what it is about counts for more than all the rest
  float sum = about_ ? whole * areaOf(bubble.common(what_)) : 0;
  for (const Rect& box : taken_) sum += areaOf(bubble.common(box));
  return sum;
}

Room::Place Room::best(Size bubble, Size face) const {
  constexpr float habit = 200;  // square points that a less usual place has to be better by
  Place best;
  float least = INFINITY, unusual = 0;
  for (const Place& place : places(bubble, face)) {
    const Point at = place.at;
    const float cost = hidden({at.x - bubble.w / 2 - face.w, at.y - bubble.h / 2, bubble.w + face.w, bubble.h + face.h}) + unusual;
    unusual += habit;
    if (cost >= least) continue;
    least = cost;
    best = place;
  }
  return best;
}
