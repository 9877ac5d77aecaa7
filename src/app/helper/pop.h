// Short feedback that every screen gives, and the small windows it asks with.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "app/component/gold_confirm.h"
#include "app/component/input_box.h"
#include "app/component/rule.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"

namespace config_msg {
class MissionRewardList;
}

namespace helper::pop {

// ---- Toasts: in the middle of the screen for 3 s, then up and away; older ones make room ----
void message(std::string_view rich, std::string_view background = "#ui/toast");
struct Gain {
  int64_t item_id, num;
  std::string name = {};  // in place of the item's own
};
void message(const Gain& gain);                   // "You got [picture] Cola x3"
bool tooLong(std::string_view text, int widest);  // then it says how long it may be
void clear();                                     // takes away all that stands above the scenes

// ---- Waiting: no touches, and a spinner, as long as any owner holds it. It goes with its scene ----
struct Waiting {
  stage::Node* parent = nullptr;  // what it covers; else the running scene
  bool force = false;             // a release by one owner is one by all
  bool no_dim = false;            // keeps touches away and shows nothing
};
void waiting(bool take = true, std::string_view owner = "global", const Waiting& how = {});
inline void holdTouches(bool hold) { waiting(hold, "global", {.no_dim = true}); }  // the same, and nothing shows

// ---- The tooltip: there is one at a time ----
struct Where {
  stage::Node* parent = nullptr;  // what it belongs to; else the running scene
  bool click_mask = false;        // stays until a tap anywhere
};
stage::Ref<stage::Node> showBubble(stage::Point at, const upward::Bubble& what, const Where& where = {});
void moveBubble(stage::Point at);  // after the finger
void hideBubble();
void resetBubble();  // forgets it: it went with its scene

// ---- News, above every scene. Without a line each shows what still waits ----
void broadcast(std::string_view line = "");    // slides in; two at a time
void rollcommmsg(std::string_view line = "");  // rolls past in the middle
void rollmsg(std::string_view line = "");      // the same at the top
void showFame(int64_t gain);                   // gains within 1.5 s are one
void showFame();
void showFans(int64_t change1, bool hold = false, int64_t change2 = 0);  // held until the next showFans()
void showFans();

// ---- Questions ----
PopupLayer& alert(const upward::Box& box);                 // one at a time; a tap beside it closes it and answers nothing
PopupLayer& exit(const upward::Box& box);                  // the same, asked by somebody from the company
PopupLayer* goldconfirm(const GoldConfirm::Offer& offer);  // null: it costs nothing, and is done already
PopupLayer& rule(const Rule::Text& text);
PopupLayer& input(const std::string& content, const TypedAnswer& first, const TypedAnswer& second = {}, const std::string& text = "");
PopupLayer& sure(const std::string& content, const upward::Choice& first, const upward::Choice& second = {});
PopupLayer& item(const config_msg::MissionRewardList& rewards, std::function<void()> on_close = {}, bool close_early = false);
PopupLayer* share(int share_type, bool force = false);  // null: it is switched off, or rewarded already

// ---- Great words and numbers ----
void power(std::string_view text, int64_t from, int64_t to, bool grouped = false);  // how far something rose or fell
void powerClearGroup();
void success(std::string_view word);
void rollmsg_1(std::string_view line = "");  // as rollmsg(), on a banner of its own
// Asks only the first time in a run, by the key's word.
void pointWarning(std::string_view key, const std::string& text, std::function<void()> action);

}  // namespace helper::pop
