// A publisher on iOS.
#include "app/app.h"
#include "app/config/keys.h"
#include "app/config/lang.h"
#include "app/net/player_field.h"
#include "app/sdk/channel.h"
#include "app/sdk/platform.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using namespace helper;

// Each exchange with the phone takes two steps: a method here sends the request, and the answer
// returns later through IosCallHelper to another method of the adapter. So login() leads to
// sdkLoginBack(), chargeOrderBack() to ChargeListener(), and share() to shareCallback().
class Mirn final : public SdkAdapter {
  void setSdkPlatform() override { app.startLogo(); }
  std::string getMainChannel() override { return IosCallHelper::callIosGetMainChannel(); }
  void exitGame() override { stage::quit(); }

  // ---- The player ----
  void login(LoginDesk&) override { platform::ios("doLogin", Value::object(), {IosCallHelper::SuccessLogin}); }
  void sdkLoginBack(const Value& account) override { channel::logIn(account); }
  void switchAccount() override { channel::toLogin(); }
  void onLoginResp(const LoginDesk&, int result) override {
    if (result != 0) return;
    IosCallHelper::callIosLoginServer();
    // A last_login of 0 marks a role that has not logged in before, which is reported as created,
    // after the login itself.
    if (playerNumber("last_login") == 0) IosCallHelper::callIosCreateRole();
  }

  // ---- His money ----
  void chargeOrderBack(const Value& answer) override {
    const auto order = channel::orderToPay(answer);
    if (!order) return;
    // ChargeDesk::open needs no check of its own: orderToPay() gives an order only while it is
    // set.
    const auto& offer = ChargeDesk::open->value;
    // Price and name come from the offer on the screen, the two ids from the server's order; an id
    // missing there is sent as null.
    platform::ios("doPay",
                  {{"totalFee", offer.price},
                   {"rechargeId", order->value("recharge_id", Value())},
                   {"rechargeName", offer.name},
                   {"serverId", channel::role("server_id")},
                   {"roleId", channel::role("account_id")},
                   {"roleName", channel::role("name")},
                   {"orderId", order->value("order_id", Value())}},
                  {IosCallHelper::SuccessPay});
  }
  void ChargeListener(const Value& code, const Value& message, const Value& info) override { channel::chargeResult(code, message, info); }

  // ---- His friends ----
  void share(int) override {
    // The text and the type of the share are read from the open ShareDesk, so without one there is
    // nothing to send.
    if (!ShareDesk::open) return;
    const auto& share = keys().share;
    IosCallHelper::callIosShare({{"imageUrl", share.icon}, {"url", share.site}, {"title", LANG("SHARE_TITLE")}, {"text", ShareDesk::open->share_text}},
                                [](const Value& result) { sdk().shareCallback(result); });
  }
  void shareCallback(const Value& result) override {
    // Asked again, because the desk may have closed while the player was sharing.
    if (!ShareDesk::open) return;
    // A missing code reads as null, which is not 0, and so counts as a failure.
    if (result.value("code", Value()) == 0)
      channel::claimShareReward(ShareDesk::open->share_type);
    else
      upward::toast(LANG("SHARE_FAIL"));
  }
};
SDK_ADAPTER("_mirn_iossdk", Mirn);
