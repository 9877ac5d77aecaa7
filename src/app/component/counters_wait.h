// While this lives, the counters of the top bar wait for rewards that are still on their way to them, and no message tells of these.
//
//   wait_.emplace(); app.net.send<ITEM_USE>(...);        at the answer, refused or not: wait_.reset();
#pragma once

#include "app/app.h"
#include "app/config/config.h"

class CountersWait {
 public:
  CountersWait() { set(true); }
  ~CountersWait() { set(false); }
  CountersWait(const CountersWait&) = delete;

 private:
  static void set(bool wait) {
    auto& game = app.config.game;
    game.IS_OPEN_MONEY_PRICE = !wait;
    game.IS_DELAY_MONEY_PRICE = game.IS_DELAY_LEVEL_PRICE = wait;
  }
};
