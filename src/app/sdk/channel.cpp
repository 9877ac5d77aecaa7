/*
 * Connects the SDK adapters with the game in both directions. Adapters use it to read the role,
 * log in, check orders and leave; the phone's callbacks at the end go the other way, to whichever
 * adapter helper::sdk() returns. Login and payment depend on a screen being open, app.login_desk
 * or ChargeDesk::open, and an answer that comes without its screen is dropped.
 */
#include "app/sdk/channel.h"

#include "app/app.h"
#include "app/config/lang.h"
#include "app/net/commands/promotion.h"
#include "app/net/player_field.h"
#include "app/sdk/platform.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using nlohmann::json;

std::string channel::role(std::string_view field) {
  if (field == "zone_name") return app.zone_name;
  const std::string value = playerField(field);
  return value.empty() && field == "league_name" ? LANG("NONE") : value;
}

void channel::addRole(json& args, std::initializer_list<std::string_view> fields) {
  for (const auto field : fields) args.push_back(role(field));
}

bool channel::isNamed() { return !playerField("name").empty(); }

void channel::reportRole() {
  helper::platform::biSDKLogin(playerField("account_id"), int(playerNumber("server_id")), int(playerNumber("level")), playerField("name"));
}

void channel::toLogin() {
  if (upward::playerInfo()) upward::toggleAccount();
}

void channel::initFailed() {
  app.loadCommonResources();
  app.enterScene("ExitScene", {LANG("SDK_LOGIN_INIT_FAIL")});
}

void channel::leave(float seconds) {
  // Off Android the first call does nothing, so stage::quit() is what ends the game there.
  const auto go = [] {
    helper::AndroidCallHelper::KillProcessOrExit();
    stage::quit();
  };
  // With 0 seconds the game is left within this very call, without a timer.
  if (seconds > 0)
    stage::after(seconds, go);
  else
    go();
}

bool channel::logIn(const json& account) {
  if (!app.login_desk) return false;
  upward::waiting("global", false);
  app.login_desk->sdkAccount(helper::accountToString(account));
  return true;
}

std::optional<json> channel::orderToPay(const json& answer) {
  if (!ChargeDesk::open) return {};
  upward::waiting("global", false);
  // A text is parsed without exceptions; broken JSON becomes a value that is no object and ends at
  // the next check, which also has to come before value(), as that throws on anything else.
  json order = answer.is_string() ? json::parse(answer.get<std::string>(), nullptr, false) : answer;
  if (!order.is_object()) return {};
  // {"code": 0, "order_id": "A1"} is returned whole. With code 3, or none at all, the player sees
  // msg instead and the caller gets nothing.
  if (order.value("code", json()) == 0) return order;
  upward::toast(helper::accountToString(order.value("msg", json())));
  return {};
}

void channel::chargeResult(const json& code, const json& message, const json& info) {
  if (ChargeDesk::open) ChargeDesk::open->onResult(code, message, info);
}

void channel::claimShareReward(int share_type) {
  app.net.send<SHARE_REWARD_GET>([&](auto& request) { request.set_id(share_type); });
}

void channel::onLogin(const json& account_or_token) { helper::sdk().sdkLoginBack(account_or_token); }
void channel::onSwitched(const json&) { helper::sdk().switchAccountCallBack(); }
void channel::onCharged(const json& code) { helper::sdk().ChargeListener(code, {}, {}); }
