// An Android publisher.
#include "app/app.h"
#include "app/sdk/channel.h"
#include "app/sdk/platform.h"

namespace {
void ask(std::string_view method, const nlohmann::json& args, Bridge::Back back) { helper::platform::android("GameActivity", method, args, {std::move(back)}); }
}  // namespace

class Sorel final : public SdkAdapter {
  void setSdkPlatform() override {
    // Whatever comes back from initSorel counts as a failure: the callback doesn't look at the
    // value. The logo doesn't wait for it.
    ask("initSorel", Value::array(), [](const Value&) { helper::sdk().initFailedResp(); });
    app.startLogo();
  }
  void initFailedResp() override { channel::initFailed(); }
  std::string getMainChannel() override { return helper::AndroidCallHelper::getMainChannel(); }
  void exitGame() override { channel::leave(0.3f); }

  // ---- The player ----
  void login(LoginDesk&) override { ask("sorelinLogin", Value::array(), channel::onLogin); }
  void sdkLoginBack(const Value& account_or_token) override { standardLoginBack(account_or_token); }
  void onLoginResp(const LoginDesk&, int result) override {
    // Only 0 reports the role; Tarvel also takes 1.
    if (result == 0) channel::reportRole();
  }
  void switchAccount() override { ask("sorelinLoginOut", Value::array(), channel::onSwitched); }
  void switchAccountCallBack() override { channel::toLogin(); }

  // ---- His money ----
  void chargeOrderBack(const Value& answer) override {
    // The order only decides whether to go on; its id isn't among the arguments. What follows uses
    // ChargeDesk::open untested, so an order must mean that the payment screen is open.
    if (!channel::orderToPay(answer)) return;
    auto& desk = *ChargeDesk::open;
    desk.payNowing = true;
    // It starts as an explicit empty array because the role's fields come first here and the price
    // last.
    Value args = Value::array();
    channel::addRole(args, {"server_id", "zone_name", "account_id", "name"});
    args.push_back(desk.value.price);
    ask("sorelinPay", args, channel::onCharged);
  }
  void ChargeListener(const Value& code, const Value&, const Value&) override { channel::chargeResult(code); }
};
SDK_ADAPTER("_sorel_androidsdk", Sorel);
