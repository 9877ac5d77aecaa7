// Tabs on the upper edge of what they show; their buttons are named btn1, btn2 ... Set each content before the control is shown
// (tabs->setTabContent(1, layout->child("list"))), or make it when somebody first looks at it:
//
//   auto tabs = make<TabControl>(std::vector<std::string>{"STORE_ALL", "STORE_GAME"});
//   tabs->on<TabChange>(event::TAB_CREATE, [=](const TabChange& to) { tabs->setTabContent(to.index, build(to.index)); });
//   tabs->on<TabChange>(event::TAB_CHANGED, [=](const TabChange& to) { refresh(to.index); });
#pragma once

#include <string>
#include <vector>

#include "stage/kinds.h"

struct TabChange {
  int index, last_index = 0;  // from 1; 0: it is the first that is shown
};

class TabControl : public stage::Node {
 public:
  explicit TabControl(const std::vector<std::string>& captions, stage::Size content = {560, 360});  // captions: keys of texts
  // In the middle of the content, moved by `offset`; the title stands below its upper edge.
  void setTabContent(int index, stage::Ref<stage::Node> node, stage::Point offset = {}, stage::Ref<stage::Node> title = {});
  void selectTab(int index);                               // as a tap does, in silence; beyond the last one is the last one
  stage::Ref<stage::Node> getTabContent(int index) const;  // empty until it is set
  stage::Ref<stage::Button> getTabButton(int index) const;
  stage::Ref<stage::Button> getNowBtn() const { return getTabButton(selected_); }
  int getCreatedTabNum() const;

 protected:
  void onEnter() override { selectTab(1); }

 private:
  struct Tab {
    stage::Ref<stage::Button> button;
    stage::Point place;
    stage::Ref<stage::Node> content, title;
  };
  const Tab* tab(int index) const { return index >= 1 && size_t(index) <= tabs_.size() ? &tabs_[size_t(index) - 1] : nullptr; }
  void show(const Tab& tab, bool on);
  stage::Ref<stage::Node> main_node_, img_content_;
  std::vector<Tab> tabs_;
  int selected_ = 0;
};
