/*
 * Turns touches into steps: a short tap makes one on release, a long hold makes them at an
 * interval until the finger leaves, the step returns false or the button goes off the stage. Each
 * touch that isn't a move first stops the timers of the one before.
 */
#include "app/component/long_toucher.h"

#include "app/app.h"
#include "app/helper/music.h"
#include "app/system/calm.h"
#include "stage/fingers.h"

using namespace stage;

LongToucher::LongToucher(Step step, float long_delay, float interval) : step_(std::move(step)), long_delay_(long_delay), interval_(interval) {}

void LongToucher::listen(Node& sender, const Touch& touch) {
  if (touch.phase == Touch::moved) return;  // a finger may wander off and still hold
  stop();
  sender_ = Weak<Node>(&sender);
  // With 0.5 and 0.05 the repeat is set up after 0.45 s, and a release from 0.5 s on adds no step
  // of its own.
  const bool stepped = now() - downSince(touch.finger) >= std::max(long_delay_, interval_);
  if (touch.phase == Touch::ended && !stepped && !meantElse(sender, touch.at)) make(0);
  if (touch.phase != Touch::began) return;
  start_ = after(std::max(0.f, long_delay_ - interval_), [this] {
    began_ = now();
    repeat_ = every(interval_, [this] { make(int((now() - began_) * 1000)); });
  });
}

void LongToucher::stop() {
  for (int* timer : {&start_, &repeat_})
    if (*timer) cancel(std::exchange(*timer, 0));
}

void LongToucher::make(int held) {
  const auto sender = sender_.lock();
  if (!sender || !sender->onStage()) return stop();
  helper::music::playClickSound();
  const auto step = step_;  // it may take the button away, and this with it
  // Copied for the same reason: after the step no member may be touched.
  const int timer = repeat_;
  if (!step(*sender, held) && timer) cancel(timer);
}

void onHold(Node& button, LongToucher::Step step) {
  // The handler owns the toucher, so its timers are cancelled when the handler goes.
  button.onTouch([toucher = std::make_shared<LongToucher>(std::move(step))](Node& self, const Touch& touch) {
    app.commClickEffect(self, touch.phase);
    toucher->listen(self, touch);
  });
}
