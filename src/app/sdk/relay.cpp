// Android channels behind an SDK of SDKs that the native layer holds. It answers through helper::callSdk, by name.
#include "app/app.h"
#include "app/sdk/channel.h"
#include "app/sdk/native.h"
#include "app/sdk/platform.h"

// Requests leave through native::tell without a callback. The answers enter by callSdk(), whose
// table leads to sdkLoginBack(), switchAccountCallBack() and ChargeListener(); renaming an
// operation there cuts them off.
class Relay final : public SdkAdapter {
  void setSdkPlatform() override { app.startLogo(); }
  std::string getMainChannel() override { return helper::AndroidCallHelper::getMainChannel(); }
  void exitGame() override {
    native::tell("relay_exitGame");
    channel::leave();
  }

  // ---- The player ----
  void login(LoginDesk&) override { native::tell("relay_login"); }
  void sdkLoginBack(const Value& account_or_token) override { standardLoginBack(account_or_token); }
  void switchAccount() override { native::tell("relay_login_out"); }
  void switchAccountCallBack() override { channel::toLogin(); }
  void onLog(int code) override {
    if (!channel::isNamed()) return;
    // Braces around one number make an array of one, to which the role's fields are added. The
    // code goes out as it is, with no table in between.
    Value args = {code};
    channel::addRole(args, {"server_id", "zone_name", "name", "account_id", "point", "vip", "level", "league_name"});
    native::tell("upload_role_info", args);
  }

  // ---- His money ----
  void chargeOrderBack(const Value& answer) override {
    const auto order = channel::orderToPay(answer);
    if (!order) return;
    auto& desk = *ChargeDesk::open;
    desk.payNowing = true;
    constexpr int count = 100;
    // A list by position: the id as text, the name, the order's id as text, the count, and the
    // price as a number. An order without an id sends "".
    Value args = {std::to_string(desk.value.recharge_id), desk.value.name, helper::accountToString(order->value("order_id", Value())), count, desk.value.price};
    channel::addRole(args, {"server_id", "zone_name", "name", "account_id", "point", "vip", "level", "league_name"});
    native::tell("relay_sdk_pay", args);
  }
  void ChargeListener(const Value& code, const Value&, const Value&) override { channel::chargeResult(code); }
};
SDK_ADAPTER("relay_sdk", Relay);
