/*
 * Shows a window onto a map node that moves and scales inside it: the position of map_ is the
 * scroll, its scale the zoom. Fingers go through follow() to comeDown() and goUp(), which pan the
 * map or end in a tap, handed to onTouchLocation in map coordinates. Targets pass through kept(),
 * so that the map goes on filling the view. Labels are rescaled with the zoom, and covered ones
 * step aside or fade a little per call, so clearLabels() has to be called again and again. The
 * tutorial's state in guide() can hold back drags and taps.
 */
#include "app/component/map_view.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/animation.h"
#include "app/system/calm.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using namespace stage;

namespace {
constexpr float still = 10;          // points: a finger that goes further drags
constexpr double second_tap = 0.2;   // seconds after the first
constexpr int own = 1, zooming = 2;  // tags of the map's own movements

// Before global exists the callers share one idle manager, so none of them has to check for null.
GuideManager& guide() {
  static GuideManager nobody;
  return global ? global->guide : nobody;
}
}  // namespace

MapView::MapView(Ref<Node> map, Size view) : map_(std::move(map)) {
  setAnchor({0, 0});
  setSize(view);
  map_->setAnchor({0, 0});
  add(map_);
  scaleByPoint({}, 1);
  onFingers([this](std::span<const Touch> fingers) { return follow(fingers); });
}

void MapView::setLimits(Limits limits) {
  limits_ = limits;
  scaleByPoint(centre(), zoom());
}

float MapView::whole() const { return std::max(size().w / map_->size().w, size().h / map_->size().h); }
// Both ends are raised to the zoom that fills the view. A view of 1000 x 640 on a map of 2000 x
// 1000 needs 0.64, so a least of 0.5 becomes 0.64.
MapView::Limits MapView::limits() const { return {std::max(limits_.least, whole()), std::max(limits_.most, whole())}; }

// The position is the map's lower left corner. With a view 1000 wide and a map 2000 wide at this
// zoom, x lies between -1000 and 0. The inner min keeps the clamp's bounds in order if the map
// comes out smaller than the view.
Point MapView::kept(Point p, float zoom) const {
  const Size all = map_->size() * zoom;
  return {std::clamp(p.x, std::min(0.f, size().w - all.w), 0.f), std::clamp(p.y, std::min(0.f, size().h - all.h), 0.f)};
}

// It divides by the scale on the screen, not by zoom_, which is already at its goal while an
// animated zoom still runs.
Point MapView::middle() const { return (centre() - map_->position()) * (1 / map_->scale().x); }

void MapView::scaleByPoint(Point point, float zoom, bool animated) {
  zoom = std::clamp(zoom, limits().least, limits().most);
  // The zoom stays, but the view or the limits may have changed, so the position is still brought
  // back within bounds.
  if (zoom == zoom_ && map_->scale().x == zoom) return map_->setPosition(kept(map_->position(), zoom));
  // With the point at 500, the map at -100 and a scale of 1, map point 600 is under it. At zoom 2
  // the map goes to 500 - 1200 = -700. Near an edge kept() wins, and the point shifts.
  const Point on_map = (point - map_->position()) * (1 / map_->scale().x), place = kept(point - on_map * zoom, zoom);
  zoom_ = zoom;
  // A scroll or zoom still running would go on overwriting the new place.
  for (const int movement : {own, zooming}) map_->stop(movement);
  if (animated) {
    map_->run(scaleTo(zoom, 0.04f).with(moveTo(place, 0.04f)).tagged(zooming));
  } else {
    map_->setScale(zoom);
    map_->setPosition(place);
  }
  std::erase_if(labels_, [](const Scaled& label) { return !label.node; });
  // Labels take the scale of the final zoom at once, even when the map itself gets there by
  // animation.
  for (const Scaled& label : labels_) label.node.get()->setScale(label.scale(zoom));
}

void MapView::keepReadable(Node& label, Readable scale, bool fades) {
  label.setScale(scale(zoom_));
  labels_.push_back({Weak<Node>(&label), std::move(scale), fades});
}

