// An Android publisher with windows of its own for the account, the way out and help.
#include <cstdlib>

#include "app/app.h"
#include "app/sdk/channel.h"
#include "app/sdk/platform.h"

namespace {
// Off Android this gives an empty optional, which addKeyPadEvent() takes for "no way out of its
// own" and userCenter() for 0.
std::optional<std::string> ask(std::string_view method, const nlohmann::json& args = nlohmann::json::array(), Bridge::Backs backs = {}) {
  return helper::platform::android("GameActivity", method, args, std::move(backs));
}
}  // namespace

class Qob final : public SdkAdapter {
  void setSdkPlatform() override {
    // The first callback waits for a login, the second for a change of account. The logo starts
    // without waiting for either.
    ask("qob_init_my", Value::array(), {channel::onLogin, channel::onSwitched});
    app.startLogo();
  }
  std::string getMainChannel() override { return helper::AndroidCallHelper::getMainChannel(); }
  bool addKeyPadEvent() override { return ask("exitGame").has_value(); }
  void exitGame() override {
    ask("exitGame");
    channel::leave();
  }

  // ---- The player ----
  void login(LoginDesk&) override { ask("qobLogin", Value::array(), {channel::onLogin}); }
  void sdkLoginBack(const Value& account_or_token) override { standardLoginBack(account_or_token); }
  void onLoginResp(const LoginDesk&, int result) override {
    if (result != 0) return;
    // It goes through helper::sdk(), which hands out the loaded adapter, so this ends in onLog()
    // below, with 1 for entering the game.
    helper::sdk().onLog(1);
    channel::reportRole();
  }
  void onLog(int code) override {
    constexpr int its_own[] = {0, 3, 1, 2, 4};  // what the publisher calls them
    // The range check keeps the index inside its_own. A new role, code 2, goes out as 1, and a
    // risen level, code 3, as 2; slot 0 is there only because the codes start at 1.
    if (!channel::isNamed() || code < 1 || code > 4) return;
    Value args = {its_own[code]};
    channel::addRole(args, {"account_id", "name", "level", "point", "vip", "league_name", "server_id", "zone_name"});
    ask("dataUpload", args);
  }
  void switchAccount() override { ask("anthorAccount", Value::array(), {channel::onSwitched}); }
  void switchAccountCallBack() override { channel::toLogin(); }
  bool userCenter() override { return std::atoi(ask("is_center_show").value_or("").c_str()) != 0; }
  void userCenterEnter() override { ask("qobUserCenter"); }

  // ---- His money ----
  void chargeOrderBack(const Value& answer) override {
    const auto order = channel::orderToPay(answer);
    if (!order) return;
    auto& desk = *ChargeDesk::open;
    desk.payNowing = true;
    // The arguments have no names, so their places carry the meaning: that is why the role's
    // fields are added in three portions between those of the offer. The price stays a number,
    // while the id is sent as text.
    Value args = {desk.value.price, std::to_string(desk.value.recharge_id), desk.value.name};
    channel::addRole(args, {"server_id"});
    args.push_back("1");  // how many
    channel::addRole(args, {"account_id", "name", "level", "point"});
    args.push_back(desk.value.desc1);
    args.push_back(helper::accountToString(order->value("order_id", Value())));
    channel::addRole(args, {"vip", "league_name", "zone_name"});
    args.push_back(app.original_account);
    ask("qobPay", args, {channel::onCharged});
  }
  void ChargeListener(const Value& code, const Value&, const Value&) override {
    // Text and number both work, as the code is made text first: "1" becomes 0 and 2 becomes 1.
    // What isn't a number reads as 0 and becomes -1.
    channel::chargeResult(std::atoi(helper::accountToString(code).c_str()) - 1);  // it counts from 1
  }
};
SDK_ADAPTER("_qob_androidsdk", Qob);
