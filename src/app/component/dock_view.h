// A list that always comes to rest on a whole item, and tells which one is first.
#pragma once

#include <functional>
#include <string_view>

#include "stage/list.h"

class DockView : public stage::List {
 public:
  using Click = std::function<void(stage::Node& item, int index)>;  // index: its place, from 0
  using Adapt = std::function<void(DockView&, int first)>;          // after each movement
  DockView(stage::Ref<stage::Node> item_model, Click click, Adapt adapt, bool vertical = false);
  stage::Ref<stage::Node> pushItem();               // a copy of the model, to be filled
  void scrollToItem(int index, float time = 0.3f);  // not beyond the last screenful
  int getFirstIndex() const { return first_; }
  void setItemClickEffect(std::string_view name) { effect_ = name; }  // "comm" or "tint"

 private:
  void touch(stage::Node& item, const stage::Touch& touch);
  float extent(stage::Size size) const { return vertical_ ? size.h : size.w; }
  int last() const;  // the first index at the list's end; 0 or less: all items fit
  Click click_;
  Adapt adapt_;
  stage::Size item_;
  bool vertical_, can_click_ = false;
  int first_ = 0;
  std::string effect_;
};
