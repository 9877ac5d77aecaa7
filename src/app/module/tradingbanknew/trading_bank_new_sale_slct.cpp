// What the player has and may sell: things first, then games.
#include <algorithm>
#include <functional>
#include <optional>
#include <tuple>
#include <vector>

#include "app/app.h"
#include "app/csv/tables/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/module/tradingbanknew/goods.h"
#include "app/net/commands/store.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::ItemInfo, LogicMsg_pb::ItemInfoList;

namespace {

// Keeps what has a price in its table row and lies on one of the two pages.
std::vector<ItemInfo> forSale(const ItemInfoList& held) {
  constexpr int games = 1, things = 2;  // pages of the bag
  std::vector<ItemInfo> offered;
  for (const auto& item : held.list())
    if (const auto row = csv::item(item.item_id()); row->price && (row->tab_type == games || row->tab_type == things)) offered.push_back(item);
  // Falling order by page, quality, level and id, so page 2, the things, comes before page 1, the
  // games. Stable, so several records of one item stay in the order of the bag.
  std::ranges::stable_sort(offered, std::greater(), [](const ItemInfo& item) {
    const auto row = csv::item(item.item_id());
    return std::tuple(row->tab_type, row->quality, row->use_level, row->item_id);
  });
  return offered;
}

// Shows what the server says is in the bag, and leads from a touched item to the form for its
// sale. The offers of others only pass through: all_items_ goes on to the form, which shows their
// prices beside one's own.
class TradingBankNewSaleSlct final : public PopupLayer {
 public:
  explicit TradingBankNewSaleSlct(const Offers& all_items)
      : PopupLayer("tradingbanknew/TradingBankNewSaleSlct", {.mask_closable = true, .pop_layer = 2}), all_items_(all_items) {
    helper::action::panelComeIn(*main_node);
    listen<ITEM_GET_LIST>([this](const ItemInfoList& held) { initPanel(forSale(held)); });
  }

 private:
  void askServer() override { app.net.send<ITEM_GET_LIST>(); }

  void initPanel(const std::vector<ItemInfo>& offered) {
    window_->child("no")->setVisible(offered.empty());
    const auto list = window_->child<List>("list_all");
    helper::component::arrowListView(*list);
    // Emptied first, since each new answer from the server comes through here again.
    list->removeItems();
    // The callback takes its own copy of offered, which is a temporary of the listener and gone
    // soon after this call.
    helper::component::fillInTurn(*list, offered.size(), 0.1f, [this, offered](Node& cell, size_t i) { showItem(cell, offered[i]); });
  }

  void showItem(Node& cell, const ItemInfo& item) {
    cell.setName("item_" + std::to_string(item.item_id()));
    const bool one = goods::isGame(item.item_id());
    helper::component::showItem(*cell.child<Sprite>("icon"), item.item_id(), {.count = one ? std::nullopt : std::optional<int64_t>(item.item_num())});
    cell.child<Label>("txt")->setText(goods::nameOf(item));
    bubble(cell, {.bubble = {.text = goods::tipOf(item), .size = {280, 200}}, .effect = true, .release = [this, item](const Touch& touch, bool held) {
                    // Only a touch that ends without having been held chooses the item.
                    if (touch.phase != Touch::ended || held) return;
                    removePopSelf();
                    doors::tradingBankNewUp(item, all_items_);
                  }});
  }

  Offers all_items_;
  Ref<Node> window_ = main_node->child("bg");
};

WINDOW(doors::tradingBankNewSaleSlct, TradingBankNewSaleSlct);

}  // namespace
