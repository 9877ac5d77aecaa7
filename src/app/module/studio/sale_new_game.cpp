// Which of the finished games go on sale: as many as there are free counters.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/rows_window.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/sale.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/helper/pop.h"
#include "app/module/studio/sale_doors.h"
#include "app/net/commands/sale.h"
#include "app/system/calm.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

constexpr int perfect = 100;  // games above this score shine

// The marks in choose_table_ belong to items_ by index, so the games are sorted once, before the
// cells are made, and keep their order after that. Taps change only the marks; sell() sends the
// ids of the marked games, and the server's answer closes the window and leads on.
class SaleNewGame final : public PopupLayer {
 public:
  SaleNewGame() : PopupLayer("studio/SaleNewGame", {.mask_closable = true}) {
    // Best quality first, and within it the higher score: quality 3 with 80 stands before quality
    // 2 with 95.
    std::ranges::sort(items_, std::greater(), [](const auto& game) { return std::pair(game->quality(), game->score()); });
    window_->child("img_nil")->setVisible(items_.empty());
    window_->child("tip_bg")->setVisible(!items_.empty());
    const auto start = window_->child("btn_start");
    start->setVisible(!items_.empty());
    start->onTouch(app.commClickHandler([this] { sell(); }));
    list_->setInertia(upward::isForceOver());
    list_->fill(items_.size(), [this](Node& cell, size_t i) { show(cell, i); });
    showRoom();
    fit();
    helper::action::panelComeIn(*main_node);

    // The answer itself isn't read: the games that go on to their counters are the marked ones.
    listen<SALE_START>([this](auto&) {
      removePopSelf();
      doors::saleStart(chosen());
    });
  }

 private:
  void onEnter() override { global->done("new_sale.opened"); }
  void onExit() override {
    // Uses nothing of the window, which is on its way out when this runs.
    stage::after(0.01, [] { global->guide.checkFunGuide(); });
  }

  void layoutRevise() override { fit(); }
  void fit() { fitRows(*main_node, *list_, rowsOf(items_.size())); }

  void show(Node& cell, size_t i) {
    const auto& game = items_[i];
    const auto icon = helper::component::createItemIcon(game->id());
    icon->setName("item_");
    // So that a tap on the icon reaches the cell, which does the choosing.
    icon->setTouchable(false);
    if (game->score() > perfect) helper::component::addAnimation(*icon, "diantang", {}, {}, layer::on_top);
    helper::layout::addChildCenter(*cell.child("panel_item"), icon);
    cell.child<Label>("txt_name")->setText(game->custom_name());
    cell.onTouch(app.tintClickHandler([this, &cell, i] { choose(cell, i); }, ClientApp::each_tap));
    if (i == 0) cell.setName("sale_guide_btn");
    if (!upward::isForceOver()) cell.holdTouch(true);
  }

  void choose(Node& cell, size_t i) {
    if (tappedTwice(cell)) return;
    // Only a new mark needs room; taking one away works when all counters are full, too. The
    // message depends on whether money still waits to be collected.
    if (!choose_table_[i] && room() <= 0) return helper::pop::message(global->sale.hasNotGetMoney() ? LANG("SALE_MAX_NUM_1") : LANG("SALE_MAX_NUM"));
    choose_table_[i] = !choose_table_[i];
    for (const char* part : {"img_gou", "img_on"}) cell.child(part)->setVisible(choose_table_[i]);
    showRoom();
  }

  // How many more fit.
  int room() const { return std::max(0, global->player.flag_sale_pos_num()) - global->sale.getSaleNum() - int(std::ranges::count(choose_table_, true)); }
  // With 5 counters, 2 games on sale and 1 marked this shows 2. room() itself can fall below 0
  // when more games are on sale than there are counters, so it is cut off at 0 here.
  void showRoom() { setRich(*window_->child<Label>("tip_bg/text"), LANG("SALE_NOW_CAN_CHOSE", {{"num", std::max(0, room())}})); }

  // In the order of the window, best first.
  ItemManager::Items chosen() const {
    ItemManager::Items games;
    for (size_t i = 0; i < items_.size(); ++i)
      if (choose_table_[i]) games.push_back(items_[i]);
    return games;
  }

  void sell() {
    const auto games = chosen();
    // Without a mark nothing is sent and the window stays open.
    if (games.empty()) return helper::pop::message(LANG("SALE_NOT_GAME"));
    app.net.send<SALE_START>([&](auto& request) {
      for (const auto& game : games) request.add_array(game->id());
    });
  }

  Ref<Node> window_ = main_node->child("img_bg");
  Ref<List> list_ = window_->child<List>("list_all");
  ItemManager::Items items_ = global->item.getBagItems(ItemManager::GAME);
  // As long as items_, which has to be declared before it: members are initialised in the order of
  // their declaration.
  std::vector<bool> choose_table_ = std::vector<bool>(items_.size());
};

WINDOW(doors::saleNewGame, SaleNewGame);

}  // namespace
