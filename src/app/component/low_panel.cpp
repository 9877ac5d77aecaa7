/*
 * Puts a popup at one of two heights, lets it grow into place and swallows taps on it, so that
 * only those beside it reach the mask. Each panel bears the name of its row, by which removeAll()
 * finds it.
 */
#include "app/component/low_panel.h"

#include "app/config/pop_group.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "stage/scene.h"

using namespace stage;

namespace {
// Indexed by Row, so the order must match the enum.
constexpr const char* names[] = {"PopOne", "PopTwo"};
}  // namespace

// Only the first row darkens what is behind it; the second has an opacity of 0.
LowPanel::LowPanel(std::string_view layout, Row row)
    : PopupLayer(layout, {.opacity = row == first ? 153.f : 0.f, .mask_closable = true, .pop_layer = pop_group::low_panel + row}), row_(row) {
  setName(names[row]);
  place();
  main_node->setScale(0.8f);
  main_node->run(scaleTo(1, 0.2f).ease(backOut));
  main_node->onTouch([](Node&, const Touch&) {});  // a tap on it is none beside it
}

void LowPanel::place() { main_node->setPosition(view().centre().x, row_ == first ? 111 : 290); }

void LowPanel::pointDown(float x) {
  // A second call leaves the first arrow where it points.
  if (main_node->find("tips_anim")) return;
  const auto arrow = helper::animation::createByName("pop_two");
  arrow->setName("tips_anim");
  arrow->setPosition(main_node->size().w / 2 + x, -10);
  arrow->run(helper::action::createMoveBackAction(0, 10, 1));
  main_node->add(arrow, 5);
}

void LowPanel::removeAll() {
  for (const char* name : names)
    if (const auto panel = stage::running()->find(name)) panel->remove();
}
