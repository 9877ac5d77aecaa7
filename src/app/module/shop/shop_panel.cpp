/*
 * Runs the shops in a small panel, with shelves_ doing the asking and the drawing. A list goes
 * through hear() to show(), which for the goods also sets the price of a renewal and starts the
 * countdown to the next one. When that ends, or a purchase has been answered, askServer() begins a
 * new round.
 */
#include "app/module/shop/shop_panel.h"

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/time.h"
#include "app/module/shop/doors.h"
#include "app/net/commands/store.h"

using namespace stage;
using ConfigMsg_pb::ConfigShop, ConfigMsg_pb::ConfigShopList;
using shop_type::goods;

ShopPanel::ShopPanel() : LowPanel("shop/ShopPanel") {
  for (const int shop : Shelves::shops) shelves_.tab(shop)->onTouch(app.tintClickHandler([this, shop] { select(shop); }, ClientApp::each_tap));
  refresh_->child("btn")->onTouch(app.commClickHandler([this] {
    // No renewal is sent while lists are still being asked for, as the link takes one request at a
    // time.
    if (shelves_.complete()) app.net.send<ITEM_SHOP_REFRESH>([](auto& request) { request.set_id(goods); });
  }));
  select(goods);
  listenTo(ITEM_SHOP_LIST, [this](int, std::string_view body, int error) {
    if (ConfigShopList shop; shelves_.hear(shop, body, error)) show(shop);
  });
  // Here the answer to a renewal brings the list itself and is shown directly. It doesn't pass
  // through hear(), because it wasn't queued.
  listen<ITEM_SHOP_REFRESH>([this](const ConfigShopList& shop) {
    if (Shelves::hold(shop.type())) show(shop);
  });
}

void ShopPanel::askServer() {
  shelves_.want(goods);
  shelves_.ask();
}

void ShopPanel::select(int shop) {
  shelves_.select(shop);
  refresh_->setVisible(shop == goods);
}

void ShopPanel::show(const ConfigShopList& shop) {
  shelves_.show(shop);
  if (shop.type() != goods) return;
  setRich(refresh_->child<Button>("btn")->label(), priceTag(ITEM_POINT, global->player.flag_item_shop_refresh_fee()));
  countdown(*refresh_->child<Label>("time"), shop.shop_refresh_time(),
            {.ended = [this] { after(1, [this] { askServer(); }); }, .say = helper::time::intToCountDownNew});
}

void ShopPanel::buy(const ConfigShop& offer) {
  // The panel may be closed before the answer comes, so it is held weakly and then asked for
  // nothing.
  doors::buyAtPanel(offer, [self = Weak<ShopPanel>(this)] {
    if (const auto panel = self.lock()) panel->askServer();
  });
}

namespace {

struct AboveShopPanel final : LowPanel {  // there is nothing to say yet
  AboveShopPanel() : LowPanel("shop/AboveShopPanel", second) {}
};

}  // namespace

WINDOW(doors::shopPanel, ShopPanel);
WINDOW(doors::aboveShopPanel, AboveShopPanel);
