/*
 * Scrolls items or whole pages by moving one inner node within an outer one that clips it. Changes
 * to a List's items, size or margins end in layOut(), which places the items and then the inner
 * node. A finger moves that directly; a throw, the wheel or a jump with a duration only sets a
 * speed or a goal, and the poller that runs while the list is on stage carries it out. Items from
 * fill() are made bit by bit, and whoever needs the far end makes the rest first. Pages have no
 * speed: the end of a drag starts a move to one page.
 */
#include "stage/list.h"

#include <array>
#include <cmath>

#include "stage/canvas.h"
#include "stage/scene.h"

namespace stage {

namespace {

constexpr float slowing = 3.2f;  // share of its speed that a thrown list loses in a second, as a rate
// Also a rate: after one frame exp(-12 / 60), about 82 % of the way beyond the end is left.
constexpr float pull = 12;       // how fast it comes back from beyond its ends
constexpr float frame = 1 / 60.f;

// The finger must have gone further than `slop`, and further along than across. So a list inside
// one that goes the other way leaves it the touches that are meant for it.
bool alongWay(const Touch& touch, bool down) {
  const Point way = touch.at - touch.start;
  const float on = std::abs(down ? way.y : way.x), across = std::abs(down ? way.x : way.y);
  return on > slop && on > across;
}

// Where a list goes on behind one of its edges, a shadow lies on that.
class Edges final : public Node {
 public:
  Edges() {
    setName("edges");
    setAnchor({0, 0});
  }
  Ref<Node> clone() const override {
    auto made = make<Edges>();
    copyTo(*made);
    return made;
  }

