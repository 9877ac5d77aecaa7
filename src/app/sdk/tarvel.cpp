// An Android store that only logs in.
#include "app/app.h"
#include "app/sdk/channel.h"
#include "app/sdk/platform.h"

class Tarvel final : public SdkAdapter {
  void setSdkPlatform() override { app.startLogo(); }
  void login(LoginDesk&) override {
    // The second callback starts the login over. It goes by callSdk(), which asks only while there
    // is a login desk, so the repetition ends with the login screen. The callbacks are told apart
    // by position.
    const auto again = [](const Value&) { helper::callSdk("login", {}); };
    helper::platform::android("GameActivity", "tarvelLogin", Value::array(), {channel::onLogin, again});
  }
  void sdkLoginBack(const Value& account_or_token) override { standardLoginBack(account_or_token); }
  void onLoginResp(const LoginDesk&, int result) override {
    if (result == 0 || result == 1) channel::reportRole();
  }
  std::string getMainChannel() override { return helper::AndroidCallHelper::getMainChannel(); }
  void exitGame() override { channel::leave(0.3f); }
};
SDK_ADAPTER("tarvel_sdk", Tarvel);
