/*
 * Collects the visible boxes of a window and picks the spot where a bubble covers least of them.
 * The constructor walks the node tree once through gather(), which files each box it keeps as a
 * button, something told or a number. best() then prices every candidate from places() with
 * hidden() and straysFrom() and keeps the cheapest. The boxes are a snapshot in view coordinates
 * with y growing upwards, so a Room has to be built again once the window has moved or changed.
 * air() and windowOf() are static and look at the live tree instead.
 */
#include "app/module/guide/room.h"

#include <algorithm>
#include <utility>

#include "app/component/map_view.h"
#include "app/module/guide/sheet.h"
#include "app/system/popup_layer.h"
#include "stage/figure.h"
#include "stage/kinds.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float rim = 12, apart = 36;  // points

// An empty box counts as nothing, so boxes that don't overlap add nothing to the sums in hidden().
float areaOf(const Rect& box) { return box.empty() ? 0 : box.w * box.h; }

// Without the room that its layout leaves it.
Rect wordsOf(const Label& label) {
  // The laid text can be smaller than the label or overflow it, hence the minimum. Text 80 wide in
  // a label of 200, aligned to the middle, starts at (200 - 80) * 0.5 = 60; vertically it is taken
  // as centred.
  const Size all = label.size(), words{std::min(all.w, label.laid().size.w), std::min(all.h, label.laid().size.h)};
  const float aside = label.align() == Align::left ? 0 : label.align() == Align::middle ? 0.5f : 1;
  return label.world().bounds({(all.w - words.w) * aside, (all.h - words.h) / 2, words.w, words.h});
}

// Of somebody or something: no paper, frame or wall.
bool isPicture(const Sprite& sprite) {
  // The limit is a fifth of the view's area: in a view of 1000 by 600 a sprite has to stay below
  // 120000 square points.
  const Size all = view().size;
  return sprite.frame() && !sprite.picture().starts_with("#ui/") && areaOf(sprite.worldBox()) < all.w * all.h / 5;
}

// Null is no button, which lets hidden() pass about_ without a check.
bool isButton(const Node* node) {
  const Size all = view().size;
  return node && node->hasTouch() && node->touchable() && areaOf(node->worldBox()) < all.w * all.h / 5;  // a larger one is a ground
}

// Lowers most to the distance of the nearest words and hands it on from child to child. The node
// it is about is skipped with all its children, since its own words may lie close.
float airAround(const Node& node, const Node& about, const Rect& what, Rect seen, float most) {
  constexpr float breath = 3;
  if (!node.visible() || !node.opacity() || &node == &about || dynamic_cast<const GuideSheet*>(&node) || dynamic_cast<const MapView*>(&node)) return most;
  // Only what shows through a clipping node counts: words scrolled out of it become empty and
  // limit nothing.
  if (node.clipping()) seen = node.worldBox().common(seen);
  if (const auto* label = dynamic_cast<const Label*>(&node); label && !label->text().empty()) {
    const Rect words = wordsOf(*label).common(seen);
    // The greatest of the four signed gaps decides, because a frame that grows evenly touches the
    // words only once both axes have closed. If the thing ends at x = 200 and words beside it
    // start at 215, that is 15, less 3 for breath: 12. Overlapping words give a negative number,
    // which air() raises to 0.
    const float between = std::max({words.x - what.right(), what.x - words.right(), words.y - what.top(), what.y - words.top()});
    if (!words.empty() && !what.holds(words.middle())) most = std::min(most, between - breath);
  }
  for (const auto& child : node.children()) most = airAround(*child, about, what, seen, most);
  return most;
}

}  // namespace

// The node isn't owned, and hidden() looks at it again through about_, so it has to outlive the
// use of this Room.
Room::Room(const Node& window, const Node* about) : about_(about) {
  if (about) what_ = about->worldBox();
  const Size all = view().size;
  gather(window, {0, 0, all.w, all.h});
}

