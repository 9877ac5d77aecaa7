/*
 * Opens a panel at a node and closes the one before it, keeping weak references so that the window
 * alone owns the panel.
 */
#include "app/module/gamecontest/pop_out.h"

#include <algorithm>
#include <utility>

#include "app/app.h"

using namespace stage;

Ref<Node> PopOut::open(Node& window, std::string_view layout, Node& at) {
  // This is asked before close(), which empties panel_ and would make the answer false.
  const bool there = pointsAt(at);
  close();
  if (there) return {};
  const auto panel = app.loadJson(&window, layout);
  panel->setPosition(window.toLocal(at.worldCentre()));
  panel->setZ(50);
  panel->setScale(0);
  panel->run(scaleTo(1, 0.1f));
  panel_ = Weak<Node>(panel);
  at_ = Weak<Node>(&at);
  return panel;
}

void PopOut::settle() {
  const auto panel = panel_.get();
  const auto frame = panel->child("img_bg"), tail = frame->child("jiantou");
  const float half = frame->size().w / 2 + 8, x = panel->position().x;
  // With a parent 600 wide and a frame of 200, half is 108: a panel at 50 moves 58 to the right,
  // and the tail goes from 100 to 42 so that it still points at the same spot. The inner max keeps
  // the bounds in order when the frame is wider than the parent.
  const float aside = std::clamp(x, half, std::max(half, panel->parent()->size().w - half)) - x;
  panel->setPosition(panel->position() + Point{aside, 0});
  tail->setPosition(frame->size().w / 2 - aside, tail->position().y);
}

void PopOut::close() {
  // panel_ is emptied first, so a panel that is still shrinking no longer counts as open.
  if (auto* panel = std::exchange(panel_, {}).get()) panel->run(scaleTo(0, 0.1f).then(removeSelf()));
}
