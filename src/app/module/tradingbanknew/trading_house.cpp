/*
 * Keeps the two views of the trading house in step with the server. Requests go out, and the
 * answers redraw one view each: the general list the offers, one's own list the shelves. The
 * derived class supplies the filter and the way to pay for a shelf; a new filter calls refresh and
 * so waits for a fresh list. The last offers stay in all_items_, from where they go on to the
 * windows for a sale.
 */
#include "app/module/tradingbanknew/trading_house.h"

#include <algorithm>
#include <optional>

#include "app/component/purse.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/tradingbanknew/goods.h"
#include "app/module/tradingbanknew/market.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::MarketItemInfo;

namespace {
constexpr float rest = 277.15f, gone = 850, waiting = -300;  // where the two views stand across
}

TradingHouse::TradingHouse(std::string_view layout, Back self) : PopupLayer(layout, {.mask_closable = true}), self_(std::move(self)) {
  helper::armature::createHalf("daogou_half", *window_->child("daogou_left"))->play("daogou_donghua");
  showPurse(*window_->child("purse"));
  window_->child("img_bg/btn_rule")->onTouch(app.commClickHandler([] {
    helper::pop::rule({.title = LANG("TRADINGBANKRELU_TITLE"), .content = LANG("TRADINGBANKRELU_ONE")});
  }));
  check_->onTouch(app.commClickHandler([this] { checkBack(); }));
  helper::component::addAnimation(*check_, "btn_arrow", {}, {0, -22}, 1)->setScale(0.6f);  // below the words
  for (const auto& panel : {main_panel_, sale_panel_}) helper::component::arrowListView(*panel->child<List>("list_all"));
  refresh_->onTouch(app.commClickHandler([] { refresh(); }));
  fit();
  helper::action::panelComeIn(*main_node);
  listen<MARKET_ITEM_LIST>([this](const Offers& all) {
    all_items_ = all;
    showMarket();
  });
  listen<MARKET_MY_ITEM_LIST>([this](const Offers& own) { showShelves(own); });
  listen<MARKET_GIRD_UNLOCK>([](const auto&) {
    helper::pop::message(LANG("TRADINGBANK_SALE_UNLOCK"));
    // The answer redraws the shelves, and showShelves counts the open ones anew.
    app.net.send<MARKET_MY_ITEM_LIST>();
  });
}

void TradingHouse::askServer() {
  // Both lists, whichever view is in front, so the button can change views without asking.
  refresh();
  app.net.send<MARKET_MY_ITEM_LIST>();
}

// With no time to slide, both views take their places at once, at the start and after a new
// layout.
void TradingHouse::fit() { show(0); }

void TradingHouse::checkBack() {
  view_ = view_ == offers ? shelves : offers;
  show(slides_);
}

void TradingHouse::show(float seconds) {
  const bool to_shelves = view_ == shelves;
  check_->setTitle(LANG(to_shelves ? "TRADINGBANK_BUY" : "TRADINGBANK_SALE"));
  refresh_->setVisible(!to_shelves);
  const auto &comes = to_shelves ? sale_panel_ : main_panel_, &goes = to_shelves ? main_panel_ : sale_panel_;
  // A second press may come in the middle of a slide, so both stop before they get a new goal.
  comes->stop();
  goes->stop();
  const float high = comes->position().y;
  comes->run(moveTo({rest, high}, seconds));
  // The view that leaves goes out at 850 and is then put at -300, so it comes in again from the
  // opposite side.
  goes->run(moveTo({gone, high}, seconds).then(call([goes = goes.get(), high] { goes->setPosition(waiting, high); })));
}

void TradingHouse::showMarket() {
  const auto best = market::best(all_items_, [this](const csv::Item& item) { return fits(item); });
  const auto list = main_panel_->child<List>("list_all");
  list->removeItems();
  // The callback owns a copy of best, which is local to this method.
  helper::component::fillInTurn(*list, best.size(), 1 / 30.f, [this, best](Node& cell, size_t i) { showOffer(cell, best[i], Whose::others); });
}

void TradingHouse::showOffer(Node& cell, const MarketItemInfo& offer, Whose whose) {
  cell.setName("offer_" + std::to_string(offer.item_id()));
  const bool one = goods::isGame(offer.item_id());
  helper::component::showItem(*cell.child<Sprite>("icon"), offer.item_id(), {.count = one ? std::nullopt : std::optional<int64_t>(offer.num())});
  setRich(*cell.child<Label>("txt"), "<*4>" + helper::mystring::grouped(offer.price()));
  bubble(cell, {.bubble = {.text = goods::tipOf(offer), .size = {280, 200}}, .effect = true, .release = [this, offer, whose](const Touch& touch, bool held) {
                  if (touch.phase != Touch::ended || held) return;
                  removePopSelf();
                  // self_ goes along so that the window of the offer can open this house again.
                  doors::tradingBankNewBuy(whose, offer, self_);
                }});
}

void TradingHouse::showShelves(const Offers& own) {
  const int open = market::openShelves();
  const auto list = sale_panel_->child<List>("list_all");
  list->removeItems();
  // With 3 open shelves and 2 offers, cells 0 and 1 show the offers, cell 2 a plus, and the cells
  // from 3 on a lock.
  list->fill(limits::shelves, [this, own, open](Node& cell, size_t i) {
    if (int(i) < std::min(open, own.list_size())) return showOffer(cell, own.list(int(i)), Whose::own);
    cell.setName("shelf_" + std::to_string(i + 1));
    const bool locked = int(i) >= open;
    const auto icon = make<Sprite>(locked ? "#ui/lock" : "#ui/plus");
    const auto seat = cell.child<Sprite>("icon");
    seat->setPicture("#parts/seat");
    icon->setPosition(seat->centre());
    seat->add(icon);
    // nextFee is read only for a locked cell, where at least one shelf is left to open. All locked
    // cells name the same fee, whichever is touched.
    setRich(*cell.child<Label>("txt"), locked ? LANG("TRADINGBANK_SALE_LOCK", {{"fee", market::nextFee()}}) : LANG("TRADINGBANK_SALE_NO"));
    // The lock is as it was when the cell was drawn, but the fee is worked out anew at the touch.
    cell.onTouch(app.commClickHandler([this, locked] { locked ? unlock(market::nextFee()) : void(doors::tradingBankNewSaleSlct(all_items_)); }));
  });
}
