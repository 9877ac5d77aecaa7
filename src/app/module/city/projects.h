// Games in the making on the company's map: a bar over each studio that makes one, ideas that rise from its people, bugs on its
// floor, and the finished game that waits to be collected.
#pragma once

#include <map>
#include <vector>

#include "app/component/hold.h"
#include "app/global/record.h"
#include "app/module/city/ideas.h"
#include "proto/staff.pb.h"
#include "stage/kinds.h"

class MainCityNew;

class Projects final : Listens {
 public:
  explicit Projects(MainCityNew& map);
  ~Projects();

  void officeDrawn(int no);                       // what hangs over it is drawn anew, and the server is asked what is made there
  bool onStudio(int no);                          // a tap on a studio that works: true if it was for its game
  bool hasBar(int no, stage::Point world) const;  // where the finger is
  void showStateChoose(int no, bool on);

 private:
  using Game = LogicMsg_pb::DevelopInfo;
  struct Plot {
    Game game;                    // as it was drawn last
    stage::Ref<stage::Node> bar;  // "progress"
    ideas::Budget ideas;
    int64_t planned = 0;  // for which game
    std::vector<stage::Ref<stage::Node>> bugs;
    double deaf_until = 0;  // taps on it, while it goes
    bool greets = false;    // its people have just begun
    stage::Callback calm;   // ends the last rush, which the work doesn't outlast
  };

  // ---- Bars ----
  void dealRespList(const LogicMsg_pb::DevelopInfoList& list);
  void setStudio(int no);
  void greet(int no);
  void showState(int no);
  void showWork(Plot& plot);
  void showBugFixing(Plot& plot);
  static void showCounts(const Plot& plot);
  void showFinished(int no, Plot& plot);
  void showDetails(int no, bool flip);
  void clear(int no);

  // ---- Ideas and bugs ----
  void plan(Plot& plot, bool begins = false);                 // else as if it had been watched so far
  Records<LogicMsg_pb::EmployeeInfo> thinkers(int no) const;  // who sits there with his mind on the game
  void popAnim(int no, float pause);                          // somebody's next idea; so many seconds lie between two
  int think(int no, int64_t who, ideas::Counts& left);        // the kind of his idea, which counts from now on; -1: he has none
  stage::Ref<stage::Node> rise(int64_t who, int kind);
  void showBao(int no);
  void addBug(int no);
  void squash(int no, stage::Node& bug);
  void removeBugs(Plot& plot);
  void showStar(stage::Node& bar);

  // ---- Answers ----
  void listenAll();
  int studioOf(int64_t project) const;  // 0: nobody makes it
  void stopped(int no);
  void finishDevelop(int no);
  void onFinished(const LogicMsg_pb::DevelopFinishResp& answer);
  void expAnim(int no, int item, const ConfigMsg_pb::MissionRewardList& rewards);

  stage::Point corner(int no) const;
  bool works(int no) const;  // it is open, and somebody is there
  MainCityNew& map_;
  std::map<int, Plot> plots_;
  Hold collects_, squashes_;
  int framed_ = 0;  // the studio whose menu is open
  stage::Point bug_click_pos_;
};
