/*
 * Lays a row of tab buttons along the upper edge of a content area and shows the nodes of one tab
 * at a time. Taps and callers meet in selectTab(): it moves selected_, restyles the whole row
 * through show(), then asks by TAB_CREATE for content that isn't there yet and reports
 * TAB_CHANGED. Listeners answer with setTabContent() while the first event is still being sent.
 * Tabs count from 1, and selected_ is 0 until the first choice.
 */
#include "app/component/tab_control.h"

#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/helper/music.h"
#include "stage/layout.h"

using namespace stage;

namespace {
constexpr float button_left = 40, button_gap = 2, button_offset = -9, raised = 4;
constexpr int moving = 1;
}  // namespace

TabControl::TabControl(const std::vector<std::string>& captions, Size content)
    : main_node_(loadLayout("TabControl")), img_content_(main_node_->child("img_content")) {
  const auto model = main_node_->child<Button>("btn_template");
  model->remove();
  const float w = model->size().w, h = model->size().h;
  setSize({content.w, content.h + h + button_offset});
  main_node_->setAnchor({0, 0});
  main_node_->setPosition(0, 0);
  main_node_->setSize(size());
  add(main_node_);
  img_content_->setSize(content);
  img_content_->setPosition(content.w / 2, content.h / 2);

  // Too many tabs move to the left, until both margins are equal.
  const float row = float(captions.size()) * (w + button_gap) - button_gap, margin = content.w - button_left - row;
  // With a content 560 wide and buttons of 100, five tabs make a row of 508 and leave 12 on the
  // right, less than 40, so both margins become 26.
  const float left = margin < button_left ? (content.w - row) / 2 : button_left;
  for (size_t i = 0; i < captions.size(); ++i) {
    Tab made{Ref<Button>(static_cast<Button*>(model->clone().get())), {left + w / 2 + float(i) * (w + button_gap), content.h + h / 2 + button_offset}, {}, {}};
    made.button->setName("btn" + std::to_string(i + 1));
    made.button->setTitle(LANG(captions[i]));
    made.button->setPosition(made.place);
    made.button->onTouch([this, index = int(i) + 1](Node&, const Touch& touch) {
      if (touch.phase != Touch::ended || index == selected_) return;
      helper::music::playClickSound();
      selectTab(index);
    });
    main_node_->add(made.button);
    tabs_.push_back(std::move(made));
  }
}

void TabControl::show(const Tab& tab, bool on) {
  tab.button->setPressed(on);
  tab.button->setTouchable(!on);
  tab.button->setZ(on ? layer::on_top : 0);
  // The old move is stopped first so that two don't pull at one button; the target is counted from
  // tab.place, so repeated calls don't raise it further.
  tab.button->stop(moving);
  tab.button->run(moveTo(tab.place + Point{0, on ? raised : 0}, 0.1f).tagged(moving));
  for (const auto& node : {tab.content, tab.title})
    if (node) node->setVisible(on);
}

void TabControl::selectTab(int index) {
  // The upper bound stays at least 1, because std::clamp is undefined when it is below the lower
  // one.
  index = std::clamp(index, 1, std::max(1, int(tabs_.size())));
  if (index == selected_ || tabs_.empty()) return;
  // selected_ changes before the events, so a listener that calls getNowBtn() or selectTab() meets
  // the new tab.
  const TabChange change{index, std::exchange(selected_, index)};
  for (int i = 1; i <= int(tabs_.size()); ++i) show(*tab(i), i == index);
  if (!tab(index)->content) emit(event::TAB_CREATE, change);
  if (selected_ == index) emit(event::TAB_CHANGED, change);  // a listener may have gone on to another tab
}

void TabControl::setTabContent(int index, Ref<Node> node, Point offset, Ref<Node> title) {
  if (!tab(index) || !node) return;
  Tab& own = tabs_[size_t(index) - 1];
  const auto put = [&](Ref<Node>& place, const Ref<Node>& with, Point at, int z) {
    if (place) place->remove();
    place = with;
    if (!with) return;
    with->setAnchor({0.5f, 0.5f});
    with->setPosition(at);
    img_content_->add(with, z);
  };
  put(own.content, node, img_content_->centre() + offset, 0);
  put(own.title, title, {img_content_->size().w / 2, img_content_->size().h + (offset.y != 0 ? offset.y / 2 : -15) - 30}, 1);
}

Ref<Node> TabControl::getTabContent(int index) const { return tab(index) ? tab(index)->content : Ref<Node>(); }
Ref<Button> TabControl::getTabButton(int index) const { return tab(index) ? tab(index)->button : Ref<Button>(); }
int TabControl::getCreatedTabNum() const {
  return int(std::count_if(tabs_.begin(), tabs_.end(), [](const Tab& tab) { return bool(tab.content); }));
}
