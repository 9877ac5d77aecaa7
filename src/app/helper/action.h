// Ready-made movements: how windows come and go, how numbers count, how rewards fly to their counters.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "app/system/panel.h"
#include "stage/bars.h"
#include "stage/figure.h"
#include "stage/kinds.h"

namespace helper::action {

// ---- Windows. The answer is how long it takes until the node may go ----
float panelScaleIn(stage::Node& node, std::optional<stage::Point> from = {});
float panelScaleOut(stage::Node& node, std::optional<stage::Point> to = {});

// ---- Small effects ----
void scalePop(stage::Node& node);
void bigToSmall(stage::Node& node);  // stamps it onto its place
void shakeNode(stage::Node& node, float amplitude = 8);
void shakeNodeScale(stage::Node& node);
stage::Action createMoveBackAction(float dx, float dy, float seconds, int count = 0);  // there and back; 0: for ever
stage::Ref<stage::Particles> addStarEffect(stage::Node& node, std::string_view name = "");
void runBlink(stage::Node& node, float in, float out);                                                   // a flash of light
stage::Ref<stage::Node> blinkScale(stage::Node& node, float period = 0.5f, std::string_view name = "");  // a copy that comes and goes

// ---- Numbers ----
struct Roll {
  float time = 2;
  std::string prefix = {};
  bool rich = false;  // the text is markup
};
void rollNum(stage::Node& label, int64_t from, int64_t to, const Roll& how = {});    // a Label or Digits
void rollNumMark(stage::Node& label, double from, double to, const Roll& how = {});  // with a decimal, if the target has one
void changePercent(stage::Bar& bar, float from, float to, float time = 2, std::function<void()> done = {});
enum class Side : uint8_t { over, left, right };
void popValue(stage::Node& node, int64_t value, Side side = Side::over);  // "+5", which rises and fades

// ---- Flights ----
// What rewards fly to. The hub fills this while it is on the screen; without it they fade where they are.
struct Hub {
  std::function<stage::Ref<stage::Node>(std::string_view path)> part;  // "img_coin_unlock", "img_more", "panel_more_btn/img_box"
  std::function<void(std::string_view path)> pulse;                    // something has landed on it, or on what hides it
};
extern Hub hub;

struct Flight {
  bool flash = false;  // a burst at the start: for the first of a list
  bool left = false;   // where it lands first
  int variant = 0;     // 1, 2, 3 ... so that flights side by side land apart
};
// The picture of what was gained jumps out, breaks into small ones, and these fly to where it is counted.
void playRewardAnimNew(stage::Point start, int64_t item_id, int64_t amount, const Flight& how = {});
// Money, or points (kinds 2 and 5): the amount bounces, and fades.
void playRewardAnim(stage::Point start, int kind, int64_t amount);
// A treasure box bounces, waits for a tap anywhere, and flies to a button of the hub.
void playBoxAnim(stage::Point start, int box_type, std::string_view target);
void playJumpAnim(stage::Node& node, stage::Point start, float leg, float angle, float height, std::function<void()> done = {});
void ellipseAction(stage::Node& node, stage::Point target, std::function<void()> done = {});  // the node goes at the end
void bezierAction(stage::Node& node, stage::Point target, std::function<void()> done = {});

}  // namespace helper::action
