// The lot next door is for sale: the company's second zone.
#include "app/app.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/module/shop/shop_enter.h"
#include "app/net/commands/studio.h"

using namespace stage;

namespace {

constexpr int money = 1;
constexpr int64_t price = 80000;

class MainBuildLayer final : public PopupLayer {
 public:
  MainBuildLayer() : PopupLayer("city/CreateStudio", {.mask_closable = true, .pop_layer = 17}) {
    main_node->child("btn_cancel")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    main_node->child("btn_ok")->onTouch(app.commClickHandler([this] { buy(); }));
    listen<COMPANY_ZONE_OPEN>([this](const auto&) { removePopSelf(); });
    helper::action::panelComeIn(*main_node);
  }

 private:
  void buy() {
    const int64_t lacks = price - global->player.money();
    if (lacks <= 0) return app.net.send<COMPANY_ZONE_OPEN>(), removePopSelf();
    popUp<ShopEnter>(Lack{.need = {{money, lacks}}, .pre_layer = "app.module.main.MainBuildLayer", .pop_layer = 2, .go_back = true, .back_fun = [] {
                            app.net.send<COMPANY_ZONE_OPEN>();
                          }});
  }
};
POPUP("app.module.main.MainBuildLayer", MainBuildLayer);

}  // namespace
