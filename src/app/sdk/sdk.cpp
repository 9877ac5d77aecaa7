/*
 * Keeps the list of adapters, creates the one that the build names and leads calls to it. Adapters
 * enter themselves in sdkAdapters() as static objects are set up; helper::setSdkPlatform() then
 * picks one, and helper::sdk() hands it to the rest of the game. The phone's side comes in by
 * callSdk(), which finds the operation by its name.
 */
#include "app/sdk/sdk.h"

#include "app/app.h"
#include "app/sdk/channel.h"
#include "app/sdk/platform.h"
#include "app/system/log.h"
#include "app/system/profile.h"
#include "app/system/upward.h"

namespace {

std::unique_ptr<SdkAdapter> loaded;

}  // namespace

// The map is made on first use, so adapters in other files can register in whatever order their
// statics are set up. If a name comes twice, emplace keeps the first.
std::map<std::string, std::function<std::unique_ptr<SdkAdapter>()>, std::less<>>& sdkAdapters() {
  static std::map<std::string, std::function<std::unique_ptr<SdkAdapter>()>, std::less<>> all;
  return all;
}

void SdkAdapter::standardLoginBack(const Value& value) {
  const std::string account = helper::accountToString(value);
  app.net.login_token = account;
  if (app.login_desk) {
    app.original_account = account;
    channel::logIn(account);
  } else if (upward::playerInfo()) {
    // Both are stored before the player is sent out, because the next login screen goes on with
    // them. With neither a login desk nor a player, only login_token is kept.
    app.profile.setUpdateAccount(account);
    app.profile.setUpdateToken(account);
    upward::toggleAccount();
  }
}

void helper::setSdkPlatform() {
  const std::string name = platform::getSdkFile();
  const auto adapter = sdkAdapters().find(name);
  if (adapter == sdkAdapters().end()) throw std::runtime_error("sdk_flag/sdk.txt names an unknown adapter: '" + name + "'");
  printft("the channel's adapter is {}", name);
  // The adapter must be in place before its own set-up runs: callbacks given to the SDK there
  // reach it through helper::sdk().
  loaded = adapter->second();
  loaded->setSdkPlatform();
}

SdkAdapter& helper::sdk() {
  struct None final : SdkAdapter {
    void setSdkPlatform() override {}
  };
  // Until an adapter is loaded, callers get this one with the base class's empty answers, so they
  // need no test for null.
  static None none;
  return loaded ? *loaded : none;
}

std::function<int64_t()> helper::serverTime = stage::deviceTime;

std::string helper::accountToString(const SdkAdapter::Value& value) {
  if (value.is_string()) return value.get<std::string>();
  // dump() would write 42.0 with its fraction; this gives "42". Whole numbers go through dump()
  // below, and null becomes "".
  if (value.is_number_float()) return fmt::format("{:.0f}", value.get<double>());
  return value.is_null() ? "" : value.dump();
}

bool helper::callSdk(std::string_view operation, const SdkAdapter::Value& value) {
  // Each entry asks sdk() when it is called, so the table may be built before an adapter is
  // loaded. Entries that need a desk do nothing without one, and the answer is still true, since
  // it only says that the name is known. get<int>() throws if it is given text.
  static const std::map<std::string_view, std::function<void(const SdkAdapter::Value&)>> all = {
      {"setSdkPlatformListener", [](const auto& v) { sdk().setSdkPlatformListener(v); }},
      {"login",
       [](const auto&) {
         if (app.login_desk) sdk().login(*app.login_desk);
       }},
      {"sdkLoginBack", [](const auto& v) { sdk().sdkLoginBack(v); }},
      {"switchAccount", [](const auto&) { sdk().switchAccount(); }},
      {"switchAccountCallBack", [](const auto&) { sdk().switchAccountCallBack(); }},
      {"onLog", [](const auto& v) { sdk().onLog(v.template get<int>()); }},
      {"BIUpLoad", [](const auto& v) { sdk().BIUpLoad(v.template get<int>(), {}); }},
      {"initCharge",
       [](const auto&) {
         if (ChargeDesk::open) sdk().initCharge(*ChargeDesk::open);
       }},
      {"chargeExit", [](const auto&) { sdk().chargeExit(); }},
      {"onEnterForeground", [](const auto&) { sdk().onEnterForeground(); }},
      {"onEnterBackground", [](const auto&) { sdk().onEnterBackground(); }},
      {"addKeyPadEvent", [](const auto&) { sdk().addKeyPadEvent(); }},
      {"shareInit",
       [](const auto&) {
         if (ShareDesk::open) sdk().shareInit(*ShareDesk::open);
       }},
      {"shareExit", [](const auto&) { sdk().shareExit(); }},
      {"share", [](const auto& v) { sdk().share(v.template get<int>()); }},
      {"chargeOrderBack", [](const auto& v) { sdk().chargeOrderBack(v); }},
      {"ChargeListener", [](const auto& v) { sdk().ChargeListener(v, {}, {}); }},
      {"shareCallback", [](const auto& v) { sdk().shareCallback(v); }},
      {"userCenter", [](const auto&) { sdk().userCenter(); }},
      {"userCenterEnter", [](const auto&) { sdk().userCenterEnter(); }},
      {"initFailedResp", [](const auto&) { sdk().initFailedResp(); }},
      {"exitGame", [](const auto&) { sdk().exitGame(); }},
  };
  const auto found = all.find(operation);
  if (found == all.end())
    printft("no SDK operation is called {}", operation);
  else
    found->second(value);
  return found != all.end();
}
