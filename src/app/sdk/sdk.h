// The distribution channel's SDK: who logs the player in, takes his money and shows him the way out. A build names its adapter in
// sdk_flag/sdk.txt; an adapter is a class in this folder.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "stage/node.h"

// What an adapter may ask of the login screen. It is there from its enter until the player is in the game: app.login_desk.
class LoginDesk {
 public:
  virtual stage::Node& scene() = 0;
  virtual void sdkAccount(const std::string& account) = 0;  // keeps the account and registers it with the web service
  virtual const std::string& originalAccount() const = 0;   // the one that it keeps
 protected:
  ~LoginDesk() = default;
};

// The same of the payment screen, which says here that it is open.
class ChargeDesk {
 public:
  static inline ChargeDesk* open = nullptr;
  struct Offer {
    int recharge_id = 0, price = 0;
    std::string name = {}, desc1 = {};
    std::map<std::string, std::string, std::less<>> channel = {};  // what the shops of some channels call it, by the channel's id
  } value;                                                         // the chosen one
  std::vector<std::string> iap_plugin;                             // the SDK's ways to pay
  bool payNowing = false;                                          // it has been asked
  virtual void onResult(const nlohmann::json& code, const nlohmann::json& message, const nlohmann::json& info) = 0;

 protected:
  ~ChargeDesk() = default;
};

// And of the share box.
class ShareDesk {
 public:
  static inline ShareDesk* open = nullptr;
  int share_type = 0;
  std::string share_text;  // what the friends read
  virtual stage::Node& box() = 0;
  virtual void close() = 0;

 protected:
  ~ShareDesk() = default;
};

// Each adapter overrides what its SDK can do.
class SdkAdapter {
 public:
  using Value = nlohmann::json;
  virtual ~SdkAdapter() = default;
  virtual void setSdkPlatform() = 0;  // sets the SDK up, then calls app.startLogo()
  virtual void setSdkPlatformListener(const Value& event) {}
  virtual void login(LoginDesk&) {}
  virtual void sdkLoginBack(const Value& account_or_token) {}
  virtual void onLoginResp(const LoginDesk&, int result) {}  // 0: he is in the game
  virtual void switchAccount() {}
  virtual void switchAccountCallBack() {}
  virtual std::string getMainChannel() { return "VARO"; }
  virtual void onLog(int code) {}  // 1 enters the game, 2 has a new role, 3 rises a level, 4 leaves
  virtual void BIUpLoad(int kind, const Value& value) {}
  virtual void initCharge(ChargeDesk&) {}
  virtual void chargeOrderBack(const Value& answer) {}
  virtual void ChargeListener(const Value& code, const Value& message, const Value& info) {}
  virtual void chargeExit() {}
  virtual void onEnterForeground() {}
  virtual void onEnterBackground() {}
  virtual bool addKeyPadEvent() { return false; }  // true: the SDK shows its own way out
  virtual void exitGame() {}
  virtual void shareInit(ShareDesk&) {}
  virtual void shareExit() {}
  virtual void share(int type) {}
  virtual void shareCallback(const Value& result) {}
  virtual bool userCenter() { return false; }
  virtual void userCenterEnter() {}
  virtual void initFailedResp() {}

 protected:
  // What most adapters do with an account or token from their SDK: on the login screen it logs in; in the game it is kept,
  // the player leaves, and the next login screen goes on with it.
  static void standardLoginBack(const Value& account_or_token);
};

std::map<std::string, std::function<std::unique_ptr<SdkAdapter>()>, std::less<>>& sdkAdapters();
#define SDK_ADAPTER(name, Type) [[maybe_unused]] static const bool sdk_##Type = sdkAdapters().emplace(name, [] { return std::make_unique<Type>(); }).second

namespace helper {
void setSdkPlatform();  // loads the adapter that the build names; throws if there is none of that name
SdkAdapter& sdk();
extern std::function<int64_t()> serverTime;                                // of the game, once a player is in it; the device's
std::string accountToString(const SdkAdapter::Value& value);               // a number without a fraction
bool callSdk(std::string_view operation, const SdkAdapter::Value& value);  // for the phone's side: by name; false for a name that isn't known
}  // namespace helper
