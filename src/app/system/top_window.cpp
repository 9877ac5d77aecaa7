#include "app/system/top_window.h"

#include <algorithm>
#include <initializer_list>

#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/fingers.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr Point corner{1, 1};
Signal<bool&> back_key;  // true: something has gone

void press(Node& node, Point at) {
  const Ref<Node> keep(&node);
  for (const auto phase : {Touch::began, Touch::ended}) node.touchNow({phase, 0, at, at, at});
}

bool within(const Node* node, const Node& outer) {
  while (node && node != &outer) node = node->parent();
  return node;
}

bool seen(const Node& node) {
  const Point at = node.toWorld(node.centre());
  const Node* up = &node;
  while (up && up->visible()) up = up->parent();
  return !up && Rect{0, 0, view().size.w, view().size.h}.holds(at);
}

// A sheet that lies over the button takes the finger, and goes first: a smaller one at a tap beside it.
bool pressWayOut(const Node& from, std::initializer_list<const char*> names) {
  for (const char* name : names) {
    const auto button = from.seek(name);
    if (!button || !button->hasTouch() || !seen(*button)) continue;
    Point at = button->worldCentre();
    if (const Node* over = touchedAt(at); over && !within(over, *button) && !over->worldBox().holds(corner)) at = corner;
    Node* hit = touchedAt(at);
    press(hit && within(hit, from) ? *hit : *button, at);
    return true;
  }
  return false;
}

// One without a cross goes at a tap beside it, or anywhere: at once, or a step further. False: it wants an answer.
bool tapBeside(PopupLayer& window) {
  Node* blank = touchedAt(corner);
  if (!blank || !within(blank, window)) return false;
  const bool sheet = blank != &window.mask();
  press(*blank, corner);
  return sheet || window.closing() || !window.parent();
}

// The second of two quick ones was for a window that is on its way out.
bool leaving() {
  const auto leaves = [](const auto& child) {
    const auto* window = dynamic_cast<const PopupLayer*>(child.get());
    return window && window->closing();
  };
  return std::ranges::any_of(running()->children(), leaves);
}

bool onTop(const Node& node) {
  const Node* up = &node;
  while (up && up->visible() && !dynamic_cast<const PopupLayer*>(up)) up = up->parent();
  return !up || up == topWindow();
}

}  // namespace

void goesFirst(Node& card, std::function<void()> close) {
  watch(card, back_key, [&card, close = std::move(close)](bool& gone) {
    if (gone || !onTop(card)) return;
    gone = true;
    close();
  });
}

PopupLayer* topWindow() {
  PopupLayer* top = nullptr;
  if (running())
    for (const auto& child : running()->children())
      if (auto* window = dynamic_cast<PopupLayer*>(child.get()); window && !window->closing()) top = window;
  return top;
}

bool goBack() {
  if (!running()) return false;
  if (inTransition()) return true;
  bool gone = false;
  back_key(gone);
  if (gone) return true;
  const Ref<PopupLayer> window(topWindow());
  if (!window) return leaving() || pressWayOut(*running(), {"btn_back", "img_back"});
  if (window->name() == "_exit_query_box_" && !upward::isForceOver()) return pressWayOut(*window, {"btn_cancel"});
  if (!pressWayOut(*window, {"btn_close", "btn_back", "img_back", "close", "skip"})) return tapBeside(*window);
  return upward::isForceOver() || window->closing() || !window->parent();
}
