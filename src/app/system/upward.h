// What lower rooms say to those above them. The upper rooms put their functions here at start, until then each does what
// its comment says:
//
//   AT_START(toasts) { upward::toast = showToast; }
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/config/pop_group.h"
#include "stage/node.h"

class PopupLayer;
namespace google::protobuf {
class Message;
}

namespace upward {

extern std::function<void(std::string_view rich)> toast;              // a message that rises and fades; logs it
extern std::function<void()> clearPop;                                // empties the layer above the scenes, toasts and all; does so
extern std::function<void(std::string_view owner, bool on)> waiting;  // the spinner, there while any owner wants it; nothing
extern std::function<void(std::string_view state)> linkStatus;        // "closed", "failure", "login": the pop-up that logs in again; nothing
extern std::function<void(std::string_view name)> sound;              // an effect; plays it, if the player wants to hear any
extern std::function<void()> mapIgnoresTaps;                          // a tap on a window's mask must not reach the map; nothing

extern std::function<void(std::string_view scene)> toReplaySence;  // into a scene at once, no finger reaches the old one; enters it

// ---- The player ----
extern std::function<bool()> logined;                                 // is a player in the game; false
extern std::function<void()> loggingIn;                               // nobody is, until the server accepts this login; nothing
extern std::function<const google::protobuf::Message*()> playerInfo;  // his record; null
extern std::function<const google::protobuf::Message*()> playerFlag;  // his counters and switches; null
extern std::function<int64_t(int64_t item)> itemNum;                  // how many he has; 0
extern std::function<void()> toggleAccount;                           // back to the login; nothing

// ---- What he wins and hears; nothing ----
extern std::function<void(int item, int64_t count)> showGain;
extern std::function<void(int item, int64_t count, bool first, int slot)> flyReward;  // from the middle of the screen to its counter
extern std::function<void(int64_t gain)> showFame;
extern std::function<void(int gain, int extra)> queueFans;                          // shown with the next gain of fans
extern std::function<void(std::string_view rich)> broadcast, rollmsg, rollcommmsg;  // a banner, the line at the top, the notice strip

// ---- The tutorial ----
extern std::function<bool()> isForceOver;                     // no forced guide runs now; true
extern std::function<bool(int guide)> isGuideEndById;         // false, as long as nobody is in the game
extern std::function<void(int guide, int status)> sendGuide;  // nothing

// ---- Boxes and texts ----
struct Choice {
  std::string caption;
  std::function<void()> press = {};  // after the box has closed
  bool keep_open = false;            // it stays, and can be pressed again
};
struct Box {
  std::string title, subtitle = {}, text = {};
  Choice first = {}, second = {};  // without a caption: "OK" and "Cancel"; a second one that does nothing either isn't there
  std::string figure = {};         // who stands beside the text
  bool closable = true;            // by a tap beside it
  int group = pop_group::message;
};
extern std::function<PopupLayer&(const Box&)> ask;  // there from the start, as is richText
// Markup in a label's box; a size of 0: as large as it needs.
extern std::function<stage::Ref<stage::Node>(std::string_view rich, float font, stage::Size box, stage::Color color)> richText;
// The one tooltip. Content is markup or what a function builds; modal: in the middle, until a tap beside it.
using Content = std::function<stage::Ref<stage::Node>()>;
struct Bubble {
  std::string text;
  Content content = {};
  stage::Size size{250, 200};
  bool modal = false, badge = true;
};
extern std::function<void(stage::Node& source, stage::Point at, const Bubble&)> showBubble;  // nothing, as the next three
extern std::function<void(stage::Point at)> moveBubble;
extern std::function<void()> hideBubble;
extern std::function<void()> resetBubble;  // forgets it: it went with its scene

std::vector<void (*)()>& starters();  // called when the client is created

}  // namespace upward

#define AT_START(name)                                                                                   \
  static void start_##name();                                                                            \
  [[maybe_unused]] static const bool starts_##name = (upward::starters().push_back(start_##name), true); \
  static void start_##name()
