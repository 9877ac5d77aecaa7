/*
 * Computes positions and scales for nodes from the size of the view, of a parent or of siblings.
 * Placement by the view is worked out in view coordinates and then converted with the parent's
 * toLocal, which is why those methods insist on a parent. Most results are set once and do not
 * follow later changes; stayInMiddle is the exception, as it watches for turns.
 */
#include "app/helper/layout.h"

#include <stdexcept>
#include <utility>

#include "stage/scene.h"

using namespace stage;

namespace helper::layout {

void align(Node& node, std::string_view letters, std::initializer_list<float> distances) {
  Node* parent = node.parent();
  if (!parent) throw std::logic_error("Dock node must has parent!");
  const Size screen = view().size;
  const Rect box = node.box();
  const Point anchor = node.anchor();
  Point at = node.position();
  auto distance = distances.begin();
  for (const char letter : letters) {
    // Letters without a distance are ignored. If two letters concern the same axis, the later one
    // wins.
    if (distance == distances.end()) break;
    const float v = *distance++;
    if (letter == 'l')
      at.x = v + box.w * anchor.x;
    else if (letter == 'r')
      at.x = screen.w - v - box.w * (1 - anchor.x);
    else if (letter == 'b')
      at.y = v + box.h * anchor.y;
    else if (letter == 't')
      at.y = screen.h - v - box.h * (1 - anchor.y);
    else if (letter == 'h')
      at.x = screen.w / 2 + v + box.w * (anchor.x - 0.5f);
    else if (letter == 'v')
      at.y = screen.h / 2 + v + box.h * (anchor.y - 0.5f);
  }
  node.setPosition(parent->toLocal(at));
}

void fullScreen(Node& node, Point part) {
  Node* parent = node.parent();
  if (!parent) throw std::logic_error("must has parent");
  const Size screen = view().size;
  const Point at = parent->toLocal({node.anchor().x * screen.w, node.anchor().y * screen.h});
  Point scale = node.scale(), place = node.position();
  // A width of 0 is skipped to avoid dividing by it. A node 500 wide with part 0.5 in a view of
  // 1000 gets scale 1.
  if (part.x > 0 && node.size().w > 0) {
    scale.x = part.x * screen.w / node.size().w;
    place.x = at.x;
  }
  if (part.y > 0 && node.size().h > 0) {
    scale.y = part.y * screen.h / node.size().h;
    place.y = at.y;
  }
  node.setScale(scale);
  node.setPosition(place);
}

// The larger ratio wins: a picture of 500 x 400 in a view of 1000 x 600 is doubled to 1000 x 800.
// The position is left alone.
void cover(Node& picture) { picture.setScale(std::max(view().size.w / picture.size().w, view().size.h / picture.size().h)); }

void adaptation(Node& node) {
  // Multiplies the scale that is already there, so a second call stretches again. A view of 1420
  // gives a factor of 1.25.
  if (const float wide = view().size.w / 1136; wide > 1) node.setScale(Point{node.scale().x * wide, node.scale().y});
}

void stayInMiddle(Node& child, bool as_high) {
  struct Around {
    Size size;
  };
  // The parent's size is stored as the base for the first turn, so the child must have its parent
  // by now.
  child.data<Around>().size = child.parent()->size();
  watch(child, turned, [&child, as_high] {
    // The new size replaces the old in the same step, so each turn is measured against the one
    // before.
    const Size now = child.parent()->size(), old = std::exchange(child.data<Around>().size, now);
    if (as_high && old.h > 0 && now.h > 0) child.setScale(child.scale() * (now.h / old.h));
    // Half the growth keeps the distance from the middle: a parent going from 800 to 1000 wide
    // moves the child by 100. With as_high, y stays and the scale takes up the change.
    child.setPosition(child.position() + Point{now.w - old.w, as_high ? 0 : now.h - old.h} * 0.5f);
  });
}

void addChildCenter(Node& parent, Ref<Node> child, Point offset) {
  child->setPosition(parent.centre() + offset);
  parent.add(std::move(child));
}

void link(Link mode, std::span<Node* const> nodes, float margin, float gap) {
  if (nodes.empty() || !nodes[0]->parent()) return;
  // The empty test above matters here, because size() - 1 is unsigned and would wrap.
  float total = gap * float(nodes.size() - 1);
  for (const Node* node : nodes) total += node->box().w;
  const float room = nodes[0]->parent()->size().w;
  // With room 500, two nodes of 100 and a gap of 20, total is 220 and a centred row starts at 140.
  // For Link::first the margin has no effect.
  float x = mode == Link::left ? margin : mode == Link::right ? room - total - margin : mode == Link::center ? (room - total) / 2 + margin : nodes[0]->box().x;
  for (Node* node : nodes) {
    const float width = node->box().w;
    node->setPosition(x + node->anchor().x * width, node->position().y);
    x += width + gap;
  }
}
void link(Link mode, std::initializer_list<Node*> nodes, float margin, float gap) { link(mode, std::span(nodes.begin(), nodes.size()), margin, gap); }

void setXCenter(float x, Node& first, Node& second, float gap) {
  const float w1 = first.box().w, w2 = second.box().w, left = x - w1 / 2 - w2 / 2 - gap;
  // Both positions are computed as middles, so the two nodes need a horizontal anchor of 0.5.
  first.setPosition(left + w1 / 2 + gap / 2, first.position().y);
  second.setPosition(left + w1 + w2 / 2 + gap, second.position().y);
}

void changeAnchor(Node& node, Point anchor) {
  // Must be read before setAnchor. Going from 0 to 0.5 on a node 100 wide moves x by 50.
  const Point moved = anchor - node.anchor();
  node.setPosition(node.position() + Point{moved.x * node.size().w, moved.y * node.size().h});
  node.setAnchor(anchor);
}

Point gridPos(int columns, Point gap, const Node& cell, int index) {
  const Rect box = cell.box();
  // Index 5 in 3 columns is column 1, row 1, both from 0. A cell of 100 x 50 with gaps of 10 and
  // anchor 0.5 then lies at 160, 85; y grows with the row.
  const int column = (index - 1) % columns, row = (index - 1) / columns;
  return {float(column) * (box.w + gap.x) + cell.anchor().x * box.w, float(row) * (box.h + gap.y) + cell.anchor().y * box.h};
}

}  // namespace helper::layout
