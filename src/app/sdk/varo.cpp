// Many Android channels behind one SDK: an agent, and the channel's own plug-ins for the user, payments and sharing. What the
// player does in the channel's windows comes back as {"code": "login success", "msg": ...}; the bridge finds the words for the
// SDK's numbers.
#include "app/app.h"
#include "app/config/keys.h"
#include "app/config/lang.h"
#include "app/net/player_field.h"
#include "app/sdk/channel.h"
#include "app/sdk/platform.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using nlohmann::json;

namespace {

std::optional<std::string> agent(std::string_view method, const json& args = json::array()) { return helper::platform::android("agent", method, args); }
std::optional<std::string> user(std::string_view method, const json& args = json::array(), Bridge::Backs backs = {}) {
  return helper::platform::android("user", method, args, std::move(backs));
}

// Not every channel can do everything.
bool callIfSupported(std::string_view function, const json& parameter = {}) {
  // The SDK answers in text, so only "true" counts; no answer, as off Android, means no. The
  // result says that the function was there and was asked for, not that it succeeded.
  if (user("isFunctionSupported", {function}) != "true") return false;
  user("callFunction", parameter.is_null() ? json{function} : json{function, parameter});
  return true;
}

// Out of the SDK's call, and for the scene that is there now.
void later(const std::function<void()>& what) {
  // The scene is looked up at the time of the call. Without one, the work is done at once.
  if (stage::running())
    stage::running()->after(0.2f, what);
  else
    what();
}

constexpr std::string_view wren = "000015";  // tells of logins that nobody in the game asked for

}  // namespace

// Nearly everything that the user plug-in reports arrives in setSdkPlatformListener() and is
// sorted there by its code. A login runs from login() to the SDK, back as "login success" to
// loggedIn(), and on to sdkLoginBack(), which logs in to the game. Payment and sharing have
// listeners of their own, set in initCharge() and share().
class Varo final : public SdkAdapter {
  void setSdkPlatform() override {
    const auto& key = keys().varo;
    agent("init", {key.app_key, key.app_secret, key.private_key, keys().web.at(0) + "/api/v1/varosdk/check"});
    agent("loadAllPlugins");
    // The logo isn't started here, as other adapters do: it waits for "init success", which comes
    // in by this listener.
    user("setActionListener", json::array(), {[](const Value& event) { helper::sdk().setSdkPlatformListener(event); }});
  }
  std::string getMainChannel() override { return agent("getChannelId").value_or(""); }

  void setSdkPlatformListener(const Value& event) override {
    // Tests only that there was an answer, not what it says. Without one the event is dropped.
    if (!agent("getUserPlugin")) return;
    const auto code = event.value("code", ""), msg = event.value("msg", "");
    const auto is = [&](auto... one) { return ((code == one) || ...); };
    if (is("init success")) {
      callIfSupported("getAnnouncementInfo");
      stage::after(0.1, [] { app.startLogo(); });
    } else if (is("init failure")) {
      later(channel::initFailed);
    } else if (is("login success", "account switch success")) {
      loggedIn(msg);
    } else if (is("login cancelled", "login failed", "account switch failure")) {
      // A login that was cancelled or failed is asked for again at once, so the player can't get
      // past the login window without an account.
      user("login");
    } else if (is("logout success")) {
      loggedOut();
    } else if (is("logout failure")) {
      need_logout_response_ = false;
    } else if (is("exit page")) {
      const auto channel = getMainChannel();
      // On these two channels "onGameExit" leads to the game's own question; in other cases the
      // game is left without it.
      if ((channel == "000009" || channel == "000116") && msg == "onGameExit")
        app.exitAlert();
      else
        later([] { app.exitGame(); });
    }
  }

