// What screens do with nodes, beyond what the stage offers.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/system/upward.h"
#include "stage/kinds.h"

inline constexpr int GUIDE_SPECIAL_ACTION_TAG = 73562890;  // the tutorial's actions: stopAll() leaves them alone
inline constexpr int ARRIVE_ACTION_TAG = 73562891;         // something slides in: a turn of the view puts it in its place at once

// In place of the click of a button: node.data<ClickSound>().name = "coins_added". Set while it is pressed, it counts for this press.
struct ClickSound {
  std::string name;
};

void translate(stage::Node& root);  // its texts and all below, as layouts have them, into the player's language

// What a layout holds once, to be shown as often as it is needed.
template <class T = stage::Node>
stage::Ref<T> copyOf(const stage::Node& sample) {
  const auto copy = sample.clone();
  copy->setVisible(true);
  return stage::Ref<T>(dynamic_cast<T*>(copy.get()));
}

// One node for each of "img_bg/btn_cancel, img_bg/btn_sure"; an empty one where there is none.
std::vector<stage::Ref<stage::Node>> children(const stage::Node& node, std::string_view paths);

// Calls `fn` after each `delay`. No cycles: once; below 0: for ever. Without a delay it is called once, at once.
void perform(stage::Node& node, std::function<void(stage::Node&)> fn, float delay = 0, int cycles = 1, int tag = 0, bool call_first = false);
void stopAll(stage::Node& node);

void underline(stage::Node& node, stage::Color color = {255, 255, 255, 255}, float width = 1, float inset = 0, float y = 0);

// `press` at the touch, `repeat` again and again from 0.4 s on, `release` at the end.
struct LongTouch {
  std::function<void()> press, repeat = {}, release = {};  // without `repeat`, `press` is repeated
  float interval = 0.1f;
};
void longTouch(stage::Node& widget, LongTouch touch);

// A tooltip while the widget is held; without anything to say, none. With `release` it is a button as well, which learns whether it was held for long.
struct BubbleTouch {
  upward::Bubble bubble;
  bool effect = false;
  std::function<void()> press = {};
  std::function<void(const stage::Touch&, bool held)> release = {};
  std::function<void(const stage::Touch&)> move = {};
};
void bubble(stage::Node& widget, BubbleTouch touch);

// Grey while it can't be used. `grays` does it to the whole tree below, too.
void gray(stage::Node& widget, bool on = true, std::optional<bool> touchable = {});
void grays(stage::Node& widget, bool on = true, std::optional<bool> touchable = {});

void stroke(stage::Button& button);  // spreads a title of two Chinese characters
void stroke(stage::Label& label);    // its colour tints what stands on it, such as marked-up text
