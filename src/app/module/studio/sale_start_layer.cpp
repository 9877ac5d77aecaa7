// The games are carried to their counters, and the last of them flies to the button that leads there.
#include <algorithm>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/helper/action.h"
#include "app/helper/icons.h"
#include "app/module/studio/sale_doors.h"
#include "stage/bars.h"

using namespace stage;

namespace {

// Lays out a card for each game on sale, runs a progress bar, then draws the cards together and
// sends one icon on to the sale button. The constructor places the cards and starts the bar; the
// end of the bar calls gather, and gather calls fly and then closes the window. sale_list_ decides
// what is drawn, cards_ remembers the nodes to move, and start_ is the point the lines are
// measured from as well as the one where the cards meet.
constexpr int line = 10;  // games side by side
constexpr float between = 50, carried = 2.1f, counted = 2, gathered = 0.3f;

class SaleStartLayer final : public PopupLayer {
 public:
  explicit SaleStartLayer(const ItemManager::Items& games) : PopupLayer("studio/SaleStartLayer", {.mask_closable = true}), sale_list_(games) {
    for (size_t i = 0; i < games.size(); ++i) place(i);
    after(0.02f, [this] {
      main_node->child("progress_bg/progress")->run(percentTo(100, carried).then(call([this] { gather(); })));
      const auto percentage = main_node->child<Label>("progress_bg/percentage");
      // The number counts for 2 seconds and the bar runs for 2.1, so the label is done just before
      // the cards move. max keeps it from showing 0%.
      percentage->run(tween(counted, [](Node& label, float part) { static_cast<Label&>(label).setText(std::to_string(std::max(1, int(part * 100))) + "%"); }));
    });
  }

 private:
  // In lines of ten, the first one highest. The third takes all others, closer together.
  void place(size_t i) {
    constexpr float heights[][3] = {{125}, {125, 0}, {125, 0, -135}};
    // With 34 games, i = 33 would belong to a fourth line, and min holds it in the third, at = 2.
    const size_t lines = std::min<size_t>(3, (sale_list_.size() + line - 1) / line), at = std::min<size_t>(i / line, lines - 1);
    const size_t first = at * line, here = at + 1 < lines ? line : sale_list_.size() - first;
    // The third line of 34 games starts at 20 and holds 14, so the gap shrinks from 50 to 500 /
    // 14, about 35.7.
    const float apart = std::min(between, line * between / float(here));
    const auto card = helper::logic::getGameIcon(*csv::item(sale_list_[i]->item_id()));
    card->setName("sale_game" + std::to_string(i + 1));
    card->setScale(0.5f);
    card->setAnchor({0.5f, 0.5f});
    card->setPosition(start_ + Point{(float(i - first) - float(here - 1) / 2) * apart, heights[lines - 1][at]});
    main_node->add(card);
    cards_.push_back(card);
  }

  void gather() {
    for (const auto& card : cards_) card->run(moveTo(start_, gathered).then(removeSelf()));
    after(gathered, [this] {
      fly();
      removePopSelf();
    });
  }

  void fly() {
    const auto home = helper::action::hub.part ? helper::action::hub.part("img_sale") : Ref<Node>();
    // Without a button to fly to, or without a game, the window closes with no flight.
    if (!home || sale_list_.empty()) return;
    const auto icon = helper::logic::getItemIcon(sale_list_.back()->item_id());
    icon->setScale(0.5f);
    icon->setAnchor({0.5f, 0.5f});
    icon->setPosition(main_node->toWorld(start_));
    // The icon is added to the running stage and not to this window, because gather closes the
    // window right after this call.
    stage::running()->add(icon, app.config.game.ZORDER_LEVEL.EXIT);
    helper::action::ellipseAction(*icon, home->worldCentre(), [] { helper::action::hub.pulse("img_sale"); });
  }

  ItemManager::Items sale_list_;
  std::vector<Ref<Node>> cards_;
  Point start_ = main_node->child("start_point")->position();
};

WINDOW(doors::saleStart, SaleStartLayer);

}  // namespace
