// A button that steps once for a tap, and again and again while it is held: the plus and minus beside every amount.
//
//   onHold(*btn_plus, [this](Node&, int) { return ++amount_ < most; });      // false: that was the last one
#pragma once

#include <functional>

#include "stage/node.h"

class LongToucher {
 public:
  using Step = std::function<bool(stage::Node& sender, int held)>;  // `held`: milliseconds since the repeat began, 0 for a tap
  explicit LongToucher(Step step, float long_delay = 0.5f, float interval = 0.05f);
  ~LongToucher() { stop(); }
  LongToucher(const LongToucher&) = delete;
  void listen(stage::Node& sender, const stage::Touch& touch);
  void stop();

 private:
  void make(int held);
  Step step_;
  float long_delay_, interval_;
  stage::Weak<stage::Node> sender_;
  int start_ = 0, repeat_ = 0;  // timers
  double began_ = 0;
};

// The button gives way under the finger, and steps.
void onHold(stage::Node& button, LongToucher::Step step);