static bool canBeTapped(const Node& node) {
  return node.hasTouch() || std::ranges::any_of(node.children(), [](const auto& child) { return canBeTapped(*child); });
}
static bool isUnder(const Node& node, const std::vector<Rect>& taken) {
  constexpr float rim = 8;  // it may be covered: nothing is written there
  // A box that is nothing but rim does not count itself, though its visible children are still
  // looked at.
  const Rect box = node.worldBox(), inner{box.x + rim, box.y + rim, box.w - 2 * rim, box.h - 2 * rim};
  return (!inner.empty() && std::ranges::any_of(taken, [&](const Rect& piece) { return inner.meets(piece); })) ||
         std::ranges::any_of(node.children(), [&](const auto& child) { return child->visible() && isUnder(*child, taken); });
}

// Tries staying, both screen edges and both sides of each taken piece, nearest first. A box from
// 100 to 150 against a piece from 120 to 180 can go -34 or 84, so -34 is tried first. Nothing
// comes back if no place within the limit is free and wholly on the screen.
std::optional<float> wayAside(const Rect& box, float most, const std::vector<Rect>& taken) {
  constexpr float rim = 4;
  const Rect screen{0, 0, view().size.w, view().size.h};
  std::vector<float> ways{0, rim - box.x, screen.w - rim - box.right()};
  for (const Rect& one : taken) ways.insert(ways.end(), {one.x - rim - box.right(), one.right() + rim - box.x});
  std::ranges::sort(ways, {}, [](float way) { return std::abs(way); });
  const auto free = std::ranges::find_if(ways, [&](float way) {
    const Rect there{box.x + way, box.y, box.w, box.h};
    return std::abs(way) <= most && screen.holds({there.x, there.y}) && screen.holds({there.right(), there.top()}) &&
           std::ranges::none_of(taken, [&](const Rect& one) { return one.meets(there); });
  });
  return free == ways.end() ? std::nullopt : std::optional(*free);
}

// A box that meets nothing stays put, even if it is partly off the screen. Otherwise it tries its
// own height and just below each taken piece, looks aside from there, and keeps the smallest sum
// of both ways. A top at 300 over a piece that starts at 250 means 54 down, returned as a y of
// -54.
std::optional<Point> wayOut(const Rect& box, const std::vector<Rect>& taken) {
  constexpr float lowest = 180, widest = 240, rim = 4;
  if (std::ranges::none_of(taken, [&](const Rect& one) { return one.meets(box); })) return Point{};
  std::vector<float> ways{0};
  for (const Rect& one : taken) ways.push_back(box.top() + rim - one.y);
  std::optional<Point> best;
  for (const float down : ways) {
    if (down < 0 || down > lowest) continue;
    const auto aside = wayAside({box.x, box.y - down, box.w, box.h}, widest, taken);
    if (aside && (!best || std::abs(*aside) + down < std::abs(best->x) - best->y)) best = {*aside, -down};
  }
  return best;
}

