/*
 * Builds a bar of buttons and dividers from two templates in a layout. Taps and callers choose
 * through selectTab(), which stores the number, has spread() move everything and then tells
 * listeners. Numbers count from 1, with 0 for none chosen, while the vectors count from 0.
 */
#include "app/component/bottom_tabs.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/const.h"
#include "app/config/lang.h"

using namespace stage;

namespace {
constexpr float seconds = 0.3f, rise = 20, larger = 1.3f;
// Tags the slides, so that a new one replaces the one still running instead of pulling against it.
constexpr int moving = 1;
}  // namespace

BottomTabs::BottomTabs(const std::vector<Tab>& tabs) {
  const auto layout = app.loadJson(nullptr, "TabButtom");
  setSize(layout->size());
  layout->setPosition(centre());
  add(layout);
  panel_ = layout->child("panel");
  scroll_ = panel_->child("scroll");
  const auto tab = layout->child("btn_template"), line = layout->child("line_template");
  // The 1 keeps an empty list of tabs from dividing by zero.
  const float width = panel_->size().w / float(std::max<size_t>(1, tabs.size())), middle = panel_->size().h / 2;
  for (const auto& [picture, caption] : tabs) {
    const int number = int(buttons_.size()) + 1;
    const auto button = buttons_.emplace_back(tab->clone());
    button->setName("btn" + std::to_string(number));
    button->setVisible(true);
    button->child<Sprite>("img")->setPicture(picture);
    button->child<Label>("text")->setText(LANG(caption));
    button->setPosition(width * (float(number) - 0.5f), middle);
    button->onTouch(app.commClickHandler([this, number] { selectTab(number); }, ClientApp::each_tap));
    panel_->add(button, 100);
    // Dividers stand between buttons, so the last button has none after it.
    if (number == int(tabs.size())) continue;
    const auto between = lines_.emplace_back(line->clone());
    between->setVisible(true);
    between->setPosition(width * float(number), middle);
    panel_->add(between, 90);
  }
}

void BottomTabs::selectTab(int index) {
  // Needs at least one tab, or the bounds of the clamp would cross. The event carries the number
  // chosen before, too.
  const int chosen = std::clamp(index, 1, int(buttons_.size())), before = std::exchange(selected_, chosen);
  spread();
  emit(event::TAB_CHANGED, TabChange{chosen, before});
}

void BottomTabs::onTabResume() {
  // Back to equal widths, without an event.
  selected_ = 0;
  spread();
}

void BottomTabs::spread() {
  const Size all = panel_->size();
  const int count = int(buttons_.size());
  // The chosen tab is as wide as the highlight, and the others share the rest: of 750 with a
  // highlight of 190, five tabs leave 560 / 4 = 140 each. With none chosen, both widths come to
  // 150.
  const float wide = selected_ ? scroll_->size().w : all.w / float(count);
  const float other = count > 1 ? (all.w - wide) / float(count - 1) : all.w;
  const auto glide = [&](Node& node, Point to) {
    node.stop(moving);
    node.run(moveTo(to, seconds).tagged(moving));
  };
  float x = 0;
  for (int number = 1; number <= count; ++number) {
    const bool on = number == selected_;
    const float width = on ? wide : other;
    auto& button = *buttons_[size_t(number) - 1];
    glide(button, {x + width / 2, all.h / 2 + (on ? rise : 0)});
    button.run(scaleTo(on ? larger : 1, seconds));
    // The chosen tab takes no taps, so tapping it again does not repeat the event.
    button.setTouchable(!on);
    // A hidden highlight is put straight in its place; otherwise it would slide in from wherever
    // it was last seen. It is shown after the loop, so this test still sees the former state.
    if (on && !scroll_->visible()) scroll_->setPosition(x + width / 2, all.h / 2);
    if (on) glide(*scroll_, {x + width / 2, all.h / 2});
    x += width;
    if (number < count) glide(*lines_[size_t(number) - 1], {x, all.h / 2});
  }
  scroll_->setVisible(selected_ > 0);
}
