// One offer of the shop in the small panel.
#include "app/app.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/helper/pop.h"
#include "app/module/shop/doors.h"
#include "app/module/shop/shop_buy.h"
#include "app/net/commands/store.h"

using namespace stage;

namespace {

// A tap leads to buy, which checks the purse and leaves the rest to spend; the order goes out in
// send. The panel stays open until ITEM_BUY is answered.
class BuyAtPanel final : public PopupLayer {
 public:
  BuyAtPanel(const ConfigMsg_pb::ConfigShop& offer, std::function<void()> closed)
      : PopupLayer("shop/ShopBuy", {.mask_closable = true}), offer_(offer), closed_(std::move(closed)) {
    describe(*main_node->child("window"), offer);
    button_->onTouch(app.commClickHandler([this] { buy(); }));
    main_node->setScale(0.8f);
    main_node->run(scaleTo(1, 0.2f).ease(backOut));
    // Used for both outcomes that listen tells apart. closed_ is a member, so it is called before
    // remove, while the panel still exists.
    const auto answered = [this] {
      hush();
      closed_();
      removePopFlag();
      remove();
    };
    listen<ITEM_BUY>([answered](const auto&) { answered(); }, answered);
  }

 private:
  void buy() {
    const int coin = std::atoi(offer_.price_type().c_str());
    const int64_t price = std::atoll(offer_.price().c_str());
    // Checked before spend, so that whoever can't pay gets a message and no question.
    if (!missing({{coin, price}}).empty()) return helper::pop::message(LANG(coin == ITEM_POINT ? "ZONE_POINT" : "ZONE_COIN"));
    Spending how;
    // Only a price in ITEM_POINT sets a question to confirm.
    if (coin == ITEM_POINT) how.ask = {.title = LANG("SHOP_BUY_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price}})};
    // Captures the offer and the button instead of this, so that it doesn't depend on the panel
    // when it runs. The button is switched off after the order, so that a second tap doesn't buy
    // again.
    const auto send = [offer = offer_, button = button_] {
      buyOffer(offer, offer.shop_type());
      button->setEnabled(false);
    };
    spend({{coin, price}}, send, how);
  }

  ConfigMsg_pb::ConfigShop offer_;
  std::function<void()> closed_;
  Ref<Button> button_ = main_node->child<Button>("window/btn_buy");
};

}  // namespace

WINDOW(doors::buyAtPanel, BuyAtPanel);