void Room::gather(const Node& node, Rect seen) {
  // Each early return drops the whole subtree, so the tutorial's own nodes never count as
  // something to keep free.
  if (!node.visible() || !node.opacity() || dynamic_cast<const GuideSheet*>(&node) || node.name() == "fun_guide_node") return;
  if (const auto* map = dynamic_cast<const MapView*>(&node)) {
    // A map names its signs itself; its children are not walked.
    for (const auto& signs : {map->hung(), map->told()}) told_.insert(told_.end(), signs.begin(), signs.end());
    return;
  }
  if (const auto dim = node.find<Sprite>("mask"); dim && dim->visible()) return;  // not what he is at now
  const Rect box = node.worldBox().common(seen);
  if (node.clipping()) seen = box;
  const auto* label = dynamic_cast<const Label*>(&node);
  const auto* picture = dynamic_cast<const Sprite*>(&node);
  const Rect words = label ? wordsOf(*label).common(seen) : Rect{};
  if (label && !label->text().empty()) told_.push_back(words);
  if (picture && isPicture(*picture)) told_.push_back(box);
  // Only the upper 60% is kept: a figure 100 high standing at y = 200 counts from 240 to 300.
  if (dynamic_cast<const Figure*>(&node)) told_.push_back({box.x, box.y + 0.4f * box.h, box.w, 0.6f * box.h});  // a face
  // Such a label is already in told_ as well, so hidden() charges for it twice, once as words and
  // once as a number.
  if (label && std::ranges::any_of(label->text(), [](char letter) { return letter >= '0' && letter <= '9'; })) numbers_.push_back(words);
  if (isButton(&node)) buttons_.push_back(box);
  for (const auto& child : node.children()) gather(*child, seen);
}

float Room::air(const Node& about, const Rect& what, float most) {
  return std::max(0.f, airAround(windowOf(&about), about, what, {0, 0, view().size.w, view().size.h}, most));
}

const Node& Room::windowOf(const Node* node) {
  // Climbs to the nearest popup, the node itself included. A node outside of any popup gives the
  // running scene, even while popups are open.
  const Node* window = node;
  while (window && !dynamic_cast<const PopupLayer*>(window)) window = window->parent();
  // Without a node the last popup among the scene's children wins, as each one found replaces the
  // one before.
  for (const auto& child : running()->children())
    if (!node && dynamic_cast<const PopupLayer*>(child.get())) window = child.get();
  return window ? *window : *running();
}

// The usual ones stand close to it; further away there may be more room.
std::vector<Room::Place> Room::places(Size bubble) const {
  constexpr float step = 10, furthest = 300, habit = 200, by_the_point = 40;
  const Size all = view().size;
  const float half = bubble.w / 2, high = bubble.h / 2;
  // Leaves room for the face at the left and above. The std::max keeps the upper bound from
  // falling below the lower one, which std::clamp doesn't allow; a bubble too wide is then pinned
  // to the left bound.
  const auto inside = [&](Point at) {
    return Point{std::clamp(at.x, rim + her_face.w + half, std::max(rim + her_face.w + half, all.w - rim - half)),
                 std::clamp(at.y, rim + high, std::max(rim + high, all.h - her_face.h - high))};
  };
  std::vector<Place> found;
  float odd = 0;
  // Each place costs 200 more than the one added before it, so the order of the calls is the order
  // of preference.
  const auto add = [&](Point at, Place::Side side) { found.push_back({inside(at), side, std::exchange(odd, odd + habit)}); };
  if (!about_) {
    for (float y = high + apart; y < all.h - high; y += high)
      for (const float x : {all.w / 2, 0.f, all.w}) add({x, y}, Place::anywhere);
    return found;
  }
  const Point middle = what_.middle();
  const bool up = all.h - what_.top() > what_.y;
  for (float away = 0; away <= furthest; away += step) {
    const float off = apart + away;
    // Every distance starts anew at 40 per point. The third place at the nearest distance costs
    // 400, just as much as the first one 10 points further away.
    odd = by_the_point * away;
    // Shifted by half - apart, the bubble still reaches 36 points past the thing's middle.
    for (const float aside : {0.f, 1.f, -1.f})
      for (const bool above : {up, !up})
        add({middle.x + aside * (half - apart), above ? what_.top() + off + high : what_.y - off - high}, above ? Place::above : Place::below);
    for (const float aside : {0.f, 1.f, -1.f}) add({what_.x - off - half, middle.y + aside * (high - apart)}, Place::left);
    for (const float aside : {0.f, 1.f, -1.f}) add({what_.right() + off + her_face.w + half, middle.y + aside * (high - apart)}, Place::right);
  }
  return found;
}

