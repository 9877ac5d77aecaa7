// The application object: start-up, scenes, layouts, buttons, the way out. It lives for the whole run.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "app/net/msg_center.h"
#include "app/system/args.h"
#include "app/system/game_scene.h"
#include "stage/kinds.h"

class Profile;                                   // the local store: app/system/profile.h
struct Config;                                   // settings and constants: app/config/config.h

using TouchListener = std::function<void(stage::Node&, const stage::Touch&)>;

class ClientApp {
 public:
  ClientApp();
  ~ClientApp();

  void run();                                    // up to the SDK adapter's word that it is ready
  void startLogo();                              // that word; the first one counts

  // ---- Scenes ----
  struct Switch {
    std::string_view transition = "";            // "crossFade", "fade", "shrinkGrow"
    float time = 0.3f;
    stage::Color more{0, 0, 0, 255};             // what a fade goes through
  };
  void enterScene(std::string_view name, const Args& args = {}, Switch how = {"", 0.3f, {0, 0, 0, 255}});
  GameScene* getCurScene() const { return cur_scene.get(); }       // the last one asked for; stage::running() is on the screen
  const std::string& getCurSceneName() const { return cur_scene_name; }
  void addNotifyChild(stage::Ref<stage::Node> node, int z = 0);    // above every scene
  stage::Ref<stage::Node> getNotifyChild(std::string_view name) const;

  // ---- What every screen uses ----
  stage::Ref<stage::Node> loadJson(stage::Node* parent, std::string_view file);  // centred on the parent, its texts in the player's language
  // For onTouch: press effect, click sound, and a guard of `protect` ms after any accepted tap. 0: only the common guard.
  TouchListener commClickHandler(std::function<void()> fn, int protect = 500);
  TouchListener tintClickHandler(std::function<void()> fn, int protect = 500);
  void commClickEffect(stage::Node& widget, stage::Touch::Phase phase);
  void exitAlert();
  void exitGame();

  Config& config;
  Profile& profile;
  MsgCenter net;
  std::string cur_scene_name;
  stage::Weak<GameScene> cur_scene;

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

extern ClientApp& app;                           // from the start of main on
