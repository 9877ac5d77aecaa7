// What stands still between a claim and its answer, so that counters rise when the rewards have flown there and nothing else
// celebrates meanwhile.
//
//   Hold hold_{*this, {MISSION_REWARD_GET}, {.level = true}};                     a member of the window
//   hold_.send<MISSION_REWARD_GET>([&](auto& request) { request.set_id(id); });
//   Hold stale_{*this, {MISSION_REWARD_GET}, MISSION_LIST};                       no taps on the old rows, until the list has come anew
//
// It lets go as the answer comes, refused or not, before the window hears it. Else when the request could not leave, after a
// lost link, after ten seconds, or with its window. Updates that were caught for a window wait on until that one has closed.
#pragma once

#include <initializer_list>

#include "app/app.h"
#include "app/global/pop.h"
#include "app/net/listens.h"

class Hold {
 public:
  using What = Held;
  Hold(Listens& window, std::initializer_list<GameCmd> answers, What what);
  Hold(Listens& window, std::initializer_list<GameCmd> answers) : Hold(window, answers, What{}) {}
  Hold(Listens& window, std::initializer_list<GameCmd> orders, GameCmd list);
  ~Hold() { letGo(); }
  Hold(const Hold&) = delete;

  template <GameCmd C, class... Fill>
  bool send(Fill&&... fill) {
    const bool held = holds();
    take();
    if (app.net.send<C>(std::forward<Fill>(fill)...)) return true;
    if (!held) letGo();  // else the one before is still under way
    return false;
  }
  void take();
  void letGo();
  bool holds() const { return timer_ != 0; }

 private:
  void giveUp();  // no result will come: the counters that have waited for it go on
  What what_;
  int timer_ = 0;
};