// What it hides, in square points; what it is about counts for more than all the rest.
float Room::hidden(const Rect& bubble, const Rect& face) const {
  // Buttons cost half the area that is covered, but words and pictures their whole box plus 2500
  // at the slightest touch. A label of 100 by 20 costs 4500, or 13500 if its middle lies within
  // 120 points of the button in question.
  constexpr float whole = 20, line = 2500, near = 120, twin = 3, number = 25000;
  const auto area = [&](const Rect& box) { return areaOf(bubble.common(box)) + areaOf(face.common(box)); };
  float sum = about_ ? whole * area(what_) : 0;
  for (const Rect& box : buttons_) sum += area(box) / 2;
  // Words hidden in part can't be read, and those around a button tell what it does.
  const Rect around = isButton(about_) ? Rect{what_.x - near, what_.y - near, what_.w + 2 * near, what_.h + 2 * near} : Rect{};
  for (const Rect& box : told_)
    if (area(box) > 0) sum += (areaOf(box) + line) * (around.holds(box.middle()) ? twin : 1);
  // He decides by them.
  for (const Rect& box : numbers_)
    if (area(box) > 0) sum += number;
  return sum;
}

// An arrow over another button would seem to mean that one.
bool Room::straysFrom(const Place& place, const Rect& bubble) const {
  // The strip between the thing and the bubble, as wide as the thing. At the sides it is empty, so
  // those places never stray.
  const Rect way = place.side == Place::above   ? Rect{what_.x, what_.top(), what_.w, bubble.y - what_.top()}
                   : place.side == Place::below ? Rect{what_.x, bubble.top(), what_.w, what_.y - bubble.top()}
                                                : Rect{};
  // The nearest distance, 36, is within the arrow's 45; the next, 46, is not, unless the bubble
  // was pushed back into the view.
  const bool points = !way.empty() && way.h <= her_arrow;
  return points && std::ranges::any_of(buttons_, [&](const Rect& box) { return way.meets(box); });
}

Rect Room::all() const {
  constexpr float frame = 12;
  // Only the thing itself gets a margin: standing from 100 to 160 it gives 88 to 172. The width is
  // always that of the view.
  float low = about_ ? what_.y - frame : INFINITY, high = about_ ? what_.top() + frame : 0;
  for (const auto* boxes : {&buttons_, &told_})
    for (const Rect& box : *boxes)
      if (!box.empty()) {
        low = std::min(low, box.y);
        high = std::max(high, box.top());
      }
  return {0, low, view().size.w, high - low};
}

Room::Place Room::best(Size bubble) const {
  // Around a thing, the extra cost of a place is at most 14200 and straying adds 10000, so the
  // million for hiding anything outweighs both.
  constexpr float head = 84, air = 6, any = 1e6f, astray = 10000;
  Place best;
  float least = INFINITY;
  for (const Place& place : places(bubble)) {
    const Rect box{place.at.x - bubble.w / 2, place.at.y - bubble.h / 2, bubble.w, bubble.h};
    const float hides = hidden({box.x - air, box.y - air, box.w + 2 * air, box.h + 2 * air}, {box.x - her_face.w, box.top() + her_face.h - head, head, head});
    const float cost = hides + place.odd + (hides > 0 ? any : 0) + (straysFrom(place, box) ? astray : 0);
    // On a tie the earlier place stays, which is the more usual one.
    if (cost >= least) continue;
    least = cost;
    best = place;
    best.hides = hides > 0;
  }
  return best;
}
