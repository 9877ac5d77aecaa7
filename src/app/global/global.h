// What the client knows of its player's company. Screens read the game's state here and nowhere else.
//
//   #include "app/global/global.h"
//   #include "app/global/player.h"                the managers that this file reads
//   if (global->player.level() >= 10) ...
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <typeindex>
#include <utility>
#include <vector>

class GlobalObj {
  std::vector<std::pair<std::type_index, std::shared_ptr<void>>> known_;
  template <class T>
  T& own();  // as of(), for a class that this file has only heard of

 public:
  GlobalObj();
  GlobalObj(const GlobalObj&) = delete;

  // Asks for every list; `done` when the last one is stored, `failed` when the server falls silent or the link breaks before that.
  void initRequest(std::function<void()> done, std::function<void()> failed = {});
  void toggleAccount();  // out of the game, to the login scene

  // What one feature alone knows needs no line here: a message that the server sends, or a class. It is made when first asked for.
  //   ALWAYS(SWEET_JAR) { global->of<SweetJar>() = answer; }
  template <class T>
  T& of() {
    for (const auto& [type, one] : known_)
      if (type == typeid(T)) return *static_cast<T*>(one.get());
    const auto one = std::make_shared<T>();
    known_.emplace_back(typeid(T), one);
    return *one;
  }

  // What the player has just done, or which window has opened for him: "studio.begun". A lesson may wait for it.
  void done(std::string_view what);

  class AchieveManager& achieve = own<AchieveManager>();  // achievements
  class CommManager& comm = own<CommManager>();           // the server's clock, whether he is in the game
  class ItemManager& item = own<ItemManager>();           // the bag
  class PlayerManager& player = own<PlayerManager>();     // his record and flags
  class PigeonManager& pigeon = own<PigeonManager>();     // who sits on the company's roofs
  class MissionManager& mission = own<MissionManager>();  // visitors' orders, daily and main missions
  class ChatManager& chat = own<ChatManager>();
  class DialogManager& dialog = own<DialogManager>();  // what the tutorial's people have to say
  class GuideManager& guide = own<GuideManager>();     // the tutorial
  class FriendManager& friend_ = own<FriendManager>();
  class ActivityManager& activity = own<ActivityManager>();  // promotions
  class RedManager& red = own<RedManager>();                 // red dots
  class EmployeeManager& employee = own<EmployeeManager>();
  class CeoManager& ceo = own<CeoManager>();
  class DevelopManager& develop = own<DevelopManager>();              // games in the making
  class SaleManager& sale = own<SaleManager>();                       // games on sale
  class CompanyManager& company = own<CompanyManager>();              // studios
  class CompanyOpManager& companyop = own<CompanyOpManager>();        // what studios are busy with
  class ZoneBuildManager& zonebuild = own<ZoneBuildManager>();        // the district's buildings and what they make
  class ScopeManager& scope = own<ScopeManager>();                    // platforms
  class StallManager& stall = own<StallManager>();                    // street booths
  class ScoreRecordManager& scorerecord = own<ScoreRecordManager>();  // the best score of each subject and type
  class PassManager& pass = own<PassManager>();                       // the contest's countries
  class HackManager& hack = own<HackManager>();                       // attacks on the company, and its shield
  class PopLayerManager& pop = own<PopLayerManager>();                // celebrations that wait for each other
  class AnnouncementManager& announce = own<AnnouncementManager>();   // notices
  class WorldMissionManager& worldmis = own<WorldMissionManager>();   // what all players do together
  class PapaMissionManager& papa = own<PapaMissionManager>();         // the story
  class DevelopMatchManager& devMatch = own<DevelopMatchManager>();   // how subjects and types go together, as far as he knows
  class DevelopTipsManager& tips = own<DevelopTipsManager>();         // tips that he has seen
  class CommerceManager& commerce = own<CommerceManager>();           // his league
};

// Empty before the first login; reading through an empty one throws.
class Global {
 public:
  GlobalObj* operator->() const {
    if (!now_) absent();
    return now_.get();
  }
  explicit operator bool() const { return now_ != nullptr; }
  void renew();  // the server has accepted a login: nothing of the one before is left

  bool newcomer = false;  // who logs in has no company yet: a comic comes first

 private:
  [[noreturn]] static void absent();
  std::unique_ptr<GlobalObj> now_;
};
extern Global& global;