  // ---- The player ----
  void login(LoginDesk& desk) override {
    desk.scene().after(0.1f, [] { user("login"); });
  }
  void loggedIn(const std::string& msg) {
    // With false, parse() doesn't throw on broken text but gives a value that is no object, and
    // the old token stays. {"token": 123} gives "123"; an object without a token gives "".
    if (const json told = json::parse(msg, nullptr, false); told.is_object()) app.net.login_token = helper::accountToString(told.value("token", json()));
    later([this] {
      // The desk is tested when the delay is over, not when the event came, since the screen may
      // have changed. On the login screen the login goes on; elsewhere it means a new account and
      // leads back there, except on the channel whose logins nobody asked for.
      if (app.login_desk)
        helper::sdk().sdkLoginBack(user("getUserID").value_or(""));
      else if (getMainChannel() != wren)
        channel::toLogin();
    });
  }
  void sdkLoginBack(const Value& user_id) override {
    // Unlike standardLoginBack(), this keeps nothing for a later login screen: an id that comes in
    // the game is ignored.
    if (!app.login_desk) return;
    callIfSupported("showToolBar", "middle left");
    channel::logIn(user_id);
  }
  void loggedOut() {
    // A logout is ignored only if all three hold: no login screen, no request from the client, and
    // that one channel. Dropping the flag after this test lets one request excuse one logout.
    if (!app.login_desk && !need_logout_response_ && getMainChannel() == wren) return;
    need_logout_response_ = false;
    later([] {
      // In the game the account is changed; otherwise the SDK's login window is opened again.
      if (upward::playerInfo())
        upward::toggleAccount();
      else
        user("login");
    });
  }
  void switchAccount() override {
    if (callIfSupported("accountSwitch")) return;
    // Raised before the call, so that loggedOut() finds it even if the answer comes during it. If
    // the channel knows neither function, it is taken back and the client goes to the login screen
    // by itself.
    need_logout_response_ = true;
    if (callIfSupported("logout")) return;
    need_logout_response_ = false;
    channel::toLogin();
  }

  // ---- His role ----
  void onLoginResp(const LoginDesk& desk, int result) override {
    helper::platform::android("GameActivity", "setVaroSDKLogin", {desk.originalAccount()});
    // The account has been told to the Android side by now, whatever the result. The role is
    // reported for 0 and 1 only.
    if (result != 0 && result != 1) return;
    helper::sdk().onLog(1);
    channel::reportRole();
    // A last_login of 0 is taken for a role that has just been created, which the Android side is
    // told separately.
    if (playerNumber("last_login") == 0) helper::platform::android("GameActivity", "setVaroSDKCreateRole", {playerField("account_id")});
  }
  void onLog(int code) override {
    if (!channel::isNamed()) return;
    nlohmann::ordered_json more;
    more["balance"] = playerField("money");
    more["partyName"] = playerField("league_name");
    more["vipLevel"] = playerField("vip");
    constexpr int level_up = 3;
    // Numbers made here go out as text. Only a risen level, code 3, carries the game's time in
    // roleLevelMTime; other codes send "-1". ext holds JSON as text inside the JSON.
    callIfSupported("submitLoginGameRole", {{"roleId", playerField("account_id")},
                                            {"roleName", playerField("name")},
                                            {"roleLevel", playerField("level")},
                                            {"zoneId", playerField("server_id")},
                                            {"zoneName", app.zone_name},
                                            {"dataType", std::to_string(code)},
                                            {"roleCTime", playerField("create_time")},
                                            {"roleLevelMTime", code == level_up ? std::to_string(helper::serverTime()) : "-1"},
                                            {"ext", more.dump()}});
  }

