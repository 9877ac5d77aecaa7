// The desktop, and phones without a channel's SDK: the player types his account on the login screen.
#include "app/app.h"
#include "app/net/commands/promotion.h"
#include "app/sdk/platform.h"
#include "app/sdk/sdk.h"
#include "app/system/profile.h"
#include "app/system/upward.h"
#include "stage/scene.h"
#include "stage/sound.h"

class Desktop final : public SdkAdapter {
  void setSdkPlatform() override { app.startLogo(); }
  void login(LoginDesk& desk) override {
    const auto panel = desk.scene().child("panel_account");
    panel->setOpacity(0);
    panel->run(stage::wait(0.5f).then(stage::show()).then(stage::fadeIn(0.5f)));
  }
  void switchAccount() override {
    if (upward::playerInfo()) upward::toggleAccount();
  }
  std::string getMainChannel() override { return helper::platform::name() == "android" ? helper::AndroidCallHelper::getMainChannel() : "Inside"; }
  void onEnterForeground() override {  // the system may have started them again
    if (!app.profile.getMusicOn()) stage::sound::stop();
    if (!app.profile.getSoundOn()) stage::sound::stopEffects();
  }
  void exitGame() override {
    helper::AndroidCallHelper::KillProcessOrExit();
    stage::quit();
  }
  void share(int type) override {
    app.net.send<SHARE_REWARD_GET>([&](auto& request) { request.set_id(type); });
  }
};
SDK_ADAPTER("_varo_win32sdk", Desktop);
