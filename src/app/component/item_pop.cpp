/*
 * Shows rewards as a row of named icons, one for each kind, in front of a turning light. Up to
 * four kinds shrink the list to their width, and the first four icons slide in one after another.
 * The callback runs either shortly after that or at the close button, but not at both.
 */
#include "app/component/item_pop.h"

#include <algorithm>

#include "app/app.h"
#include "app/comm/item_counts.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/helper/component.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Each kind once, with all that there is of it, in the order in which they come first.
ItemCounts together(const config_msg::MissionRewardList& rewards) {
  ItemCounts kinds;
  for (const auto& reward : rewards.list()) {
    // Rewards of 2 of item 7, 1 of item 9 and 3 more of item 7 become 5 of item 7, then 1 of item
    // 9.
    const auto found = std::ranges::find(kinds, reward.type_id(), &ItemCounts::value_type::first);
    if (found == kinds.end())
      kinds.emplace_back(reward.type_id(), reward.num());
    else
      found->second += reward.num();
  }
  return kinds;
}

}  // namespace

ItemPop::ItemPop(const config_msg::MissionRewardList& rewards, std::function<void()> on_close, bool close_early)
    : PopupLayer({.opacity = 220, .mask_closable = true, .onPopClose = [this] { remove(); }}) {
  main_node = app.loadJson(this, "ItemPop");
  main_node->setScale(0.8f);
  main_node->run(scaleTo(1, 0.2f).ease(backOut));
  main_node->child("back_light")->run(rotateBy(360, 3).forever());

  const auto kinds = together(rewards);
  const auto list = main_node->child<List>("listview");
  constexpr size_t seen = 4;
  constexpr float margin = 18;
  for (const auto& [item, count] : kinds) {
    const auto icon = helper::component::createItemIcon(item, {.count = count, .tip = true});
    const auto name = make<Label>(csv::item(item)->name, 18.f);
    name->setOutline({{16, 24, 46}, 2});
    name->setSize({icon->size().w + 14, 46});
    name->setPosition(icon->size().w / 2, -25);
    icon->add(name);
    list->append(icon);
  }
  if (!kinds.empty() && kinds.size() <= seen) {
    // Three icons 100 wide need 300, two margins of 18 and 24 at the ends: 360. The first item is
    // read for its width, hence the check that there is one.
    const float width = float(kinds.size()) * list->items()[0]->size().w + float(kinds.size() - 1) * margin + 24;
    list->setSize({width, list->size().h});
    // Icons on their way in from the right are then drawn outside the narrowed list, too.
    list->setClipping(false);
  }
  // Must come before the icons are moved, because the loop below takes their laid out positions as
  // the places to arrive at.
  list->layOut();
  if (kinds.size() > seen) helper::component::arrowListView(*list);
  for (size_t i = 0; i < std::min(seen, kinds.size()); ++i) {
    Node& icon = *list->items()[i];
    const Point place = icon.position();
    icon.setPosition(place + Point{500, 0});
    icon.setVisible(false);
    // The first icon starts after 0.1 seconds and the fourth after 0.4, so all have arrived at
    // 0.6. Further ones stand in place from the start.
    icon.run(wait(float(i + 1) * 0.1f).then(show()).then(moveBy({-500, 0}, 0.2f).ease(easeOut())));
  }

  // Four kinds wait 0.7 seconds, five or more 0.8, just past the last arrival. The exchange leaves
  // on_close empty, so the button below does not run it again.
  if (close_early && on_close) after(float(std::min<size_t>(5, kinds.size())) * 0.1f + 0.3f, std::exchange(on_close, {}));
  const auto close = main_node->child<Button>("btn_close");
  close->setTitle(LANG("OK"));
  close->onTouch(app.commClickHandler([this, on_close = std::move(on_close)] {
    // The handler belongs to a button of this window, so the window has to live until on_close has
    // run.
    const Ref<PopupLayer> kept(this);
    removePopFlag();
    remove();
    if (on_close) on_close();
  }));
}
