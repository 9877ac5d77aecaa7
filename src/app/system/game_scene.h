// The base of the game's scenes. Trims the sheets between scenes and lays itself out for the view's shape.
#pragma once

#include "app/net/listens.h"
#include "app/system/args.h"
#include "stage/scene.h"

// Called on a scene, and on its direct children, when they fit the shape of the view.
class Orientable {
 public:
  virtual ~Orientable() = default;
  virtual void landScapeLayoutInit() {}                     // the scene enters, lying
  virtual void portraitLayoutInit() {}                      // the same, standing
  virtual void landScapeLayoutRevise() { layoutRevise(); }  // the device has turned
  virtual void portraitLayoutRevise() { layoutRevise(); }
  virtual void layoutRevise() {}  // whatever both would do
};

class GameScene : public stage::Scene, public Orientable, protected Listens {
 public:
  struct Options {
    bool keep_sheets = false;  // leaves the sheets of the scene before alone
    bool keep_armatures = false;
  };
  GameScene() : GameScene(Options{}) {}
  explicit GameScene(Options);

  stage::Ref<stage::Node> main_node;  // the root of its layout

  // What several features say after a change. A scene overrides what it shows; whatever one command tells, it listens to itself.
  virtual void checkRed() {}                            // red dots may have come or gone
  virtual void isOpenSoon() {}                          // a new level: what opens next
  virtual void emailOpenEvent(bool hide) {}             // the invitation to the contest
  virtual void showStaffEvent(int64_t employee = 0) {}  // the story's missions, or who needs something: this one first
  virtual void resetStudio() {}                         // all plots of the company, after a new level or fame

 protected:
  void attached() override;
  void detached() override;

 private:
  Options options_;
};

// SCENE("ExitScene", ExitScene, std::string): app.enterScene("ExitScene", {message})
#define SCENE(name, Type, ...) \
  [[maybe_unused]] static const bool scene_##Type = Registry<GameScene>::add<Type __VA_OPT__(, ) __VA_ARGS__>(name, REGISTERED_HERE)
