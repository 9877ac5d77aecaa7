// The base of the game's scenes. Trims the sheets between scenes and lays itself out for the view's shape.
#pragma once

#include "app/net/listens.h"
#include "app/system/args.h"
#include "stage/scene.h"

namespace logic_msg {
class CompanyInfo;
class EmployeeInfo;
class MissionInfo;
class StallInfo;
}  // namespace logic_msg

// Called on a scene, and on its direct children, when they fit the shape of the view.
class Orientable {
 public:
  virtual ~Orientable() = default;
  virtual void landScapeLayoutInit() {}    // the scene enters, lying
  virtual void portraitLayoutInit() {}     // the same, standing
  virtual void landScapeLayoutRevise() {}  // the device has turned
  virtual void portraitLayoutRevise() {}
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

  // What the model says after a change. A scene overrides what it shows.
  virtual void checkRed() {}                                 // red dots may have come or gone
  virtual void isOpenSoon() {}                               // a new level: what opens next
  virtual void emailOpenEvent(bool hide) {}                  // the invitation to the contest
  virtual void btnStateChange(int event, int before) {}      // the company's random event; 0: none
  virtual void btnQuestion(int open, int id, int status) {}  // the questionnaire
  virtual void showStaffEvent(int64_t employee = 0) {}       // the story's missions, or who needs something: this one first
  virtual void staffStarUp(const logic_msg::EmployeeInfo&) {}
  // On the company's map:
  virtual void resetStudio() {}                                     // all of them, after a new level or fame
  virtual void refalshStudio(const logic_msg::CompanyInfo&) {}      // one of them
  virtual void hideStudio(bool hide) {}                             // those of the second zone
  virtual void addPlayerEventTrouble() {}                           // a protest
  virtual void employeeHideShow(const logic_msg::EmployeeInfo&) {}  // arrested, or free again
  virtual bool startMoveStaff(int64_t id) { return true; }          // to his event; false: he is still on another way
  virtual void startMoveStaffToBooth(const logic_msg::StallInfo&) {}
  virtual void startMoveBuy(const logic_msg::MissionInfo&) {}  // a visitor brings an order
  virtual void startMovePapa() {}                              // the story's hero
  virtual void startMoveCeo() {}

 protected:
  void attached() override;
  void detached() override;

 private:
  Options options_;
};

// SCENE("MainScene", MainScene, std::string, int): app.enterScene("MainScene", {name, level})
#define SCENE(name, Type, ...) \
  [[maybe_unused]] static const bool scene_##Type = Registry<GameScene>::add<Type __VA_OPT__(, ) __VA_ARGS__>(name, REGISTERED_HERE)
