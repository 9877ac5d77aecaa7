// What the client knows of its player's company. Screens read the game's state here and nowhere else.
//
//   #include "app/global/global.h"
//   #include "app/global/player.h"                the managers that this file reads
//   if (global->player.level() >= 10) ...
#pragma once

#include <functional>
#include <memory>

class AchieveManager;
class ActivityManager;
class AnnouncementManager;
class CeoManager;
class ChatManager;
class CommManager;
class CommerceManager;
class CompanyManager;
class CompanyOpManager;
class DevelopManager;
class DevelopMatchManager;
class DevelopTipsManager;
class DialogManager;
class EmployeeManager;
class FriendManager;
class GlobalListen;
class GuideManager;
class HackManager;
class ItemManager;
class MissionManager;
class PapaMissionManager;
class PassManager;
class PigeonManager;
class PlayerManager;
class PopLayerManager;
class RedManager;
class SaleManager;
class ScopeManager;
class ScoreRecordManager;
class StallManager;
class WorldMissionManager;
class ZoneBuildManager;

class GlobalObj {
  struct Managers;
  std::unique_ptr<Managers> all_;

 public:
  GlobalObj();
  ~GlobalObj();

  // Asks for every list; `done` when the last one is stored, `failed` when the server falls silent or the link breaks before that.
  void initRequest(std::function<void()> done, std::function<void()> failed = {});
  void toggleAccount();                          // out of the game, to the login scene

  AchieveManager& achieve;                       // achievements
  CommManager& comm;                             // the server's clock, whether he is in the game
  ItemManager& item;                             // the bag
  PlayerManager& player;                         // his record and flags
  PigeonManager& pigeon;                         // who sits on the company's roofs
  MissionManager& mission;                       // visitors' orders, daily and main missions
  ChatManager& chat;
  DialogManager& dialog;                         // what the tutorial's people have to say
  GuideManager& guide;                           // the tutorial
  FriendManager& friend_;
  ActivityManager& activity;                     // promotions
  RedManager& red;                               // red dots
  EmployeeManager& employee;
  CeoManager& ceo;
  DevelopManager& develop;                       // games in the making
  SaleManager& sale;                             // games on sale
  CompanyManager& company;                       // studios
  CompanyOpManager& companyop;                   // what studios are busy with
  ZoneBuildManager& zonebuild;                   // the district's buildings and what they make
  ScopeManager& scope;                           // platforms
  StallManager& stall;                           // street booths
  ScoreRecordManager& scorerecord;               // the best score of each subject and type
  PassManager& pass;                             // the contest's countries
  HackManager& hack;                             // attacks on the company, and its shield
  PopLayerManager& pop;                          // celebrations that wait for each other
  AnnouncementManager& announce;                 // notices
  WorldMissionManager& worldmis;                 // what all players do together
  PapaMissionManager& papa;                      // the story
  DevelopMatchManager& devMatch;                 // how subjects and types go together, as far as he knows
  DevelopTipsManager& tips;                      // tips that he has seen
  CommerceManager& commerce;                     // his league
  GlobalListen& global_listen;                   // what keeps all this up to date
};

// Empty before the first login; reading through an empty one throws.
class Global {
 public:
  GlobalObj* operator->() const {
    if (!now_) absent();
    return now_.get();
  }
  explicit operator bool() const { return now_ != nullptr; }
  void renew();                                  // the server has accepted a login: nothing of the one before is left

 private:
  [[noreturn]] static void absent();
  std::unique_ptr<GlobalObj> now_;
};
extern Global& global;
