// Things to scroll.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "stage/kinds.h"

namespace stage {

inline constexpr float slop = 10;  // how far a finger wanders before a tap becomes a drag

// Items one after another, downwards or to the right, with inertia and bounce. Buttons in it work; a drag that starts on one scrolls.
//
//   list->setTemplate(layout->child("row"));
//   for (const auto& one : all) fill(*list->append(), one);       // or: list->fill(all.size(), [](Node& item, size_t i) {...});
class List : public Node {
 public:
  enum Way : uint8_t { down, right };
  enum Event : uint8_t { scrolling, atStart, atEnd, bouncedAtStart, bouncedAtEnd, stopped };

  explicit List(Way way = down);
  void setWay(Way way);
  void setMargin(float between, float around = 0);
  void setColumns(int count);        // rows of so many items; 1 at first
  void setTemplate(Ref<Node> item);  // taken off its parent and kept
  const Ref<Node>& itemTemplate() const { return template_; }
  Ref<Node> append();  // a clone of the template
  void append(Ref<Node> item);
  void insert(Ref<Node> item, size_t at);
  void removeItem(size_t at);
  void removeItems();
  const std::vector<Ref<Node>>& items() const { return items_; }
  int indexOf(const Node& item) const;  // -1: none of them
  // Makes `count` items, the first screenful at once, the rest a few a frame, so that a long list opens without a halt.
  // `make` gets each clone before it is laid out, so it may change its size.
  void fill(size_t count, std::function<void(Node& item, size_t index)> make);

  void setBounce(bool on) { bounce_ = on; }
  void setInertia(bool on) { inertia_ = on; }
  void setSnap(bool on) { snap_ = on; }  // comes to rest with an item at its start
  void setScrollable(bool on) { scrollable_ = on; }
  void jumpTo(float percent);
  void scrollTo(float percent, float seconds, bool slowing = true);
  void showItem(size_t at, float seconds = 0);
  float percent() const;
  void onEvent(std::function<void(List&, Event)> listener) { event_ = std::move(listener); }
  void onItem(std::function<void(Node& item, size_t index)> listener);  // a tap on an item that has no listener of its own
  Node& inner() { return *inner_; }                                     // what moves; children of the list itself stay in place
  bool moving() const { return dragging_ || lasts_ > 0 || speed_ != 0 || outside() != 0; }
  void layOut();  // after an item has changed its size; otherwise it happens by itself
  void setSize(Size) override;
  Ref<Node> clone() const override;

 protected:
  void attached() override;
  void detached() override;
  bool takesOver(const Touch&) override;
  bool wheel(float lines) override;

 private:
  void drag(const Touch&);
  void release();
  void rest();
  void reshape(const std::function<void()>& change);  // what it showed stays in sight
  void advance(float seconds);
  void moveTo(float offset);
  void glide(float offset, float seconds, bool slowing);
  void tell(Event event);
  Ref<Node> fresh();                        // a copy of the template
  void makeSome(size_t most, float until);  // of what fill() still owes
  void makeAll() { makeSome(wanted_, whole); }
  bool owes() const { return made_ < wanted_; }
  float along(Point p) const { return way_ == down ? p.y : -p.x; }
  float view() const { return way_ == down ? size().h : size().w; }
  float room() const { return std::max(0.f, length_ - view()); }  // how far it can scroll
  float outside() const { return offset_ < 0 ? offset_ : std::max(0.f, offset_ - room()); }
  float startOf(size_t at) const;       // the offset that brings an item to the start
  static constexpr float whole = 1e9f;  // a length that no list reaches
  struct Trail {
    double time;
    float offset;
  };
  Way way_;
  Ref<Node> inner_, template_;
  std::vector<Ref<Node>> items_;
  std::function<void(List&, Event)> event_;
  std::function<void(Node&, size_t)> item_;
  std::function<void(Node&, size_t)> make_;
  size_t wanted_ = 0, made_ = 0;  // by fill()
  int emptied_ = 0;               // how many times
  std::vector<Trail> trail_;      // of the finger, for the speed it leaves with
  float between_ = 0, around_ = 0, length_ = 0, offset_ = 0, speed_ = 0;
  float from_ = 0, to_ = 0, passed_ = 0, lasts_ = 0;  // a timed scroll, while lasts_ is above 0
  double seen_ = 0;
  std::optional<float> place_;  // in percent, while its shape changes, and as long as all of it fits
  int columns_ = 1, poller_ = 0;
  bool bounce_ = true, inertia_ = true, snap_ = false, scrollable_ = true, slowing_ = true;
  bool dragging_ = false, held_ = false, bounced_ = false;
};

// Whole pages side by side; a swipe turns one.
class Pages : public Node {
 public:
  Pages();
  void append(Ref<Node> page);
  void removePages();
  size_t count() const { return pages_.size(); }
  void turnTo(size_t page, float seconds = 0.3f);
  size_t page() const { return page_; }
  void onTurn(std::function<void(size_t page)> listener) { turn_ = std::move(listener); }
  void setSize(Size) override;
  Ref<Node> clone() const override;

 protected:
  bool takesOver(const Touch&) override;

 private:
  void drag(const Touch&);
  std::vector<Ref<Node>> pages_;
  Ref<Node> inner_;
  std::function<void(size_t)> turn_;
  size_t page_ = 0;
  bool dragging_ = false;
};

}  // namespace stage
