// One offer of the trading house: some of it is bought, or one's own is taken back.
#include <utility>

#include "app/app.h"
#include "app/component/amount.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/item.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/module/tradingbanknew/goods.h"
#include "app/net/commands/tradingbank.h"

using namespace stage;
using LogicMsg_pb::MarketItemInfo;

namespace {

// One window with two uses, fixed by buys_ at the start: a choice of amount and a total to pay, or
// the whole of one's own offer and a button that takes it down. The requests leave from buy and
// takeDown; the listeners close the window when the server has answered.
class TradingBankNewBuy final : public PopupLayer {
 public:
  TradingBankNewBuy(Whose whose, const MarketItemInfo& offer, Back from)
      : PopupLayer("tradingbanknew/TradingBankNewBuy", {.mask_closable = true}), buys_(whose == Whose::others), item_info_(offer) {
    back = std::move(from);
    const auto row = csv::item(offer.item_id());
    helper::logic::setQualityName(*window_->child<Label>("jies_bg/item_name"), goods::nameOf(offer), int(row->quality));
    helper::component::showItem(*window_->child<Sprite>("item_icon"), offer.item_id());
    const auto about = csv::texts(row->des1);
    // An item may have no description, and then there is no about[0] to read.
    setRich(*window_->child<Label>("jies_bg/js"), about.empty() ? "" : "<bb>" + std::string(about[0]));
    setRich(*window_->child<Label>("price_bg/price"), "<*4>" + helper::mystring::grouped(offer.price()));
    window_->child("num_bg")->setVisible(buys_);
    window_->child("num1")->setVisible(!buys_);
    window_->child<Label>("num1")->setText(helper::mystring::grouped(offer.num()));
    const auto button = window_->child<Button>("btn");
    button->setTitle(LANG(buys_ ? "TRADINGBANKBUY_BTN_BUY" : "TRADINGBANK_SALE_DOWN"));
    setTone(*button, buys_ ? "price" : "go");
    button->onTouch(app.commClickHandler([this] { buys_ ? buy() : takeDown(); }));
    if (buys_)
      chooseAmount(*window_->child("num_bg"), {.most = offer.num(), .changed = [this](int64_t count) { showTotal(count); }});
    else
      showTotal(offer.num());
    helper::action::panelComeIn(*main_node);

    listen<MARKET_ITEM_BUY>([this](const auto&) {
      // sent_ and not default_num_, which may have changed since the request went out.
      helper::pop::message({item_info_.item_id(), sent_, item_info_.custom_name()});
      onPopClose();
    });
    // An error adds a message, but the window closes either way.
    listenTo(MARKET_ITEM_REMOVE, [this](int, std::string_view, int error) {
      if (error) helper::pop::message(LANG("TRADINGBANKRELU_ERROR"));
      onPopClose();
    });
  }

 private:
  // back is emptied as it is handed on, so a second call finds nothing left to open.
  void onPopClose() override { giveWay(std::exchange(back, {})); }

  // default_num_ makes this a 64-bit product: 1,000 pieces at 3,000,000 come to 3,000,000,000,
  // more than a signed 32-bit number holds.
  int64_t total() const { return item_info_.price() * default_num_; }
  void showTotal(int64_t count) {
    default_num_ = count;
    // Only a buyer can be short: 3 pieces at 1,200 make 3,600, which is marked if he has 3,000.
    const bool short_of = buys_ && total() > global->player.money();
    setRich(*window_->child<Label>("all_bg/all"), "<*4>" + std::string(short_of ? "<r>" : "") + helper::mystring::grouped(total()));
  }

  void buy() {
    // Offer and amount are copied and the window is held weakly, so the request does not need the
    // window to be there still when spend runs it.
    const auto send = [offer = item_info_, count = default_num_, self = Weak<TradingBankNewBuy>(this)] {
      const bool sent = app.net.send<MARKET_ITEM_BUY>([&](auto& request) {
        request.set_item_id(offer.item_id());
        request.set_num(int32_t(count));
        request.set_price(offer.price());
        // A game is asked for by its own src_id; for other goods the item and the price have to
        // do.
        request.set_src_id(goods::isGame(offer.item_id()) ? offer.src_id() : 0);
      });
      // Noted only if the request really went out and the window still stands.
      if (const auto window = self.lock(); window && sent) window->sent_ = count;
    };
    // The way back can name others without a look at buys_, since only a buyer's button leads
    // here.
    spend({{ITEM_MONEY, total()}}, send, {.lack = {.back = doors::tradingBankNewBuy.back(Whose::others, item_info_, back), .pop_layer = 2}});
  }
  void takeDown() {
    // The window stays until the removal is answered. The lists are asked for after it, so that
    // the requests reach the server in this order.
    app.net.send<MARKET_ITEM_REMOVE>([this](auto& request) { request.set_id(item_info_.id()); });
    app.net.send<MARKET_MY_ITEM_LIST>();
    app.net.send<MARKET_ITEM_LIST>();
  }

  bool buys_;
  MarketItemInfo item_info_;
  int64_t default_num_ = 1, sent_ = 0;
  Ref<Node> window_ = main_node->child("panel_bg");
};

WINDOW(doors::tradingBankNewBuy, TradingBankNewBuy);
using TradingBankBuy = TradingBankNewBuy;
// The older door opens this same window, though a buyer short of money comes back through the
// newer one.
WINDOW(doors::tradingBankBuy, TradingBankBuy);

}  // namespace
