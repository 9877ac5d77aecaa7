/*
 * Spreads a loaded layout over the whole view and makes the finger and the frame that point at
 * things. layoutRevise() fits the layout to the view again and calls arrange() last, so subclasses
 * place their nodes by final sizes. The finger and the frame move by actions that repeat for ever
 * and need no further calls. surround() asks Room how far the frame may stand off.
 */
#include "app/module/guide/sheet.h"

#include <cmath>
#include <numbers>

#include "app/app.h"
#include "app/csv/csv.h"
#include "app/helper/layout.h"
#include "app/module/guide/room.h"
#include "stage/layout.h"
#include "stage/list.h"

using namespace stage;

// Doesn't call arrange(): from a constructor a virtual call would not reach the subclass.
GuideSheet::GuideSheet(std::string_view layout) {
  setAnchor({0, 0});
  setSize(view().size);
  main_node = app.loadJson(this, layout);
}

void GuideSheet::layoutRevise() {
  setSize(view().size);
  main_node->setSize(view().size);
  reviseLayout(*main_node);
  main_node->setPosition(view().centre());
  arrange();
}

Ref<Node> pointingFinger(std::string_view way) {
  constexpr float tip = 0.36f, tap = 14;  // where on the picture's upper edge it ends, and how deep it taps
  const auto finger = make<Node>();
  const auto hand = make<Sprite>("#guide/finger");
  // With the anchor at the tip, the outer node's position is where the finger points; only the
  // hand moves inside it.
  hand->setAnchor({tip, 1});
  const auto by = csv::texts(way);
  // Two parts make it glide for half a second, rest as long and jump back. Any other number of
  // parts makes it tap.
  if (by.size() == 2)
    hand->run(moveTo({std::strtof(std::string(by[0]).c_str(), nullptr), std::strtof(std::string(by[1]).c_str(), nullptr)}, 0.5f)
                  .then(wait(0.5f))
                  .then(moveTo({}, 0))
                  .forever());
  else
    hand->run(moveBy({0, -tap}, 0.4f).ease(sineInOut).then(moveBy({0, tap}, 0.3f).ease(sineInOut)).forever());
  finger->add(hand);
  return finger;
}

// Each side by as much, however large it is: words stand close by.
Ref<Sprite> breathingFrame() {
  constexpr double pace = 0.8;  // seconds
  constexpr float deep = 3;     // points
  const auto frame = make<Sprite>("#guide/frame");
  frame->run(call([frame = frame.get()] {
               // Grows by 0 to 6 points in all: a frame 100 wide swings between scale 1 and 1.06.
               // The std::max avoids dividing by zero before a size is set.
               const float out = deep * float(1 - std::cos(2 * std::numbers::pi * now() / pace));
               const Size size = frame->size();
               frame->setScale(Point{1 + out / std::max(1.f, size.w), 1 + out / std::max(1.f, size.h)});
             }).forever());
  return frame;
}

// The rows of a list lie close together.
static bool isRow(const Node* node) {
  const Node* list = node ? node->parent() : nullptr;
  while (list && !dynamic_cast<const List*>(list)) list = list->parent();
  // More than 0.9 of the list's width makes a row; narrower cells get the usual distance.
  return list && node->size().w > 0.9f * list->size().w;
}

void surround(Sprite& frame, const Rect& what, const Node* node) {
  constexpr float rim = 3;                                                   // it breathes
  const float most = isRow(node) ? 0 : what.w > view().size.w / 2 ? 7 : 12;  // around something wide there is only room for the frame itself
  const float apart = node && most > 0 ? Room::air(*node, what, most) : most;
  // Stays 3 points inside the view, since breathing adds up to 3 on each side.
  const Rect box =
      Rect{what.x - apart, what.y - apart, what.w + 2 * apart, what.h + 2 * apart}.common({rim, rim, view().size.w - 2 * rim, view().size.h - 2 * rim});
  frame.setSize({box.w, box.h});
  frame.setPosition(box.middle());
}

void alignAs(Node& node, std::string_view place) {
  const auto parts = csv::texts(place);
  if (parts.size() < 2) return;
  const auto letters = csv::texts(parts[0], ','), distances = csv::texts(parts[1], ',');
  // A letter without a distance, or the reverse, is ignored.
  for (size_t i = 0; i < std::min(letters.size(), distances.size()); ++i)
    helper::layout::align(node, letters[i], {std::strtof(std::string(distances[i]).c_str(), nullptr)});
}
