// The way to a game: which windows it leads through, and what they hand on.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "app/global/record.h"
#include "app/system/popup_layer.h"
#include "proto/develop.pb.h"
#include "proto/staff.pb.h"
#include "proto/studio.pb.h"

namespace csv {
struct NewHint;
struct Studio;
}  // namespace csv

// A game that is planned, and not begun. Whoever is sent for energy or coins comes back to all of it.
struct Plan {
  int studio = 1, subject = 0, type = 0;
  std::string name = {};
  int64_t scope = 1;                            // a platform, or the id of a console
  int64_t cost = 0;                             // coins
  LogicMsg_pb::DevelopMatchInfo match = {};     // what is known of such games
  std::function<void(bool done)> comback = {};  // tells the set-up, which waits out of sight: it goes, or shows itself again
  int copies = 1;
  std::vector<int> points = {};  // of talent, for each part of the work; none: as the last time
  std::vector<int64_t> leads = {};
};

// On the team's window: the part of the work where a hint wants talent, and from 7 on where it doesn't. The tutorial speaks of it.
struct TalentHint {
  int is_add = 0;
};

// The two things that a game is thought up from.
enum class Aspect : uint8_t { subject = 1, type };
void showAspect(stage::Button& tile, Aspect aspect, int id);  // its picture and its name

// The set-up of a game, while it stands or waits out of sight. What opens above it tells it what has changed.
class GameSetup : public PopupLayer {
 public:
  using PopupLayer::PopupLayer;
  static stage::Ref<GameSetup> open();  // none: there is none
  virtual void platformsChanged() = 0;
  virtual void leave() = 0;  // closes, and nobody opens again
};

namespace doors {
inline constexpr Door<int> studioWork{"app.module.studio.StudioWork"};  // a studio's number
// The studio and who opens again; else a subject, a type and a platform that are settled already.
inline constexpr Door<int, Back, int, int, int64_t> studioType{"app.module.studio.StudioType"};
inline constexpr Door<int, std::vector<int>, Aspect> subAdd{"app.module.studio.SubAdd"};  // the subjects or the types that a studio has
inline constexpr Door<Plan> studioDistribution{"app.module.studio.StudioDistribution"};
inline constexpr Door<Plan, double> studioStaffEnergy{"app.module.studio.StudioStaffEnergy"};  // what each of the staff needs
// Who boasts, of which part of the work, and the game that waits for it.
inline constexpr Door<int64_t, int, LogicMsg_pb::DevelopStart> studioWorkChallenge{"app.module.studio.StudioWorkChallenge"};
inline constexpr Door<int64_t, int, LogicMsg_pb::DevelopStart> studioWorkChallengeDetail{"app.module.studio.StudioWorkChallengeDetail"};
inline constexpr Door<int64_t, LogicMsg_pb::DevelopChallengeResp, LogicMsg_pb::DevelopStart> studioWorkChallengeHope{
    "app.module.studio.StudioWorkChallengeHuaMian"};
inline constexpr Door<LogicMsg_pb::DevelopInfo, bool> studioWorkCancel{"app.module.studio.StudioWorkCancel"};  // true: its bugs are being fixed
inline constexpr Door<LogicMsg_pb::DevelopInfo> studioWorkCancelConfirm{"app.module.studio.StudioWorkCancelConfirm"};
inline constexpr Door<int, std::string> studioMax{"app.module.studio.StudioMax"};   // the game and its name
inline constexpr Door<int, bool> scope{"app.module.scope.Scope"};                   // a platform; true: the set-up waits below
inline constexpr Door<int64_t> studioWorkTask{"app.module.studio.StudioWorkTask"};  // an employee who asks for something
}  // namespace doors

// Closes the window, and opens the next one while it still leaves.
void goOn(PopupLayer& window, std::function<void()> next);

const LogicMsg_pb::CompanyInfo& studioAt(int no);  // an empty record, if there is none

// Who is seated there, and can work now.
Records<LogicMsg_pb::EmployeeInfo> freeStaff(int studio);
bool staffWalks(int studio);            // somebody there is on his way, so nothing can be changed; says so
void showStateChoose(int no, bool on);  // the frame around a studio that makes a game

std::string studioLetter(int no);               // on its sign: "C"
std::string wordsOn(const csv::Studio& level);  // what it is good for
std::string subjectIcon(int subject);
std::string typeIcon(int type);
std::string platformIcon(int platform);
std::string consoleIcon(int type);
std::string largePicture(std::string_view icon);  // of that platform or console

// Says something for three seconds: below a node of the window, or above it where there is no room or it would hide what stays free.
void showTip(stage::Node& window, stage::Node& about, std::string_view words, const stage::Ref<stage::Node>& free);
void showTip(stage::Node& window, const csv::NewHint& hint);  // where its row says
void hideTip(stage::Node& window);
