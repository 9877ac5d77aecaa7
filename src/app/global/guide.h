// The tutorial: the secretary leads a new player through the first games, guide by guide, and later shows each feature once.
//
//   a window that has opened, and what the player has done in it:   global->done("studio.begun");
//   what may not be touched during the first games:                 if (!upward::isForceOver()) return;
//   a celebration that has closed:                                  global->guide.checkFunGuide();
//
// No screen knows which lesson runs: each tells what has happened, whoever learns, and the tables say who waits for it.
// res/csv/README.md tells how to add a lesson.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "app/config/config.h"
#include "proto/guide.pb.h"
#include "stage/node.h"

namespace csv {
struct Guide;
struct GuideStage;
struct GuideFunction;
}  // namespace csv

// The lessons about features, as the table of guides numbers them.
namespace FunGuideType {
enum Id {
  MISSION = 101,
  EmployeeIn = 102,
  NpcBuy = 103,
  GameConTest = 104,
  Rank = 105,
  BuildLevel = 106,
  Market = 108,
  FriendHelp = 109,
  Box = 110,
  OutLine = 113,
  Bar = 114,
  Restaurant = 116,
  Scop = 117,
  EmployeeDe = 118,
  WorldMission = 119,
  Match = 120,
  EmployeeIp = 121,
  Experiment = 122,
  Master = 123,
  Sale = 124,
  SaleDetail = 125,
  Investor = 126,
  PapaMission = 127,
  DiyMaster = 128,
  BackMain = 129,
  DevelopTip = 130,
};
}

class GuideManager {
 public:
  GuideManager() = default;
  GuideManager(const GuideManager&) = delete;
  ~GuideManager();

  int now_guide = 0;                    // the one that runs; 0: none
  int last_guide = 0;                   // the last that ended
  int now_stage = 0, now_dialog = 0;    // of the one that runs: equal while she speaks, then now_dialog is one ahead
  int next_guide = 0, next_fun_id = 0;  // the lesson that an arrow announced last, and the arrow's row
  std::string temp_name;                // the employee's card that a lesson means by "guide_temp_name"
  std::function<void()> guide_end_fun;  // called once, when the guide that runs has ended
  bool change_scene = false;            // the hub is built anew for the tutorial
  bool swallow_touch = false;           // the map hears no fingers
  bool guide_touch_limit = false;       // nor a tap, until the tutorial asks for the next one
  std::optional<int> touch_id;          // the finger that answers it
  bool delay_play_music = false;        // the secretary waits with her voice, until the comic has closed

  // ---- What runs, what is over ----
  bool setData(const LogicMsg_pb::GuideStatusList& list, bool refresh = false);  // false: it was known before
  const LogicMsg_pb::GuideStatus* getGuideInfoById(int id) const;
  bool isForceOver() const;                           // no guide of the first games runs now
  bool isFunGuide() const;                            // a feature's lesson runs
  int slg_getGuideStep() const { return now_guide; }  // which
  bool isGuideEndById(int id) const;                  // the server has it as ended
  bool isGuideOver(int id) const;                     // it was ended at any time since the login
  bool checkGuideLv(int id) const;                    // the company is still small enough for it
  bool slg_checkGuideStart(int id) const;             // the player is ready for it

  // ---- For screens ----
  void done(std::string_view what);  // "studio.begun": the lesson that waits for it goes on, or one begins that is about it
  bool slg_FunStart(int id);         // starts a feature's lesson, if it is due
  void notEndStart(int id);          // starts a lesson in the next frame, unless it is over
  void slg_startGuide(int id = 0);   // without an id: goes on with the first games, or clears up after them
  void slg_nextStage();              // whatever the player was asked for
  void slg_stopGuide();              // the guide ends here
  void slg_GuideOver(int id = 0);    // never again, though it may go on now; without an id: the one that runs
  void slg_ChangeStage(int stage, int dialog) {
    now_stage = stage;
    now_dialog = dialog;
  }
  void slg_resetState();                        // forgets what runs; it begins anew at the next chance
  void checkFunGuide();                         // points an arrow at the next feature that has something to teach
  void deleteTouchLayer(bool at_once = false);  // takes the arrow away
  void sendGuide(int id, int status);
  // Nothing can be touched, until the next step or, at the latest, a few seconds later; or else nothing but windows.
  void addGuideMask(bool windows = true);
  void deleteGuideMask(bool remove = false);
  void changeSceneDo();    // the player leaves the game
  void dialogPlayMusic();  // the comic has closed: she may be heard

  // ---- For what points ----
  void answered();                                                      // the player has tapped what he was asked for: the screen will say what comes of it
  void missed();                                                        // or something else, where he is free to: the lesson is over
  stage::Ref<stage::Node> targetOf(const csv::GuideStage& step) const;  // if it is on the scene
  stage::Node* asked() const { return isForceOver() ? nullptr : target_.get(); }  // what a tap is for that the first games let through

 private:
  void hear(const std::string& what);
  int waitingFor(std::string_view what) const;
  int firstHere() const;
  const csv::GuideStage* stageNow() const { return stageAt(now_stage); }
  const csv::GuideStage* stageAt(int number) const;
  bool slg_checkGuideEnd(int id);
  void slg_doStage(const csv::GuideStage& step);
  void point(const csv::GuideStage& step, stage::Node* target);
  void takeCare();
  void careForWords(const csv::GuideStage& step);
  void careForTarget(const csv::GuideStage& step);
  void giveUp(const csv::GuideStage& step);
  void beginAnew();

  LogicMsg_pb::GuideStatusList status_list_;
  std::set<int> status_map_;         // those that have ended
  std::set<int> login_is_guide_;     // arrows that were tapped away
  stage::Weak<stage::Node> target_;  // what the player is asked to tap
  bool pointed_ = false;             // it was there when he was asked
  bool known_ = false;               // the server has told what is over
  int lost_ = 0;                     // the last stage whose target never came
  double seen_ = 0;                  // when there was last something to tap, or to read
  int care_ = 0;                     // the timer
  std::shared_ptr<int> here_ = std::make_shared<int>();
};

// The last node of a name on the running scene that can be seen, below a parent of that name, or of any.
stage::Ref<stage::Node> searchNodeGuide(std::string_view name, std::string_view parent = "");

// The walker of the first visitor who waits with an order, if he is on the map.
stage::Ref<stage::Node> waitingVisitor(bool needs_help = false);

// How it looks: the rooms above put it here. Each adds to the running scene a node of the name behind it.
struct GuideLook {
  std::function<void(int first_voice)> prepare;                                                   // the first games are about to begin
  std::function<void()> forget;                                                                   // they are over
  std::function<void(const csv::GuideStage&)> showDialog;                                         // "DialogLayer"
  std::function<void()> speak;                                                                    // with a voice, too, if there is a line now
  std::function<void(const csv::Guide&, const csv::GuideStage&, stage::Node* target)> showGuide;  // "GuideLayer"; no target: nothing is held back
  std::function<bool(const csv::GuideFunction&)> announce;                                        // "fun_guide_node"; false: there is nothing to point at
};
extern GuideLook guide_look;
