/*
 * Builds a scrolling list of rows: text with an optional value at the right, gaps, centred nodes
 * and rules. The push methods append in the order of their calls, with widths taken from the
 * list's size at that moment. List events go to more_, which shows an arrow while there is more
 * below.
 */
#include "app/component/property_view.h"

#include "app/helper/action.h"

using namespace stage;

namespace {
constexpr float indent = 20;

Ref<RichText> written(const PropertyView::Text& text, float width) {
  return make<RichText>(text.text, RichLook{.font = text.size, .color = text.color, .line = text.line, .width = width});
}
}  // namespace

PropertyView::PropertyView(Size size) {
  setMargin(8);
  setSize(size);
  onEvent([this](List&, Event event) { more_.hear(event); });
}

Ref<Node> PropertyView::row(float height) {
  auto made = make<Node>();
  made->setSize({size().w, height});
  return made;
}

void PropertyView::pushText(const Text& text, const Text& value) {
  const auto left = written(text, value.text.empty() ? size().w - 2 * indent : 0);
  // Two points stay free above and below: a text 30 high gets a row of 34 with its middle at 17.
  // The value does not add to the height.
  const float middle = left->size().h / 2 + 2;
  auto line = row(left->size().h + 4);
  left->setAnchor({0, 0.5f});
  left->setPosition(Point{indent, middle} + text.offset);
  line->add(left);
  if (!value.text.empty()) {
    const auto right = written(value, 0);
    right->setAnchor({1, 0.5f});
    right->setPosition(Point{size().w - indent, middle} + value.offset);
    line->add(right);
    if (value.pop) helper::action::popValue(*right, value.pop, helper::action::Side::left);
  }
  append(line);
}

void PropertyView::pushSpace(float height) { append(row(height)); }

void PropertyView::pushCenterNode(Ref<Node> node) {
  auto line = row(node->size().h);
  node->setAnchor({0.5f, 0.5f});
  node->setPosition(line->centre());
  line->add(std::move(node));
  append(line);
}

void PropertyView::pushLine() {
  auto line = make<Sprite>("#rich/line");
  line->setScale(Point{(size().w - 2 * indent) / line->size().w, 1});
  pushCenterNode(line);
}

void PropertyView::onEnter() {
  // The list is measured when this fires, so rows pushed shortly after entering still count.
  after(0.1f, [this] { more_.show(*this); });
}
