// A bar of tabs for the lower edge of a hub: the chosen one stands out, and the others make room.
//
//   auto tabs = make<BottomTabs>(std::vector<BottomTabs::Tab>{{"#ui/bag", "MAIN_IMG_STORE"}, {"#ui/gift", "MAIN_IMG_SIGNS"}});
//   tabs->on<TabChange>(event::TAB_CHANGED, [=](const TabChange& to) { open(to.index); });
#pragma once

#include <string>
#include <vector>

#include "app/component/tab_control.h"

class BottomTabs : public stage::Node {
 public:
  struct Tab {
    std::string picture, caption;  // a key of a text
  };
  explicit BottomTabs(const std::vector<Tab>& tabs);
  void selectTab(int index);  // as a tap does, in silence; beyond the last one is the last one
  void onTabResume();         // none is chosen any more
  stage::Ref<stage::Node> getTabButton(int index) const { return buttons_.at(size_t(index - 1)); }

 private:
  void spread();  // each to its place
  stage::Ref<stage::Node> panel_, scroll_;
  std::vector<stage::Ref<stage::Node>> buttons_, lines_;
  int selected_ = 0;
};
