/*
 * Shows the result of a period with its rewards in a pop-up that scales in, and pays them out
 * visibly on closing. The constructor copies the rewards, since the list's cells, fit() and
 * onPopClose() read them after the outcome may be gone.
 */
#include "app/component/settlement.h"

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/rewards.h"
#include "stage/list.h"

using namespace stage;

Settlement::Settlement(const Outcome& outcome)
    : PopupLayer("MarkSettlement", {.mask_closable = true, .pop_layer = outcome.pop_layer}), rewards_(outcome.rewards) {
  setName(outcome.name);
  const auto window = main_node->child("img_bg");
  window->child<Label>("title")->setText(outcome.title);
  setRich(*window->child<Label>("text1"), outcome.first);
  setRich(*window->child<Label>("text2"), outcome.second);
  const auto list = window->child<List>("reward");
  fit();
  list->fill(size_t(rewards_.list_size()), [this](Node& cell, size_t i) {
    const auto& reward = rewards_.list(int(i));
    helper::component::showItem(*cell.child<Sprite>("img_item"), reward.type_id(), {.count = reward.num()});
  });
  helper::component::arrowListView(*list);
  window->child("btn")->onTouch(app.commClickHandler([this] { onPopClose(); }));
  const auto cup = window->child("cup");
  cup->setScale(2);
  cup->run(scaleTo(1, 0.1f));
  helper::action::panelScaleIn(*main_node);
}

// Few rewards stand in the middle, too.
void Settlement::fit() {
  constexpr int columns = 5;
  const auto list = main_node->child("img_bg/reward");
  // The share of five columns that stays empty. With 3 rewards it is 0.4, so the list moves right
  // by 0.2 of its width and the three stand in the middle; from 5 on it doesn't move.
  const float empty = float(std::max(0, columns - rewards_.list_size())) / columns;
  list->setPosition(list->parent()->size().w / 2 + list->size().w * empty / 2, list->position().y);
}

void Settlement::onPopClose() {
  removePopFlag();
  // Removal waits for the animation, while the lines below run at once: the close is announced
  // first, then the rewards fly.
  after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
  PopLayerManager::closed(*this);
  helper::logic::flyRewards(rewards_);
}
