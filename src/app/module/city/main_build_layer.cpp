// The lot next door is for sale: the company's second zone.
#include "app/app.h"
#include "app/component/spend.h"
#include "app/config/pop_group.h"
#include "app/config/prices.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/module/city/doors.h"
#include "app/net/commands/studio.h"

using namespace stage;

namespace {

// Cancelling closes the window at once, while agreeing goes through buy().
class MainBuildLayer final : public PopupLayer {
 public:
  MainBuildLayer() : PopupLayer("city/CreateStudio", {.mask_closable = true, .pop_layer = pop_group::next_lot}) {
    main_node->child("btn_cancel")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    main_node->child("btn_ok")->onTouch(app.commClickHandler([this] { buy(); }));
    // The server's answer closes the window as well, so it also goes when buy() has left it open.
    listen<COMPANY_ZONE_OPEN>([this](const auto&) { removePopSelf(); }, quietly);
    helper::action::panelComeIn(*main_node);
  }

 private:
  void buy() {
    const auto send = [] { app.net.send<COMPANY_ZONE_OPEN>(); };
    // The request is handed to spend() as a callback instead of being sent here, and the window
    // closes at once only if spend() returns true.
    if (spend({{ITEM_MONEY, prices::second_zone}}, send, {.lack = {.back = doors::mainBuildLayer.back(), .pop_layer = 2, .go_back = true}})) removePopSelf();
  }
};
WINDOW(doors::mainBuildLayer, MainBuildLayer);

}  // namespace
