// How many of something go on a shelf, and for how much: a tenth above or below the usual price.
#include "app/app.h"
#include "app/component/amount.h"
#include "app/component/rich_text.h"
#include "app/config/prices.h"
#include "app/csv/tables/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/module/tradingbanknew/goods.h"
#include "app/module/tradingbanknew/market.h"
#include "app/net/commands/tradingbank.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::ItemInfo;

namespace {

// Starts locked: the form is hidden and the button grey until the server names a base price.
// initPanel then opens both and sets the range. The two choosers keep default_num_ and
// default_price_ up to date, and sell sends them. A confirmed sale asks for one's own shelves
// again and closes the window.
class TradingBankNewUp final : public PopupLayer {
 public:
  TradingBankNewUp(const ItemInfo& item, const Offers& all_items)
      : PopupLayer("tradingbanknew/TradingBankNewUp", {.mask_closable = true, .pop_layer = 2}), item_info_(item) {
    // Whoever leaves without a sale comes back to the choice of goods, with the same offers.
    back = doors::tradingBankNewSaleSlct.back(all_items);
    helper::component::showItem(*window_->child<Sprite>("goods/icon"), item.item_id());
    helper::logic::setQualityName(*window_->child<Label>("goods/icon_name"), goods::nameOf(item), int(csv::item(item.item_id())->quality));
    setRich(*form_->child<Label>("tax_bg/tax"), helper::mystring::format("<r>%d%%", prices::market_fee));
    showOthers(market::cheapest(all_items, item.item_id(), 4));
    form_->setVisible(false);
    grays(*up_);
    up_->onTouch(app.commClickHandler([this] { sell(); }));
    helper::action::panelComeIn(*main_node);
    listen<MARKET_ITEM_PRICE_BASE>([this](const auto& base) { initPanel(base.id()); });
    listen<MARKET_ITEM_SALE>([this](const auto&) {
      app.net.send<MARKET_MY_ITEM_LIST>();
      // Emptied before the window goes, so that a finished sale does not open the choice of goods
      // again.
      back = {};
      removePopSelf();
    });
  }

 private:
  void askServer() override {
    // A second base price would run initPanel again and set up both choosers from the start.
    if (form_->visible()) return PopupLayer::askServer();  // he may have changed the price
    app.net.send<MARKET_ITEM_PRICE_BASE>([this](auto& request) {
      request.set_id(item_info_.item_id());
      request.set_value(item_info_.score());
    });
  }

  void showOthers(const std::vector<LogicMsg_pb::MarketItemInfo>& offers) {
    window_->child<List>("goods/item_list")->fill(offers.size(), [offers](Node& cell, size_t i) {
      helper::component::showItem(*cell.child<Sprite>("item_icon"), offers[i].item_id());
      setRich(*cell.child<Label>("price"), "<*4>" + helper::mystring::grouped(offers[i].price()));
    });
    window_->child("goods/none")->setVisible(offers.empty());
  }

  // Without a price there is nothing to choose, and nothing to sell.
  void initPanel(int64_t base_price) {
    // The form stays hidden, so the next askServer asks for the price once more.
    if (base_price <= 0) return;
    form_->setVisible(true);
    grays(*up_, false);
    // A base of 250 gives 225 to 275 in steps of 2; below 200 the step is 1.
    const auto band = market::bandOf(base_price);
    // Each chooser changes its own value and takes the other as it stands, so the total fits after
    // either. Until a price is reported it is 0.
    chooseAmount(*form_->child("num_bg"), {.most = item_info_.item_num(), .changed = [this](int64_t count) { show(default_num_ = count, default_price_); }});
    chooseAmount(*form_->child("price_bg"),
                 {.least = band.least, .most = band.most, .first = base_price, .step = band.step, .nearest = true, .changed = [this](int64_t price) {
                    show(default_num_, default_price_ = price);
                  }});
  }
  void show(int64_t count, int64_t price) { setRich(*form_->child<Label>("all_bg/all"), "<*4>" + helper::mystring::grouped(count * price)); }

  void sell() {
    // Still 0 until the price chooser has reported, so an early touch sends nothing.
    if (!default_price_) return;
    app.net.send<MARKET_ITEM_SALE>([this](auto& request) {
      request.set_item_id(item_info_.item_id());
      request.set_num(int32_t(default_num_));
      request.set_price(int32_t(default_price_));
      // A game goes on the shelf as this one record, by its id; other goods are only counted and
      // send 0.
      request.set_src_id(goods::isGame(item_info_.item_id()) ? item_info_.id() : 0);
    });
  }

  ItemInfo item_info_;
  int64_t default_num_ = 1, default_price_ = 0;
  Ref<Node> window_ = main_node->child("bg"), form_ = window_->child("panel_bg");
  Ref<Button> up_ = window_->child<Button>("btn_up");
};

WINDOW(doors::tradingBankNewUp, TradingBankNewUp);
using TradingBankSaleSure = TradingBankNewUp;
// The older door leads to this same form, and from there back to the newer choice of goods.
WINDOW(doors::tradingBankSaleSure, TradingBankSaleSure);

}  // namespace
