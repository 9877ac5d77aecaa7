// Tabs that a layout has placed, named "tab_1", "tab_2" and so on. Whole pages behind tabs: tab_control.h.
//
//   Tabs tabs_{*window_, [this](int tab) { build(tab); }};
//   tabs_.select(1);                                            in onEnter(), or whenever its data is there
//   global->red.checkRed(tabs_[2], RedTypes::Store);
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "stage/kinds.h"

class Tabs {
 public:
  Tabs(stage::Node& parent, std::function<void(int tab)> changed, std::string_view name = "tab_");
  Tabs(const Tabs&) = delete;
  void select(int tab);  // calls back only if that is another one
  int selected() const { return selected_; }
  stage::Node* operator[](int tab) const { return tabs_.at(size_t(tab - 1)).get(); }
  int count() const { return int(tabs_.size()); }

 private:
  std::vector<stage::Ref<stage::Button>> tabs_;
  std::function<void(int)> changed_;
  int selected_ = 0;
};
