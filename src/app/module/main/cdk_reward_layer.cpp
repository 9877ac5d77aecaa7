// A gift code is typed here; what it brings comes as everything else does.
#include "app/app.h"
#include "app/component/hub_doors.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/net/commands/mail.h"
#include "app/system/popup_layer.h"
#include "stage/edit.h"

using namespace stage;

namespace {

class CDKRewardLayer final : public PopupLayer {
 public:
  explicit CDKRewardLayer(Back from) : PopupLayer("main/CDKRewardLayer", {.mask_closable = true}) {
    back = std::move(from);
    main_node->child("window/btn_sure")->onTouch(app.commClickHandler([this] { redeem(); }));
    helper::action::panelComeIn(*main_node);
    listen<CARD_REARD_GET>([](const auto&) {});  // a refusal shows its text
  }

 private:
  void askServer() override {}  // what he has typed stays, and counts once
  void redeem() {
    const std::string code = main_node->child<Edit>("window/input")->text();
    if (code.empty()) return helper::pop::message(LANG("MAIN_CDK_NIL"));
    app.net.send<CARD_REARD_GET>([&](auto& request) { request.set_key(code); });
  }
};

}  // namespace

WINDOW(doors::giftCode, CDKRewardLayer);