// It starts from the board's centre, so a board without visible children gives an empty box there.
static Rect around(const Node& board) {
  Point low = board.worldCentre(), high = low;
  for (const auto& piece : board.children()) {
    if (!piece->visible()) continue;
    const Rect box = piece->worldBox();
    low = {std::min(low.x, box.x), std::min(low.y, box.y)};
    high = {std::max(high.x, box.right()), std::max(high.y, box.top())};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void MapView::clearLabels(std::vector<Rect> taken) {
  constexpr float step = 50;
  taken_ = std::move(taken);
  const auto fade = [&](Node& node) { node.setOpacity(node.opacity() + (isUnder(node, taken_) ? -step : step)); };
  for (const Scaled& label : labels_)
    if (Node* node = label.node.get(); label.fades && node && node->onStage() && !canBeTapped(*node)) fade(*node);
  // The dead ones must go first, as the loop below dereferences without asking.
  std::erase_if(telling_, [](const auto& one) { return !one.first; });
  const auto places = occupied();
  for (const auto& [part, home] : telling_) {
    Node& node = *part.get();
    if (!node.onStage()) continue;
    // Measured from home each time; otherwise the last step aside would be added to the next one.
    node.setPosition(home);
    const auto way = wayOut(around(node), places);
    // The way is in screen points, while the parent may be scaled with the map, so the sum is made
    // in world coordinates.
    if (way && *way != Point{}) node.setPosition(node.parent()->toLocal(node.parent()->toWorld(home) + *way));
    fade(node);
  }
}

std::vector<Rect> MapView::occupied() const {
  auto all = taken_;
  // These spots are kept in map coordinates and converted anew on each call, because the map moves
  // under the buttons.
  for (const Rect& spot : kept_free_) all.push_back(map_->world().bounds(spot));
  return all;
}

std::vector<Rect> MapView::told() const {
  std::vector<Rect> all;
  for (const auto& [part, home] : telling_)
    if (part && part.get()->onStage() && part.get()->visible() && part.get()->parent()->visible())
      for (const auto& piece : part.get()->children())
        if (piece->visible()) all.push_back(piece->worldBox());
  return all;
}

std::vector<Rect> MapView::hung() const {
  std::vector<Rect> all;
  for (const auto& label : hung_) {
    if (!label || !label.get()->onStage() || !label.get()->visible()) continue;
    const auto room = label.get()->child("room");
    // A label whose "room" is its only visible child shows nothing and takes no place. The "room"
    // child must exist.
    if (std::ranges::any_of(label.get()->children(), [&](const auto& part) { return part != room && part->visible(); })) all.push_back(room->worldBox());
  }
  return all;
}

// The label needs its parent and its home position before this call, since the position is
// captured here. The endless action also holds this view, so it must not run on after the view is
// gone.
void MapView::hangLower(Node& label) {
  constexpr float step = 25, corner = 34;
  std::erase_if(hung_, [](const auto& one) { return !one; });
  hung_.emplace_back(&label);
  label.run(call([this, &label, room = label.child("room"), tail = label.seek("tail"), home = label.position()] {
              label.setPosition(home);
              const Rect box = room->worldBox();
              auto places = occupied();
              std::ranges::copy(told(), std::back_inserter(places));
              const auto way = wayOut(box, places);
              const Point by = way.value_or(Point{});
              if (by != Point{}) label.setPosition(label.parent()->toLocal(label.parent()->toWorld(home) + by));
              if (tail) {
                // The tail moves against the label to keep pointing at the same spot, but stays 34
                // from either end. With a parent 200 wide, shown 100 wide, a label moved by 20
                // shifts its tail by 40, from 100 to 60.
                const float wide = tail->parent()->size().w, most = wide / 2 - corner;
                tail->setPosition(wide / 2 - std::clamp(by.x * wide / box.w, -most, most), tail->position().y);
              }
              label.setOpacity(label.opacity() + (way ? step : -step));
            }).forever());
}

Ref<Node> MapView::ring(Point on_map, float wide) {
  const auto light = helper::animation::createByName("guangquan");
  light->setPosition(on_map);
  // At least double size: a light 100 wide around something 200 wide gets 3, and a width of 0 gets
  // 2.
  light->setScale(std::max(2.f, 1.5f * wide / light->size().w));
  light->run(wait(2).then(removeSelf()).tagged(own));
  map_->add(light, INT_MAX);
  return light;
}

Ref<Node> MapView::ring(Node& who) {
  const auto light = ring(who.position(), 0);
  // Each move of the followed node restarts the two seconds, so the light goes two seconds after
  // the last one. Positions are compared directly, so that node must be a child of the map.
  light->every(1 / 60.f, [light = light.get(), who = Weak<Node>(&who)] {
    if (!who || who.get()->position() == light->position()) return;
    light->setPosition(who.get()->position());
    light->stop(own);
    light->run(wait(2).then(removeSelf()).tagged(own));
  });
  return light;
}

void MapView::scrollToCenter(Point on_map, float seconds) {
  map_->stop(own);
  const Point target = kept(centre() - on_map * zoom(), zoom());
  if (seconds > 0)
    map_->run(moveTo(target, seconds).ease(sineOut).tagged(own));
  else
    map_->setPosition(target);
}

void MapView::revise(Size view) {
  // If the look is still what the last turn left, nobody has touched the map and the older choice
  // stands. A zoom of 0.5 that one shape forces up to 0.8 is thus 0.5 again after turning back.
  if (const Look now{middle(), zoom()}; now != turned_) chosen_ = now;
  // The size comes first, because the limits and the centre used below depend on it.
  setSize(view);
  scaleByPoint(centre(), chosen_.zoom);
  scrollToCenter(chosen_.middle, 0);
  turned_ = {middle(), zoom()};
}

// ---- Fingers ----

bool MapView::takesOver(const Touch& touch) {
  return touch.phase == Touch::moved && upward::isForceOver() && distance(toLocal(touch.at), toLocal(touch.start)) >= still;
}

void MapView::pan(Point by) {
  map_->stop(own);
  map_->setPosition(kept(map_->position() + by, zoom()));
}

// Lifted and cancelled fingers are handled even while touches are swallowed, or they would stay in
// fingers_ and count as held. The pinch is measured once, after the whole batch has been taken in.
bool MapView::follow(std::span<const Touch> fingers) {
  for (const Touch& touch : fingers)
    if (touch.phase == Touch::ended || touch.phase == Touch::cancelled)
      goUp(touch);
    else if (!guide().swallow_touch)
      comeDown(touch);
  if (fingers_.size() > 1 && upward::isForceOver() && !guide().swallow_touch) pinch();
  return true;
}

void MapView::comeDown(const Touch& touch) {
  const bool free = upward::isForceOver(), fresh = touch.phase == Touch::began;  // no tutorial holds the map
  const Point at = toLocal(touch.at);
  if (fresh && !free && !guide().touch_id) guide().touch_id = touch.finger;
  auto known = fingers_.find(touch.finger);
  if (known == fingers_.end()) {
    if (guide().guide_touch_limit) return;
    moved_ = !fresh || !fingers_.empty();  // two fingers never tap, nor does one that was under a window or the spinner for a moment
    if (fingers_.empty()) apart_ = 0;
    const Point start = toLocal(touch.last);
    known = fingers_.insert({touch.finger, {start, start, now()}}).first;
  }
  if (free && fingers_.size() == 1 && at != known->second.last) pan(at - known->second.last);
  // Once too far stays too far: a finger that goes 12 points out and comes back does not tap.
  moved_ |= distance(at, known->second.start) >= still;
  known->second.last = at;
}

void MapView::goUp(const Touch& touch) {
  if (guide().touch_id == touch.finger) guide().touch_id.reset();
  // Taken out before lifted() is called, so that the size passed there counts the other fingers
  // only.
  const auto known = fingers_.extract(touch.finger);
  if (touch.phase == Touch::ended && !guide().swallow_touch) {
    if (known)
      lifted(known.mapped(), toLocal(touch.at), fingers_.size());
    else
      guidedTap(toLocal(touch.at));  // it came down before the tutorial asked for it
  }
  // Not before the last finger is up, or the second finger of a pair would tap as it leaves.
  if (fingers_.empty()) moved_ = false;
}

// This changes no zoom; it only tells the owner through onPinch. An apart_ of 0 means there is no
// earlier distance, so the first call just records one.
void MapView::pinch() {
  const float apart = distance(fingers_.begin()->second.last, fingers_.rbegin()->second.last);
  if (apart_ > 0 && apart != apart_) moved_ = true;
  if (apart_ > 0 && onPinch) onPinch();
  apart_ = apart;
}

bool MapView::tap(Point at) {
  const bool used = onTouchLocation && onTouchLocation((at - map_->position()) * (1 / map_->scale().x));
  if (used) tapped(*this);
  return used;
}

// The tutorial allows one, and then the next.
bool MapView::guidedTap(Point at) {
  const bool asked = !upward::isForceOver() || guide().isFunGuide();
  if (!asked || guide().guide_touch_limit) return false;
  const bool used = tap(at);
  // Set even if the tap was of no use. Until the flag is cleared, comeDown() takes in no new
  // finger either.
  guide().guide_touch_limit = true;
  return used;
}

// The tutorial's tap comes before the checks for drags and other fingers, so those do not stop it.
// An ordinary tap needs a free map, a single finger and no drag.
void MapView::lifted(const Finger& finger, Point at, size_t others) {
  const bool free = upward::isForceOver();
  if (free && now() < deaf_until_) return;
  bool used = guidedTap(at);
  if (!free || others || moved_) return;
  if (!used && !guide().isFunGuide()) used = tap(at);
  const bool second = tapped_ >= 0 && finger.down - tapped_ <= second_tap;
  // A finger lifted at 10.0 over nothing and down again at 10.15 makes a second tap. The time is
  // then forgotten, so a third tap begins a new pair.
  tapped_ = used || second ? -1 : now();
  if (!used && second && onPinch) onPinch();
}
