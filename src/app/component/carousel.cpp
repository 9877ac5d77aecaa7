/*
 * Moves a strip of copied items behind a clipped view. A drag shifts the strip, and letting go
 * snaps the item nearest the middle into place through scrollToItem(), which reports it at the
 * end. Derived classes join in at two points: onScrolling() at each step and onChosen() after a
 * snap. An item's key is its place on the strip; round strips change it, while the tag keeps the
 * number it was pushed with.
 */
#include "app/component/carousel.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "app/helper/music.h"

using namespace stage;

namespace {
constexpr float drag_from = 5;
constexpr int snap = 1;
}  // namespace

Carousel::Carousel(const Ref<Node>& item, Chosen chosen) : strip_(make<Node>()), template_(item), item_size_(item->size()), chosen_(std::move(chosen)) {
  template_->remove();
  template_->cascadeColor(true);
  setClipping(true);
  setSize(item_size_);
  strip_->setAnchor({});
  add(strip_);
  onTouch([this](Node&, const Touch& touch) { drag(touch); });
}
bool Carousel::takesOver(const Touch& touch) { return touch.phase == Touch::moved && std::abs(toLocal(touch.at).x - toLocal(touch.start).x) >= drag_from; }

Ref<Node> Carousel::pushItem() {
  const auto item = template_->clone();
  const int key = int(items_.size()) + 1;
  item->setVisible(true);
  item->setTag(key);
  item->setAnchor({0.5f, 0});
  strip_->add(item);
  items_[key] = item;
  place(key);
  return item;
}

// Key 1 has its middle half an item from the strip's start: at a width of 100, key 3 stands at 250
// and key 0 at -50.
void Carousel::place(int key) { items_.at(key)->setPosition((float(key) - 0.5f) * item_size_.w, 0); }
float Carousel::off(int key) const { return strip_->position().x + items_.at(key)->position().x - size().w / 2; }

Ref<Node> Carousel::getGoodItem() const {
  const auto found = items_.find(good_index_);
  return found == items_.end() ? Ref<Node>() : found->second;
}
int Carousel::goodItem() const {
  const auto nearest = std::ranges::min_element(items_, {}, [this](const auto& item) { return std::abs(off(item.first)); });
  // With no items this gives 1, which scrollToItem() does not find and so ignores.
  return nearest == items_.end() ? 1 : nearest->first;
}

void Carousel::drag(const Touch& touch) {
  const float x = toLocal(touch.at).x;
  if (touch.phase == Touch::began) {
    last_ = x;
    // No item has this key, so the first step of a drag ticks, too.
    nearest_ = INT_MIN;
  } else if (touch.phase == Touch::moved) {
    // Until the finger has gone far enough, `last_` stays where it began, so the first step
    // catches up the whole way.
    if (!scrolling_ && std::abs(x - last_) < drag_from) return;
    scrolling_ = true;
    if (const int near = goodItem(); std::exchange(nearest_, near) != near) helper::music::playSound("list_tick");
    strip_->stop(snap);
    strip_->setPosition(strip_->position() + Point{x - std::exchange(last_, x), 0});
    onScrolling();
  } else if (std::exchange(scrolling_, false)) {
    // Reached after a drag alone; a mere tap moves nothing.
    scrollToItem(goodItem());
  }
}

void Carousel::scrollToItem(int key, float seconds) {
  const auto item = items_.find(key);
  if (item == items_.end()) return;
  good_index_ = key;
  unschedule(watch_);
  // The move itself does not call onScrolling(), so a timer does for as long as the snap lasts.
  // The former timer is stopped first, so that two never run at once.
  watch_ = every(0.016f, [this] { onScrolling(); });
  strip_->stop(snap);
  // Shifting the strip by the item's distance brings it to the middle: at -200 with the item 40 to
  // the right, the strip goes to -240.
  strip_->run(moveTo({strip_->position().x - off(key), 0}, seconds)
                  .then(call([this, item = item->second] {
                    unschedule(watch_);
                    onScrolling();
                    onChosen(*item);
                    if (const auto chosen = chosen_) chosen(*item);  // it may close the window, and this with it
                  }))
                  .tagged(snap));
}

void Carousel::addArrows(std::string_view picture) {
  // Entering the scene again must not add a second pair.
  if (arrows_) return;
  arrows_ = make<PageArrow>(
      size().w - 100, [this](bool left, PageArrow&) { scrollToItem(good_index_ + (left ? -1 : 1)); }, picture);
  arrows_->setPosition(size().w / 2, size().h / 2 - 20);
  add(arrows_, 1000);
}

// Two would change sides for ever.
void RoundCarousel::onScrolling() {
  // At the first item, the last one is put before it, and the other way round, so the middle has
  // neighbours on both sides.
  if (items_.size() < 3) return;
  const bool at_first = std::abs(off(items_.begin()->first)) <= near_, at_last = std::abs(off(items_.rbegin()->first)) <= near_;
  const auto turn = [this](int from, int to) {
    // Gives the item a new key without copying it. Of keys 1 to 5, the 5 becomes 0 at the front,
    // or the 1 becomes 6 at the back; either way they stay without gaps.
    auto moved = items_.extract(from);
    moved.key() = to;
    items_.insert(std::move(moved));
    place(to);
  };
  if (at_first) turn(items_.rbegin()->first, items_.begin()->first - 1);
  if (at_last) turn(items_.begin()->first, items_.rbegin()->first + 1);
}

void RepeatList::toGoodItem(int key) {
  std::vector<Ref<Node>> order;
  for (const auto& [old, item] : items_) order.push_back(item);
  const auto count = int(order.size());
  if (count < 2 || key < 1 || key > count) return;
  // Starts one before `key`: of five, key 4 gives 3, 4, 5, 1, 2, and key 1 gives 5, 1, 2, 3, 4.
  // The keys are then written from 1 again, so this belongs before a scroll that may shift them.
  std::rotate(order.begin(), order.begin() + (key - 2 + count) % count, order.end());
  for (int i = 0; i < count; ++i) {
    items_[i + 1] = order[size_t(i)];
    place(i + 1);
  }
}

void MiddleView::scrollToItem(int key, float seconds) {
  // Clamped, so an arrow pressed at an end snaps to that end again.
  if (!items_.empty()) Carousel::scrollToItem(std::clamp(key, 1, int(items_.size())), seconds);
}
void MiddleView::onScrolling() {
  for (const auto& [key, item] : items_) {
    // Half the view's width off the middle, the scale is 1 - 0.5^1.25, about 0.58, and the grey
    // about 112. Beyond a full width it is held at 0, as a negative scale has no power of 1.5.
    const float scale = std::max(0.f, 1 - std::pow(std::abs(off(key)) / size().w, 1.25f / scrolling_scale_));
    const auto grey = uint8_t(255 * std::pow(scale, 1.5f));
    item->setScale(scale);
    item->setColor({grey, grey, grey});
  }
}
void MiddleView::onChosen(Node& item) {
  // Sets exact values, since a snap may end a fraction off the middle.
  item.setScale(1);
  item.setColor({255, 255, 255});
  // Keys run from 1 to the count here, as this strip never turns round.
  if (arrows_) arrows_->setArrowVisible(good_index_ > 1, good_index_ < int(items_.size()));
}
