// Things side by side in a strip that a finger drags; the one nearest to the middle is the chosen one.
//
//   auto founders = make<RepeatListView>(template, [](Node& item) { choose(item.tag()); });
//   founders->setSize({w * 1.5f, h});
//   for (const auto& row : csv::ceo) fill(*founders->pushItem(), row);
//   page.add(founders);
//   founders->scrollToItem(1);
#pragma once

#include <functional>
#include <map>

#include "app/component/page_arrow.h"
#include "stage/kinds.h"

class Carousel : public stage::Node {
 public:
  using Chosen = std::function<void(stage::Node& item)>;
  Carousel(const stage::Ref<stage::Node>& item, Chosen chosen);

  stage::Ref<stage::Node> pushItem();  // a copy of the template; its tag says the how many-th it is. All of them before the first scroll
  virtual void scrollToItem(int key, float seconds = 0.3f);
  stage::Ref<stage::Node> getGoodItem() const;  // the chosen one; none before the first scroll
  int goodItem() const;                         // the key of the one nearest to the middle
  const std::map<int, stage::Ref<stage::Node>>& getItems() const { return items_; }

 protected:
  bool takesOver(const stage::Touch& touch) override;  // a drag may begin on a button of an item
  virtual void onScrolling() {}                        // at each step, whoever moves the strip
  virtual void onChosen(stage::Node&) {}
  void addArrows(std::string_view picture);
  void place(int key);
  float off(int key) const;  // how far it stands from the middle, to the right above 0

  std::map<int, stage::Ref<stage::Node>> items_;  // without gaps
  int good_index_ = 0;
  stage::Ref<stage::Node> strip_;
  stage::Ref<PageArrow> arrows_;

 private:
  void drag(const stage::Touch& touch);
  stage::Ref<stage::Node> template_;
  stage::Size item_size_;
  Chosen chosen_;
  int nearest_ = 0, watch_ = 0;  // at the last step of the finger; the timer of a snap
  bool scrolling_ = false;
  float last_ = 0;  // where the finger was

  friend class RoundCarousel;
};

// Without an end: whoever is last comes round as the first.
class RoundCarousel : public Carousel {
 protected:
  RoundCarousel(const stage::Ref<stage::Node>& item, Chosen chosen, float part) : Carousel(item, std::move(chosen)), near_(item_size_.w * part) {}
  void onScrolling() override;

 private:
  float near_;  // so close to the middle, the first or last one wants a neighbour
};

class RepeatList final : public RoundCarousel {
 public:
  RepeatList(const stage::Ref<stage::Node>& item, Chosen chosen) : RoundCarousel(item, std::move(chosen), 1 / 1.5f) {}
  void setGoodItem(int key) { scrollToItem(key); }
  void toGoodItem(int key);  // the items in a new order: this one second
};

// With arrows to its sides.
class RepeatListView final : public RoundCarousel {
 public:
  RepeatListView(const stage::Ref<stage::Node>& item, Chosen chosen) : RoundCarousel(item, std::move(chosen), 0.5f) {}

 private:
  void onEnter() override { addArrows("#widgets/page_arrow2"); }
};

// With a first and a last one. The farther from the middle, the smaller and darker.
class MiddleView final : public Carousel {
 public:
  using Carousel::Carousel;
  void setScrollingScale(float scale) { scrolling_scale_ = scale; }  // above 1 they shrink faster
  void scrollToItem(int key, float seconds = 0.3f) override;

 private:
  void onEnter() override { addArrows("#widgets/page_arrow"); }
  void onScrolling() override;
  void onChosen(stage::Node& item) override;
  float scrolling_scale_ = 1;
};