 private:
  static constexpr float widest = 24, dark = 0.42f;
  void draw(Canvas& canvas) override {
    // May only be a child of a List; the cast doesn't check it.
    auto& list = static_cast<List&>(*parent());
    if (list.items().empty()) return;  // margins alone are nothing to look for
    const Rect all = list.inner().box();
    const auto [w, h] = size();
    // The box of the inner node is in the list's own coordinates. With a view of 300, contents of
    // 500 and the list at its start it reaches from -200 to 300: nothing is hidden above, 200
    // below. Across the way both are equally wide, so those two calls draw nothing.
    shadow(canvas, all.top() - h, {0, h}, {w, h}, {0, -1});
    shadow(canvas, -all.y, {0, 0}, {w, 0}, {0, 1});
    shadow(canvas, -all.x, {0, 0}, {0, h}, {1, 0});
    shadow(canvas, all.right() - w, {w, 0}, {w, h}, {-1, 0});
  }
  // `hidden`: how much lies behind the edge between two corners. There it fades away: what the list lies on may be round.
  void shadow(Canvas& canvas, float hidden, Point one, Point other, Point inwards) const {
    // Less than a pixel or so comes from rounding, not from hidden items.
    if (hidden <= 1) return;
    const Rect& spot = white().uv;
    const auto corner = [&](Point at, float strength) {
      return SDL_Vertex{canvas.pixel(placed()(at)), Canvas::blend({0.55f, 0.36f, 0.16f, strength * shade().a}), {spot.x + spot.w / 2, spot.y + spot.h / 2}};
    };
    // As deep as what is hidden, up to 24, so the shadow grows as the list leaves its end instead
    // of jumping in.
    const Point step = inwards * std::min(widest, hidden), along = other - one;
    // The share of the edge that fades at either corner: 24 of 240 is 0.1, and a short edge stops
    // at a quarter. The edge runs straight along one axis, so the sum is its length; the 1 keeps
    // an empty one from dividing by zero.
    const float soft = std::min(0.25f, widest / std::max(1.f, std::abs(along.x) + std::abs(along.y)));
    const std::array<std::pair<float, float>, 4> stops{{{0, 0}, {soft, dark}, {1 - soft, dark}, {1, 0}}};  // how far along, how dark
    for (size_t i = 0; i + 1 < stops.size(); ++i) {
      const Point from = one + along * stops[i].first, to = one + along * stops[i + 1].first;
      const std::array corners{corner(from, stops[i].second), corner(to, stops[i + 1].second), corner(to + step, 0), corner(from + step, 0)};
      std::ranges::copy(corners, canvas.quads(*white().sheet, 1));
    }
  }
};

}  // namespace

// ---- List ----

List::List(Way way) : way_(way), inner_(make<Node>()) {
  // The names matter: clone() finds its copy by "inner", and setSize() finds the shadows by
  // "edges".
  inner_->setName("inner");
  inner_->setAnchor({0, 0});
  add(inner_);
  add(make<Edges>(), 1);
  setClipping(true);
  onTouch([this](Node&, const Touch& touch) { drag(touch); });
}

void List::setWay(Way way) {
  way_ = way;
  layOut();
}
void List::setMargin(float between, float around) {
  between_ = between;
  around_ = around;
  layOut();
}
void List::setColumns(int count) {
  reshape([=, this] { columns_ = std::max(1, count); });
}
void List::setSize(Size size) {
  reshape([=, this] { Node::setSize(size); });
  // The shadows are drawn along the edges of their own box, so they have to grow with the list.
  if (const auto edges = find("edges")) edges->setSize(size);
}
// Keeps the share that was scrolled, not the distance: 50 of 100 becomes 100 of 200. Of several
// changes in a row the first one notes it, since those in between may leave no room at all and
// would read as 0.
void List::reshape(const std::function<void()>& change) {
  if (!place_ && !moving()) place_ = percent();
  change();
  layOut();
}
void List::setTemplate(Ref<Node> item) {
  // The template may stand in the tree of a layout. It is taken out, so that it isn't drawn
  // itself.
  item->remove();
  template_ = std::move(item);
}

Ref<Node> List::append() {
  auto item = fresh();
  append(item);
  return item;
}
Ref<Node> List::fresh() {
  if (!template_) {
    missing("list item", name());
    // Kept as the template, so the complaint comes once and the list still shows that something is
    // there.
    template_ = make<Panel>(Color{255, 0, 200, 160});
    template_->setSize({60, 40});
  }
  auto item = template_->clone();
  // The template may have been hidden where it was drawn.
  item->setVisible(true);
  return item;
}
void List::append(Ref<Node> item) { insert(std::move(item), items_.size()); }
void List::insert(Ref<Node> item, size_t at) {
  // Items that fill() still owes belong before this one. They are made now, or they would end up
  // behind it.
  if (owes() && at >= items_.size()) {
    makeAll();
    at = items_.size();
  }
  inner_->add(item);
  items_.insert(items_.begin() + ptrdiff_t(std::min(at, items_.size())), std::move(item));
  layOut();
}
void List::removeItem(size_t at) {
  if (at >= items_.size()) return;
  const auto item = items_[at];
  items_.erase(items_.begin() + ptrdiff_t(at));
  item->remove();
  layOut();
}
void List::removeItems() {
  wanted_ = made_ = 0;
  // Tells a makeSome() that is just calling back that its items are gone.
  ++emptied_;
  // Holds the items until each has been removed, while the list already counts as empty.
  const auto old = std::exchange(items_, {});
  for (const auto& item : old) item->remove();
  speed_ = lasts_ = offset_ = 0;
  place_.reset();
  layOut();
}
int List::indexOf(const Node& item) const {
  const auto found = std::find_if(items_.begin(), items_.end(), [&](const auto& i) { return i == &item; });
  return found == items_.end() ? -1 : int(found - items_.begin());
}

// Makes only as many as reach past the view. The poller adds the others, a few in each step, so
// that a long list opens quickly.
void List::fill(size_t count, std::function<void(Node&, size_t)> make) {
  removeItems();
  wanted_ = count;
  make_ = std::move(make);
  makeSome(count, view() + 1);
}

void List::makeSome(size_t most, float until) {
  const Ref<Node> keep(this);
  // A copy, because the callback may call fill() and so replace the function that is running.
  // `keep` does the same for the list itself.
  const auto make = make_;
  const int emptied = emptied_;
  for (; most > 0 && owes() && length_ < until; --most) {
    const auto item = fresh();
    // Filled in before it is added, so that its size is right when layOut() measures it.
    if (const size_t index = made_++; make) guarded("list item", make, *item, index);
    if (emptied != emptied_) return;  // by that, and perhaps it is being filled anew
    inner_->add(item);
    items_.push_back(item);
    // Only a search for the end of the view needs the length after each item; otherwise one layout
    // at the end is enough.
    if (until < whole) layOut();
  }
  layOut();
}

// Rows from the start; in a grid every column is as wide as the widest item, so that a short last row stands in line.
void List::layOut() {
  const bool down = way_ == List::down;
  // Without the sign, as a mirrored item takes up as much room as any other.
  const auto extent = [](const Node& item) { return Size{item.size().w * std::abs(item.scale().x), item.size().h * std::abs(item.scale().y)}; };
  const size_t columns = size_t(columns_);
  float widest = 0;
  for (const auto& item : items_) widest = std::max(widest, down ? extent(*item).w : extent(*item).h);
  const auto rowLength = [&](size_t first) {
    float most = 0;
    for (size_t i = first; i < std::min(first + columns, items_.size()); ++i) most = std::max(most, down ? extent(*items_[i]).h : extent(*items_[i]).w);
    return most;
  };
  length_ = 2 * around_;
  for (size_t i = 0; i < items_.size(); i += columns) length_ += rowLength(i) + (i ? between_ : 0);
  // At least the view, so that a short list lies at its start and not at its end.
  const float across = down ? size().w : size().h, whole = std::max(length_, view());
  inner_->setSize(down ? Size{across, whole} : Size{whole, across});
  // The middle of the first column, with the block of columns centred: in a width of 300, two of
  // 100 with 20 between them give (300 - 200 - 20) / 2 + 50 = 90, and the second stands at 210.
  const float first = (across - widest * float(columns) - between_ * float(columns - 1)) / 2 + widest / 2;
  float along = around_;
  for (size_t row = 0; row < items_.size(); row += columns) {
    const float length = rowLength(row);
    for (size_t i = row; i < std::min(row + columns, items_.size()); ++i) {
      Node& item = *items_[i];
      const float side = first + float(i - row) * (widest + between_), middle = along + length / 2;
      // y grows upwards, so a list that goes down is counted from the top.
      const Point centre = down ? Point{side, whole - middle} : Point{middle, across - side};
      const Size own{item.size().w * item.scale().x, item.size().h * item.scale().y};
      // A node's position is that of its anchor. With an anchor of 0 and a width of 100 that lies
      // 50 to the left of the centre. Here the sign of the scale counts.
      item.setPosition(centre + Point{(item.anchor().x - 0.5f) * own.w, (item.anchor().y - 0.5f) * own.h});
    }
    along += length + between_;
  }
  // A finger keeps the offset it has, even beyond an end. Otherwise a share noted by reshape() is
  // used, or the old offset, cut to what room is left.
  moveTo(dragging_ ? offset_ : place_ ? room() * *place_ / 100 : std::min(offset_, room()));
}

float List::startOf(size_t at) const {
  if (at >= items_.size()) return room();
  const Rect box = items_[at]->box();
  const float start = way_ == down ? inner_->size().h - box.top() : box.x;
  // Less the margin, so that the first item gives 0 and the others show the same space before
  // them. Near the end it stops where the list does.
  return std::clamp(start - around_, 0.f, room());
}

// 0 is the start. With a view of 300 and contents of 500 the inner node goes from -200 up to 0 as
// the offset goes from 0 to 200. Nothing is cut here, for the bounce needs values beyond the ends.
void List::moveTo(float offset) {
  offset_ = offset;
  inner_->setPosition(way_ == down ? Point{0, size().h - inner_->size().h + offset} : Point{-offset, 0});
}

// Whoever has taken it off the stage in a callback may be gone himself.
void List::tell(Event event) {
  // The listener is copied, as it may put another in its place while it runs.
  if (const auto listener = event_; listener && onStage()) guarded("list", listener, *this, event);
}

float List::percent() const { return room() > 0 ? std::clamp(offset_ / room(), 0.f, 1.f) * 100 : 0; }
void List::jumpTo(float percent) { scrollTo(percent, 0); }
void List::scrollTo(float percent, float seconds, bool slowing) {
  // A share means something only when the whole length is known. For the start nothing more has to
  // be made.
  if (percent > 0) makeAll();
  glide(room() * std::clamp(percent, 0.f, 100.f) / 100, seconds, slowing);
}
void List::showItem(size_t at, float seconds) {
  if (at > 0) makeAll();
  glide(startOf(at), seconds, true);
}
// Drops a noted share and any throw, which would pull elsewhere. Callers bring an offset within
// the ends.
void List::glide(float offset, float seconds, bool slowing) {
  place_.reset();
  speed_ = passed_ = lasts_ = 0;
  if (seconds <= 0) return moveTo(offset);
  from_ = offset_;
  to_ = offset;
  lasts_ = seconds;
  slowing_ = slowing;
}

void List::onItem(std::function<void(Node&, size_t)> listener) { item_ = std::move(listener); }

// A finger that stops a thrown list taps nothing.
bool List::takesOver(const Touch& touch) { return scrollable_ && (touch.phase == Touch::began ? std::abs(speed_) > 60 : alongWay(touch, way_ == down)); }

bool List::wheel(float lines) {
  if (!scrollable_ || room() <= 0) return false;
  // Counts from the goal of a glide that is under way, so quick turns add up: from 100, two lines
  // onwards lead to 190 and then 280, wherever the list is by then.
  glide(std::clamp((lasts_ > 0 ? to_ : offset_) - lines * 90, 0.f, room()), 0.2f, true);
  return true;
}

void List::drag(const Touch& touch) {
  // A listener may let go of the list while this is still running.
  const Ref<Node> keep(this);
  if (touch.phase == Touch::began) {
    held_ = true;
    // A finger on a list in full flight is a drag at once, so that lifting it leads to release()
    // and not to a tap.
    dragging_ = scrollable_ && std::abs(speed_) > 60;
    speed_ = lasts_ = 0;
    trail_ = {{now(), offset_}};
    return;
  }
  if (touch.phase == Touch::moved) {
    if (!scrollable_) return;
    if (!dragging_ && !alongWay(touch, way_ == down)) return;
    dragging_ = true;
    float by = along(toLocal(touch.at) - toLocal(touch.last));
    // The same sign means that it goes still further out, and there the list follows less than
    // half as far. The way back is free.
    if (outside() * by > 0) by *= 0.4f;
    const float next = offset_ + by;
    moveTo(bounce_ ? next : std::clamp(next, 0.f, room()));
    // Only the last tenth of a second counts for the throw.
    std::erase_if(trail_, [](const Trail& t) { return t.time < now() - 0.1; });
    trail_.push_back({now(), offset_});
    tell(scrolling);
    return;
  }
  held_ = false;
  if (std::exchange(dragging_, false)) return release();
  // Gets here if nothing was dragged: a tap, unless the touch was broken off.
  if (touch.phase != Touch::ended || !item_) return;
  for (size_t i = 0; i < items_.size(); ++i)
    if (items_[i]->visible() && items_[i]->box().holds(inner_->toLocal(touch.at))) {
      // Copies again, since the listener may remove the item or set another listener.
      const auto listener = item_;
      const auto item = items_[i];
      return guarded("list item", listener, *item, i);
    }
}

void List::release() {
  std::erase_if(trail_, [](const Trail& t) { return t.time < now() - 0.1; });
  // A finger that rested before it was lifted has left no trail, so the speed stays 0. Otherwise
  // it is the way over the time: 60 in 0.05 s is 1200 a second, and 6000 is the most.
  if (inertia_ && trail_.size() > 1 && now() > trail_[0].time)
    speed_ = std::clamp((offset_ - trail_[0].offset) / float(now() - trail_[0].time), -6000.f, 6000.f);
  if (snap_ && outside() == 0 && !items_.empty()) {
    // Where the throw would come to rest: a speed that fades at this rate still covers speed /
    // rate, here 1200 / 3.2 = 375. The item that starts nearest to it is taken.
    const float wanted = offset_ + speed_ / slowing;
    float best = 0;
    for (size_t i = 0; i < items_.size(); ++i)
      if (const float start = startOf(i); std::abs(start - wanted) < std::abs(best - wanted)) best = start;
    glide(best, 0.3f, true);
  }
  if (!moving()) rest();
}

// Contents that fit have neither start nor end to arrive at; then only `stopped` is told. Callers
// hold a reference, as a listener may drop the list.
void List::rest() {
  if (room() > 0 && offset_ <= 0) tell(atStart);
  if (room() > 0 && offset_ >= room()) tell(atEnd);
  tell(stopped);
}

void List::attached() {
  // Time spent off the stage isn't caught up on.
  seen_ = now();
  poller_ = poll([this] {
    const Ref<Node> keep(this);
    if (owes()) makeSome(4, whole);
    // A noted share is given up only once there is something to scroll, so it survives steps in
    // which the list has no room.
    if (room() > 0) place_.reset();
    // In frames, so that one long step bounces as many short ones do.
    for (float left = float(std::min(now() - std::exchange(seen_, now()), 5.)); left > 1e-5f && moving() && !held_; left -= frame)
      advance(std::min(left, frame));
  });
}
void List::detached() {
  cancel(poller_);
  // The end of the touch may not arrive any more, and a list that counts as held would stand still
  // when it comes back.
  held_ = dragging_ = false;
}

void List::advance(float seconds) {
  if (lasts_ > 0) {
    passed_ += seconds;
    // Fast first and slow at the end: after half the time 1 - 0.125, so 87.5 % of the way is done.
    const float part = std::min(1.f, passed_ / lasts_), eased = slowing_ ? 1 - (1 - part) * (1 - part) * (1 - part) : part;
    moveTo(from_ + (to_ - from_) * eased);
    if (part == 1) lasts_ = 0;
  } else {
    const bool was_inside = outside() == 0;
    // Beyond an end the speed fades much faster, to about 72 % in a frame instead of 95 %.
    const float keep = std::exp(-(was_inside ? slowing : 20) * seconds);
    float next = offset_ + speed_ * seconds;
    // Below 12 it counts as standing, or the fading speed would keep the list moving for long
    // without being seen.
    speed_ = std::abs(speed_ * keep) < 12 ? 0 : speed_ * keep;
    if (!bounce_ && (next < 0 || next > room())) {
      next = std::clamp(next, 0.f, room());
      speed_ = 0;
    }
    moveTo(next);
    if (const float out = outside(); out != 0) {
      // Told once each time it goes over; the flag falls when the list is back inside.
      if (!std::exchange(bounced_, true)) tell(out < 0 ? bouncedAtStart : bouncedAtEnd);
      // outside() is asked again, because the listener may have moved the list.
      const float back = outside() * std::exp(-pull * seconds);
      // The offset less what is outside is the end itself. The last half unit is dropped once the
      // speed is gone, so that the list comes to rest exactly there.
      moveTo(offset_ - outside() + (std::abs(back) < 0.5f && speed_ == 0 ? 0 : back));
    }
    if (outside() == 0) bounced_ = false;
  }
  tell(scrolling);
  if (!moving()) rest();
}

Ref<Node> List::clone() const {
  auto made = make<List>(way_);
  copyTo(*made);
  // The constructor has made an inner node of its own; from here on the copied one counts.
  made->inner_ = made->child("inner");
  const auto& all = inner_->children();
  // Items are found by their place among the children, because the two orders differ once
  // something was inserted in the middle. The copy must have its children in the same order.
  for (const auto& item : items_) made->items_.push_back(made->inner_->children()[size_t(std::find(all.begin(), all.end(), item) - all.begin())]);
  if (template_) made->template_ = template_->clone();
  made->between_ = between_;
  made->around_ = around_;
  made->columns_ = columns_;
  made->bounce_ = bounce_;
  made->inertia_ = inertia_;
  made->snap_ = snap_;
  made->scrollable_ = scrollable_;
  made->layOut();
  return made;
}

// ---- Pages ----

namespace {
// The mark of the move to a page, so that stop() ends this one and leaves others on the inner node
// alone.
constexpr int turning = 1;
}

Pages::Pages() : inner_(make<Node>()) {
  inner_->setName("inner");
  inner_->setAnchor({0, 0});
  add(inner_);
  setClipping(true);
  onTouch([this](Node&, const Touch& touch) { drag(touch); });
}
void Pages::append(Ref<Node> page) {
  inner_->add(page);
  pages_.push_back(std::move(page));
  // The same size again, for the sake of the layout that goes with it.
  setSize(size());
}
void Pages::removePages() {
  pages_.clear();
  inner_->clear();
  page_ = 0;
  setSize(size());
}
void Pages::setSize(Size size) {
  Node::setSize(size);
  inner_->setSize({size.w * float(pages_.size()), size.h});
  for (size_t i = 0; i < pages_.size(); ++i) {
    const Node& page = *pages_[i];
    // The middle of each page's share, corrected for its anchor: at a width of 300 page 1 is
    // centred on 450.
    pages_[i]->setPosition(size.w * (float(i) + 0.5f) + (page.anchor().x - 0.5f) * page.size().w, size.h / 2 + (page.anchor().y - 0.5f) * page.size().h);
  }
  // A turn under way was aimed at the old width, so it ends here and the page stands in place at
  // once.
  inner_->stop(turning);
  inner_->setPosition(-size.w * float(page_), 0);
}
void Pages::turnTo(size_t page, float seconds) {
  if (pages_.empty()) return;
  page = std::min(page, pages_.size() - 1);
  const Point place{-size().w * float(page), 0};
  inner_->stop(turning);
  if (seconds > 0)
    inner_->run(moveTo(place, seconds).ease(easeOut(3)).tagged(turning));
  else
    inner_->setPosition(place);
  // Set before the listener runs, so that it finds the new page. A swipe that was too short moves
  // back without telling anybody.
  if (std::exchange(page_, page) == page) return;
  if (const auto listener = turn_) guarded("page", listener, page);
}
bool Pages::takesOver(const Touch& touch) { return alongWay(touch, false); }
void Pages::drag(const Touch& touch) {
  if (touch.phase == Touch::began) {
    dragging_ = false;
    return;
  }
  if (touch.phase == Touch::moved) {
    if (!dragging_ && !alongWay(touch, false)) return;
    dragging_ = true;
    inner_->stop(turning);
    const float x = inner_->position().x, least = -size().w * float(pages_.empty() ? 0 : pages_.size() - 1);
    float by = toLocal(touch.at).x - toLocal(touch.last).x;
    // Before the first page and behind the last one it follows the finger only in part.
    if ((x > 0 && by > 0) || (x < least && by < 0)) by *= 0.3f;
    inner_->setPosition(x + by, 0);
    return;
  }
  if (!std::exchange(dragging_, false)) return;
  // A sixth of the width is enough: a swipe is short.
  const float off = -inner_->position().x / std::max(1.f, size().w) - float(page_);
  // `off` is in pages: at a width of 300, on page 1 and with the inner node at -360, it is 1.2 - 1
  // = 0.2, so page 2 is next. Below 0 the unsigned number would wrap, hence the question; beyond
  // the last page turnTo() cuts it.
  const size_t next = off > 0.16f ? page_ + 1 : off < -0.16f && page_ > 0 ? page_ - 1 : page_;
  turnTo(next);
}
Ref<Node> Pages::clone() const {
  auto made = make<Pages>();
  copyTo(*made);
  made->inner_ = made->child("inner");
  // Pages are only ever added at the end, so the children stand in the same order as the pages.
  made->pages_ = made->inner_->children();
  made->page_ = page_;
  return made;
}

}  // namespace stage
