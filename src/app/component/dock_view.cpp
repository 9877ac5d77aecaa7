/*
 * Turns a snapping list into one that knows its first item. Whenever a movement stops, the
 * position becomes an index, which is stored and passed to `adapt_`; touches on pushed items reach
 * `click_` unless the finger strayed.
 */
#include "app/component/dock_view.h"

#include <cmath>

#include "app/app.h"

using namespace stage;

DockView::DockView(Ref<Node> item_model, Click click, Adapt adapt, bool vertical)
    : List(vertical ? down : right), click_(std::move(click)), adapt_(std::move(adapt)), item_(item_model->size()), vertical_(vertical) {
  setTemplate(std::move(item_model));
  setInertia(false);
  setSnap(true);
  onEvent([this](List&, Event event) {
    if (event != stopped || last() <= 0) return;
    // The distance from the start, which is the top in a vertical list. Rounded to whole items,
    // 240 with items of 100 gives 2.
    const float gone = vertical_ ? inner().position().y - (size().h - inner().size().h) : -inner().position().x;
    first_ = std::clamp(int(std::floor(gone / extent(item_) + 0.5f)), 0, last());
    if (adapt_) adapt_(*this, first_);
  });
}

// Ten items of 100 in a view of 350: 10 - 4 = 6.
int DockView::last() const { return int(items().size()) - int(std::ceil(extent(size()) / std::max(1.f, extent(item_)))); }

Ref<Node> DockView::pushItem() {
  auto item = append();
  item->cascadeColor(true);
  item->onTouch([this](Node& self, const Touch& now) { touch(self, now); });
  return item;
}

void DockView::scrollToItem(int index, float time) {
  if (last() <= 0) return;
  first_ = std::clamp(index, 0, last());
  scrollTo(100 * float(first_) * extent(item_) / (extent(inner().size()) - extent(size())), time, false);
}

void DockView::touch(Node& item, const Touch& touch) {
  if (effect_ == "comm") app.commClickEffect(item, touch.phase);
  if (effect_ == "tint") app.tintClickEffect(item, touch.phase);
  if (touch.phase == Touch::began) can_click_ = true;
  // Stays false even if the finger comes back.
  if (distance(touch.at, touch.start) > slop) can_click_ = false;
  if (touch.phase != Touch::ended || !can_click_) return;
  app.clickProtect(item);
  // The copy outlives this view, should the click remove it.
  const auto click = click_;
  if (click) click(item, indexOf(item));
}
