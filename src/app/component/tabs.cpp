/*
 * Keeps one of a layout's numbered buttons pressed and tells the owner when another is chosen.
 */
#include "app/component/tabs.h"

#include <string>

#include "app/app.h"

using namespace stage;

Tabs::Tabs(Node& parent, std::function<void(int)> changed, std::string_view name) : changed_(std::move(changed)) {
  // A gap ends the search: of tab_1 and tab_3 only the first is found.
  while (const auto tab = parent.find<Button>(std::string(name) + std::to_string(tabs_.size() + 1))) {
    tabs_.push_back(tab);
    tab->onTouch(app.tintClickHandler([this, number = int(tabs_.size())] { select(number); }, ClientApp::each_tap));
  }
  if (tabs_.empty()) missing("tabs", name);
}

void Tabs::select(int tab) {
  if (tab == selected_) return;
  selected_ = tab;
  for (size_t i = 0; i < tabs_.size(); ++i) tabs_[i]->setPressed(int(i) + 1 == tab);
  // The copy outlives changed_ while the call runs.
  const auto changed = changed_;
  changed(tab);  // it may close the window, and this with it
}