  // ---- His money ----
  void initCharge(ChargeDesk& desk) override {
    // No answer or broken text gives a value that isn't an array, hence an empty list. Then no
    // listener is set below, and chargeOrderBack() has no plug-in to ask.
    const auto shops = json::parse(agent("getIAPPlugin").value_or(""), nullptr, false);
    desk.iap_plugin = shops.is_array() ? shops.get<std::vector<std::string>>() : std::vector<std::string>();
    for (const auto& shop : desk.iap_plugin)
      helper::platform::android(shop, "setResultListener", json::array(), {[](const Value& result) {
                                  // Missing fields arrive as null, so the result is passed on even
                                  // if the plug-in sends only a code.
                                  helper::sdk().ChargeListener(result.value("code", Value()), result.value("msg", Value()), result.value("info", Value()));
                                }});
  }
  void ChargeListener(const Value& code, const Value& message, const Value& info) override { channel::chargeResult(code, message, info); }
  void chargeOrderBack(const Value& answer) override {
    const auto order = channel::orderToPay(answer);
    if (!order) return;
    auto& desk = *ChargeDesk::open;
    // exchange() sets the flag and gives its old value: if a payment had already been asked for,
    // its state in the SDK is reset before the new one.
    if (std::exchange(desk.payNowing, true)) agent("resetPayState");
    const auto own = desk.value.channel.find(getMainChannel());
    // If the offer has a name for this channel, say "gold_6", that is the Product_Id. With none,
    // or an empty one, recharge_id 12 is sent as "12".
    const bool has_own = own != desk.value.channel.end() && !own->second.empty();
    const json product = {{"Coin_Rate", 10},
                          {"Product_Count", "1"},
                          {"Product_Price", desk.value.price},
                          {"Product_Id", has_own ? own->second : std::to_string(desk.value.recharge_id)},
                          {"Product_Name", desk.value.name},
                          {"Server_Id", playerField("server_id")},
                          {"Role_Id", playerField("account_id")},
                          {"Role_Name", playerField("name")},
                          {"Role_Grade", playerField("level")},
                          {"Role_Balance", playerField("point")},
                          {"Coin_Name", LANG("POINT")},
                          {"Vip_Level", playerField("vip")},
                          {"Server_Name", playerField("server_id")},
                          {"Party_Name", playerField("league_id")},
                          {"EXT", helper::accountToString(order->value("order_id", json()))}};
    // json::array() keeps the product as one argument in a list; plain braces around a single json
    // value may just copy it.
    for (const auto& shop : desk.iap_plugin) helper::platform::android(shop, "payForProduct", json::array({product}));
  }

  // ---- His friends ----
  void share(int) override {
    if (!ShareDesk::open) return;
    const auto& [icon, site] = keys().share;
    const auto title = LANG("SHARE_TITLE");
    // Set before the call to share, so that the result finds its listener.
    helper::platform::android("share", "setResultListener", json::array(), {[](const Value& result) { helper::sdk().shareCallback(result); }});
    const json words = {{"comment", ""},   {"imagePath", ""},  {"imageUrl", icon},
                        {"siteUrl", site}, {"titleUrl", site}, {"url", site + "/"},
                        {"title", title},  {"site", title},    {"text", ShareDesk::open->share_text}};
    helper::platform::android("share", "share", json::array({words}));
  }
  void shareCallback(const Value& result) override {
    if (!ShareDesk::open) return;
    // The result is reduced to a bool now, as the reference may not last for the second of delay.
    // A missing code is null, which isn't equal to 0, and counts as a failure. The delay hangs on
    // the box, whose desk is used again inside.
    ShareDesk::open->box().after(1, [shared = result.value("code", Value()) == 0] {
      if (shared) return channel::claimShareReward(ShareDesk::open->share_type);
      upward::toast(LANG("SHARE_FAIL"));
      ShareDesk::open->close();
    });
  }

  // ---- In and out ----
  void onEnterBackground() override { callIfSupported("pause"); }
  // True if the channel has an exit of its own; what the player does there comes back as "exit
  // page".
  bool addKeyPadEvent() override { return callIfSupported("exit"); }
  void exitGame() override {
    callIfSupported("reportPlayTimeInfo");
    stage::after(0.3, [] {
      // Off Android this call and the next do nothing, and stage::quit() ends the game.
      helper::AndroidCallHelper::KillProcessOrExit();
      agent("unloadAllPlugins");
      stage::quit();
    });
  }

  // Raised by switchAccount(); a logout that succeeds or fails takes it back.
  bool need_logout_response_ = false;  // the client itself has asked for it
};
SDK_ADAPTER("_varo_androidsdk", Varo);
