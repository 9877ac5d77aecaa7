/*
 * Sets items in a row on an inner node and slides that node sideways, clipped to the strip. A drag
 * moves the inner node and follows which item is nearest; letting go starts an eased move that
 * centres this item and then passes it to the callback. Only layOut places the items themselves,
 * so the rest reckons with the inner node's offset. The move carries a tag by which a new drag or
 * a new layout stops it.
 */
#include "app/component/every_good_list.h"

#include <cmath>

#include "app/helper/music.h"

using namespace stage;

namespace {
constexpr float drag_from = 5;
constexpr int snapping = 1;
}  // namespace

EveryGoodList::EveryGoodList(std::function<void(Node&)> snap) : snap_(std::move(snap)), inner_(make<Node>()) {
  setClipping(true);
  cascadeColor(true);
  inner_->setAnchor({0, 0});
  inner_->cascadeColor(true);
  add(inner_);
  onTouch([this](Node&, const Touch& touch) { drag(touch); });
}

void EveryGoodList::pushItem(Ref<Node> item) {
  item->setAnchor({0.5f, 0.5f});
  inner_->add(item);
  items_.push_back(std::move(item));
  layOut();
}

// From the left edge, without gaps; a single one stands in the middle.
void EveryGoodList::layOut() {
  float x = 0;
  for (const auto& item : items_) {
    const Rect box = item->box();
    // The anchor is the middle, so boxes 100 and 60 wide get x 50 and 130.
    item->setPosition(x + box.w / 2, box.h / 2);
    x += box.w;
  }
  inner_->stop(snapping);
  inner_->setPosition(items_.size() == 1 ? size().w / 2 - middleOf(*items_[0]) : 0, 0);
}

int EveryGoodList::goodItem() const {
  // The strip's middle as the inner node sees it: 300 wide and moved by -80, that is 150 + 80 =
  // 230.
  const float middle = size().w / 2 - inner_->position().x;
  size_t best = 0;
  // Between two equally near items the earlier one stays. An empty list gives 1 as well, so check
  // items_ before using the result as an index.
  for (size_t i = 1; i < items_.size(); ++i)
    if (std::abs(middleOf(*items_[i]) - middle) < std::abs(middleOf(*items_[best]) - middle)) best = i;
  return int(best) + 1;
}

bool EveryGoodList::takesOver(const Touch& touch) { return touch.phase == Touch::moved && std::abs(toLocal(touch.at).x - toLocal(touch.start).x) >= drag_from; }

void EveryGoodList::drag(const Touch& touch) {
  const float x = toLocal(touch.at).x;
  if (touch.phase == Touch::began) {
    from_ = x;
    dragging_ = false;
    return;
  }
  if (touch.phase == Touch::moved) {
    if (!dragging_ && std::abs(x - from_) < drag_from) return;
    dragging_ = true;
    inner_->stop(snapping);
    // from_ moves along, so each event adds only its own step; the first step includes the
    // distance that was held back below drag_from.
    inner_->setPosition(inner_->position().x + x - std::exchange(from_, x), 0);
    if (const int near = goodItem(); std::exchange(nearest_, near) != near) helper::music::playSound("list_tick");
    return;
  }
  if (!std::exchange(dragging_, false) || items_.empty()) return;
  auto* item = items_[size_t(goodItem()) - 1].get();
  inner_->run(moveTo({size().w / 2 - middleOf(*item), 0}, 0.3f)
                  .ease(easeOut())
                  .then(call([this, kept = Ref<Node>(item)] {
                    kept->setScale(1);
                    kept->setColor({255, 255, 255});
                    // Works on a copy, so the function outlives the list if the callback removes
                    // it.
                    if (const auto snap = snap_) snap(*kept);
                  }))
                  .tagged(snapping));
}
