/*
 * Shows one offer with its price and carries the purchase through. A tap on the button runs buy(),
 * which hands the price to spend() together with the step that calls buyOffer() and so sends the
 * request. The window doesn't wait for the list to change: the answer to ITEM_BUY closes it, and
 * so does the leave step given to spend().
 */
#include "app/module/shop/shop_buy.h"

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/net/commands/store.h"

using namespace stage;
using ConfigMsg_pb::ConfigShop;

void describe(Node& window, const ConfigShop& offer) {
  const auto row = csv::item(offer.item_id());
  window.child<Plaque>("ribbon")->setText(LANG("SHOP_ITEM_TITLE"));
  helper::component::showItem(*window.child<Sprite>("img_item"), offer.item_id());
  helper::logic::setQualityName(*window.child<Label>("txt_name"), row->name, int(row->quality));
  // Just the part before the first semicolon is shown: "a;b" gives "a". Without a semicolon find()
  // returns npos, and substr() takes the whole text.
  setRich(*window.child<Label>("txt_info"), LANG("SHOP_JIANJIE") + std::string(row->des1.substr(0, row->des1.find(';'))));
  setRich(*window.child<Label>("txt_count"), LANG("SHOP_ITEM_NUM") + helper::mystring::grouped(offer.item_num()));
  setRich(window.child<Button>("btn_buy")->label(),
          LANG("SHOP_ITEM_BUY") + "  <*" + offer.price_type() + ">" + helper::mystring::grouped(std::atoll(offer.price().c_str())));
}

void buyOffer(const ConfigShop& offer, int shop) {
  app.net.send<ITEM_BUY>([&](auto& request) {
    request.set_item_id(offer.item_id());
    request.set_shop_type(shop);
    request.set_id(offer.id());
  });
}

ShopBuy::ShopBuy(const ConfigShop& offer, int shop, int group)
    : PopupLayer("shop/ShopBuy", {.opacity = 100, .mask_closable = true, .pop_layer = group}), offer_(offer), shop_(shop) {
  const auto window = main_node->child("window");
  describe(*window, offer);
  window->child("btn_buy")->onTouch(app.commClickHandler([this] { buy(); }));
  window->child("btn_close")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
  helper::action::panelComeIn(*main_node);

  listen<ITEM_BUY>([this](auto&) { removePopSelf(); }, quietly);  // the shop says what came of it
}

void ShopBuy::buy() {
  const int type = std::atoi(offer_.price_type().c_str());
  const int64_t price = std::atoll(offer_.price().c_str());
  Spending how{.leave = [this] { removePopSelf(); }, .lack = {.pop_layer = pop_layer()}};
  // Points are checked here before spend() is called: if they are short, the window closes with a
  // message and nothing is spent. If they suffice, a question is added that names the price. Other
  // coins go to spend() without one.
  if (type == ITEM_POINT) {
    if (!missing({{type, price}}).empty()) {
      removePopSelf();
      return helper::pop::message(LANG("SHOP_NO_MONEY5"));
    }
    how.ask = {.title = LANG("SHOP_REFRESH_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price}})};
  }
  // The step holds copies of the offer and the shop, not the window, which may have been removed
  // by the time it runs.
  spend(
      {{type, price}}, [offer = offer_, shop = shop_] { buyOffer(offer, shop); }, how);
}
