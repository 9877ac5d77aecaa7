// The trading house: what other companies sell, and the shelves on which one's own things wait for them.
#include <algorithm>
#include <optional>

#include "app/app.h"
#include "app/component/filter.h"
#include "app/component/rich_text.h"
#include "app/component/tabs.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/module/tradingbanknew/goods.h"
#include "app/module/tradingbanknew/market.h"
#include "app/net/commands/market.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::MarketItemInfo;

namespace {

enum View { offers = 1, shelves };  // and whose goods they show
constexpr Point rest{277.15f, 216}, gone{850, 216}, waiting{-300, 216};

class TradingBankMain final : public PopupLayer {
 public:
  TradingBankMain() : PopupLayer("tradingbanknew/TradingBankNew", {.mask_closable = true}) {
    helper::armature::createHalf("daogou_half", *window_->child("daogou_left"), true)->play("daogou_donghua");
    window_->child("img_bg/btn_rule")->onTouch(app.commClickHandler([] {
      helper::pop::rule({.title = LANG("TRADINGBANKRELU_TITLE"), .content = LANG("TRADINGBANKRELU_ONE")});
    }));
    check_->onTouch(app.commClickHandler([this] { checkBack(); }));
    refresh_->onTouch(app.commClickHandler([] { app.net.send<MARKET_ITEM_LIST>(); }));
    tabs_.select(1);
    helper::action::panelComeIn(*main_node);
    listen<MARKET_ITEM_LIST>([this](const Offers& all) {
      all_items_ = all;
      showMarket();
    });
    listen<MARKET_MY_ITEM_LIST>([this](const Offers& own) { showShelves(own); });
    listen<MARKET_GIRD_UNLOCK>([](const auto&) {
      helper::pop::message(LANG("TRADINGBANK_SALE_UNLOCK"));
      app.net.send<MARKET_MY_ITEM_LIST>();
    });
  }

 private:
  void onEnter() override {
    app.net.send<MARKET_ITEM_LIST>();
    app.net.send<MARKET_MY_ITEM_LIST>();
  }

  // ---- Two views in one place ----
  void checkBack() {
    const bool to_shelves = view_ == offers;
    view_ = to_shelves ? shelves : offers;
    check_->setTitle(LANG(to_shelves ? "TRADINGBANK_BUY" : "TRADINGBANK_SALE"));
    refresh_->setVisible(!to_shelves);
    const auto &comes = to_shelves ? sale_panel_ : main_panel_, &goes = to_shelves ? main_panel_ : sale_panel_;
    comes->stop();
    goes->stop();
    comes->run(moveTo(rest, 0.3f));
    goes->run(moveTo(gone, 0.3f).then(call([goes = goes.get()] { goes->setPosition(waiting); })));
  }

  // ---- What others offer ----
  void chooseKind(int tab) {
    kind_ = market::Kind(tab);
    filterOrAll(*main_panel_->child("check_panel"),
                {LANG("TRADINGBANK_ALL"), LANG("TRADINGBANK_QUALITY_1"), LANG("TRADINGBANK_QUALITY_2"), LANG("TRADINGBANK_QUALITY_3"),
                 LANG("TRADINGBANK_QUALITY_4"), LANG("TRADINGBANK_QUALITY_5")},
                [this](const Ticks& on) {
                  qualities_ = on;
                  app.net.send<MARKET_ITEM_LIST>();
                });
    qualities_ = {true};
    if (onStage()) app.net.send<MARKET_ITEM_LIST>();
  }

  void showMarket() {
    const auto best = market::best(all_items_, kind_, qualities_);
    const auto list = main_panel_->child<List>("list_all");
    main_panel_->child("no")->setVisible(best.empty());
    list->removeItems();
    helper::component::fillInTurn(*list, best.size(), 1 / 30.f, [this, best](Node& cell, size_t i) { showOffer(cell, best[i], offers); });
  }

  void showOffer(Node& cell, const MarketItemInfo& offer, View whose) {
    cell.setName("offer_" + std::to_string(offer.item_id()));
    const bool one = goods::isGame(offer.item_id());
    helper::component::showItem(*cell.child<Sprite>("icon"), offer.item_id(), {.count = one ? std::nullopt : std::optional<int64_t>(offer.num())});
    setRich(*cell.child<Label>("txt"), "<*4>" + helper::mystring::grouped(offer.price()));
    bubble(cell, {.bubble = {.text = goods::tipOf(offer), .size = {280, 200}}, .effect = true, .release = [this, offer, whose](const Touch& touch, bool held) {
                    if (touch.phase != Touch::ended || held) return;
                    removePopSelf();
                    doors::tradingBankNewBuy(whose, offer);
                  }});
  }

  // ---- One's own ----
  void showShelves(const Offers& own) {
    const int open = market::openShelves();
    const auto list = sale_panel_->child<List>("list_all");
    list->removeItems();
    list->fill(market::all_shelves, [this, own, open](Node& cell, size_t i) {
      if (int(i) < std::min(open, own.list_size())) return showOffer(cell, own.list(int(i)), shelves);
      cell.setName("shelf_" + std::to_string(i + 1));
      const bool locked = int(i) >= open;
      const auto icon = make<Sprite>(locked ? "#ui/lock" : "#ui/plus");
      const auto seat = cell.child<Sprite>("icon");
      seat->setPicture("#parts/seat");
      icon->setPosition(seat->centre());
      seat->add(icon);
      setRich(*cell.child<Label>("txt"), locked ? LANG("TRADINGBANK_SALE_LOCK", {{"fee", market::nextFee()}}) : LANG("TRADINGBANK_SALE_NO"));
      cell.onTouch(app.commClickHandler([this, locked] { locked ? doors::unlockShelf(market::nextFee()) : doors::tradingBankNewSaleSlct(all_items_); }));
    });
  }

  Ref<Node> window_ = main_node->child("Panel_main");
  Ref<Node> main_panel_ = window_->child("img_bg/Panel_show/main_panel"), sale_panel_ = window_->child("img_bg/Panel_show/sale_panel");
  Ref<Button> check_ = window_->child<Button>("check_tab"), refresh_ = window_->child<Button>("refresh_tab");
  Offers all_items_;
  View view_ = offers;
  market::Kind kind_ = market::Kind::all;
  Ticks qualities_;
  Tabs tabs_{*main_panel_, [this](int tab) { chooseKind(tab); }, "tab"};
};

WINDOW(doors::tradingBankMain, TradingBankMain);

}  // namespace
