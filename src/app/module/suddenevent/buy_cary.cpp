// More crayfish, by the bucket.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/prices.h"
#include "app/helper/action.h"
#include "app/module/suddenevent/doors.h"
#include "app/net/commands/studio.h"

using namespace stage;

namespace {

constexpr int price = prices::crayfish_bucket;

// The tap only sends the order; the window stays open until the server's answer to it arrives, and
// that answer closes it.
class BuyCary final : public PopupLayer {
 public:
  BuyCary() : PopupLayer("suddenevent/BuyCray", {.mask_closable = true, .pop_layer = 2}) {
    const auto window = main_node->child("window");
    setRich(*window->child<Label>("btn_buy/price"), priceTag(ITEM_POINT, price));
    window->child("btn_buy")->onTouch(app.commClickHandler([this] {
      // spend gets two ways out: leave closes this window, and lack carries the door back to it,
      // for a player whose points do not cover the price.
      spend({{ITEM_POINT, price}}, [] { app.net.send<COMPANY_FEED_ITEM_BUY>(); },
            {.leave = [this] { removePopSelf(); }, .lack = {.back = doors::buyCary.back(), .pop_layer = 4, .go_back = true}});
    }));
    helper::action::panelComeIn(*main_node);
    listen<COMPANY_FEED_ITEM_BUY>([this](const auto&) { removePopSelf(); });
  }
};

}  // namespace

WINDOW(doors::buyCary, BuyCary);
