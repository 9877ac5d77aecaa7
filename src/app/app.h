// The application object: start-up, scenes, layouts, buttons, the way out. It lives for the whole run.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "app/net/msg_center.h"
#include "app/system/args.h"
#include "app/system/game_scene.h"
#include "stage/kinds.h"

class LoginDesk;  // what the SDK asks of the login screen: app/sdk/sdk.h
class Profile;    // the local store: app/system/profile.h
struct Config;    // settings and constants: app/config/config.h

using TouchListener = std::function<void(stage::Node&, const stage::Touch&)>;

// How a scene gives way to the next one.
struct SceneSwitch {
  std::string_view transition = "";  // "crossFade", "fade", "shrinkGrow"
  float time = 0.3f;
  stage::Color more{0, 0, 0, 255};  // what a fade goes through
};

class ClientApp {
 public:
  static void create();  // the first thing in main

  // ---- Start-up: run, the adapter's word that its SDK is ready, the partner logo, init, the login scene ----
  void run();
  void startLogo();            // that word; the first one counts
  void init();                 // loads what the logo hides
  void loadCommonResources();  // the sheets that stay

  // ---- Scenes ----
  void enterScene(std::string_view name, const Args& args = {}, SceneSwitch how = {});
  GameScene* getCurScene() const { return cur_scene.get(); }  // the last one asked for; stage::running() is on the screen
  const std::string& getCurSceneName() const { return cur_scene_name; }
  void addNotifyChild(stage::Ref<stage::Node> node, int z = 0);  // above every scene
  stage::Ref<stage::Node> getNotifyChild(std::string_view name) const;

  // ---- What every screen uses ----
  stage::Ref<stage::Node> loadJson(stage::Node* parent, std::string_view file);  // centred on the parent, its texts in the player's language
  // For onTouch: press effect, click sound, and a guard of `protect` ms after any accepted tap. 0: only the common guard.
  static constexpr int each_tap = 50;  // for steppers and the like, where each of some quick taps counts
  TouchListener commClickHandler(std::function<void()> fn, int protect = 500);
  TouchListener tintClickHandler(std::function<void()> fn, int protect = 500);
  TouchListener commCloseHandler(stage::Node& node);  // takes the node away
  void commClickEffect(stage::Node& widget, stage::Touch::Phase phase);
  void tintClickEffect(stage::Node& widget, stage::Touch::Phase phase);
  void clickProtect(stage::Node& widget, float seconds = 0.5f);  // no touches for a while
  void exitAlert();
  void exitGame();
  void restart();  // with the resources that an update has brought

  // ---- Features ----
  bool isModuleOpen(std::string_view name, bool quiet = false);  // has the player the level for it; says so if not
  void moduleOpen(std::string_view name, std::string_view scene, const Args& args = {}, SceneSwitch how = {"crossFade"});
  bool isFunctionClose(std::string_view name) const;  // has the server closed it for this player

  // ---- The web service ----
  struct ChannelKey {
    int type = 0;
    std::string key;
  };
  ChannelKey getChannel() const;            // of this build; nothing for a name that isn't known
  void uploadError(std::string_view text);  // each report once, one after the other
  void startErrorUploader();                // every 5 s, for the whole run

  Config& config;
  Profile& profile;
  MsgCenter net;
  std::string cur_scene_name;
  stage::Weak<GameScene> cur_scene;
  LoginDesk* login_desk = nullptr;          // while the login screen is there and the player not yet in the game
  std::string original_account, zone_name;  // as the player knows himself, and where he plays
  int zone_id = 0;
  bool restarts = false;                                // when the loop has ended, main begins again
  std::function<void(int width, int height)> setFrame;  // the window's size in pixels; main knows the window

 private:
  ClientApp();
  void createPartnerLogo(std::function<void()> done);
  bool logo_started_ = false;
};

extern ClientApp& app;  // from the start of main on

void SCREEN_LOCK(bool lock = false);  // keeps the device's orientation during a switch of scenes
