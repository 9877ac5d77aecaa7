// The talent market's four kinds of fairs. A tap pays for one, and people come.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/module/restaurant/doors.h"
#include "app/module/restaurant/fairs.h"
#include "app/net/commands/restaurant.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// A tap on a tile hands its kind to itemClick, which sends at once or lets spend deal with the
// price first. The choice goes into kind_ once the request is out, because SALON_OPEN reads it
// there to open the door of the right fair after closing this window.
class ShopBuyZone final : public PopupLayer {
 public:
  ShopBuyZone() : PopupLayer("restaurant/RecruitmentList", {.mask_closable = true}) {
    setName("ShopBuyZone");
    for (int kind = 1; kind <= fairs::count; ++kind) {
      const auto tile = main_node->child("window/Shalon_list" + std::to_string(kind));
      // Until upward::isForceOver() holds, the first tile shows a gift text in place of its price.
      const bool gift = kind == 1 && !upward::isForceOver();
      setRich(*tile->child<Label>("name"), LANG("ZONE_SHA_CNAME", kind));
      setRich(*tile->child<Label>("price"), gift ? LANG("ZONE_SHA_NEED5") : fairs::priceText(kind) + "  " + fairs::voucherText(kind));
      tile->onTouch(app.commClickHandler([this, kind] { itemClick(kind); }));
    }
    helper::action::panelComeIn(*main_node);
    listen<SALON_OPEN>([this](auto&) {
      removePopSelf();
      doors::fair(kind_, {});
    });
  }

 private:
  void onEnter() override { global->done("fairs.opened"); }

  void itemClick(int kind) {
    // Payment may outlast the window, so it is held weakly: the request goes out either way, and
    // kind_ is written only if the window still lives.
    const auto send = [kind, self = Weak<ShopBuyZone>(this)] {
      const bool sent = fairs::open(kind);
      if (const auto list = self.lock(); list && sent) list->kind_ = kind;
    };
    if (fairs::forPoints(kind)) {
      const int64_t price = fairs::price(kind)[0].second;
      spend(fairs::price(kind), send,
            {.ask = {.title = LANG("ZONE_SHA_GOLD_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price}})},
             .leave = [this] { removePopSelf(); },
             .lack = {.back = doors::fairs.back()}});
      return;
    }
    if (!upward::isForceOver()) return send();
    const Cost vouchers{{ITEM_FAIR_VOUCHER, fairs::vouchers(kind)}};
    // With enough vouchers the full price is charged. Otherwise spend gets the vouchers alone, so
    // that the lack it meets is one of vouchers.
    spend(missing(vouchers).empty() ? fairs::price(kind) : vouchers, send, {.lack = {.back = doors::fairs.back(), .pop_layer = 2}});
  }

  int kind_ = 0;  // that was asked for
};
WINDOW(doors::fairs, ShopBuyZone);

}  // namespace
