// The desktop, and phones without a channel's SDK: the player types his account on the login screen.
#include "app/app.h"
#include "app/sdk/channel.h"
#include "app/sdk/platform.h"
#include "app/system/profile.h"
#include "stage/scene.h"
#include "stage/sound.h"

class Desktop final : public SdkAdapter {
  void setSdkPlatform() override { app.startLogo(); }
  void login(LoginDesk& desk) override {
    const auto panel = desk.scene().child("panel_account");
    panel->setOpacity(0);
    panel->run(stage::wait(0.5f).then(stage::show()).then(stage::fadeIn(0.5f)));
  }
  void sdkLoginBack(const Value& account) override { channel::logIn(account); }  // one that an update has interrupted
  void switchAccount() override { channel::toLogin(); }
  std::string getMainChannel() override { return helper::platform::name() == "android" ? helper::AndroidCallHelper::getMainChannel() : "Inside"; }
  void onEnterForeground() override {  // the system may have started them again
    if (!app.profile.getMusicOn()) stage::sound::stop();
    if (!app.profile.getSoundOn()) stage::sound::stopEffects();
  }
  void exitGame() override { channel::leave(); }
  void share(int type) override { channel::claimShareReward(type); }
};
SDK_ADAPTER("_varo_win32sdk", Desktop);
