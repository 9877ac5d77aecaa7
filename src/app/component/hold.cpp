/*
 * Keeps the shared pop state held while a request is under way. A timer_ other than 0 is the sign
 * of holding: take() sets it, letGo() clears it, and giveUp() also runs the aim's function if
 * something was held.
 */
#include "app/component/hold.h"

#include "app/global/global.h"
#include "app/helper/pop.h"
#include "app/net/commands/login.h"

constexpr float patience = 10;  // seconds

Hold::Hold(Listens& window, std::initializer_list<GameCmd> answers, What what) : what_(what) {
  for (const GameCmd cmd : answers) window.listenTo(cmd, [this](int, std::string_view, int error) { error ? giveUp() : letGo(); });
  window.listenTo(LOGIN_RESP, [this](int, std::string_view, int) { giveUp(); });
}

Hold::Hold(Listens& window, std::initializer_list<GameCmd> orders, GameCmd list) : Hold(window, {list}, {.coins = false, .spinner = true, .no_dim = true}) {
  for (const GameCmd cmd : orders)
    window.listenTo(cmd, [this](int, std::string_view, int error) {
      if (error) return;
      what_.no_dim = true;
      take();
      // The one-second timer takes the place of the patience timer in timer_, so this still counts
      // as holding and an early list ends it. If it fires, take() starts the full patience again.
      stage::cancel(timer_);
      timer_ = stage::after(1, [this] {  // late: one sees why nothing hears
        what_.no_dim = false;
        take();
      });
    });
}

void Hold::take() {
  // Releasing first makes a second take() renew the hold instead of adding another.
  letGo();
  timer_ = stage::after(patience, [this] { giveUp(); });
  if (what_.spinner) helper::pop::waiting(true, "hold", {.no_dim = what_.no_dim});
  if (!global) return;
  global->pop.take(what_);
  if (what_.queue) global->pop.setGetGameState();
  if (what_.aim) global->pop.setLayerAim(what_.aim);
}

void Hold::letGo() {
  if (!timer_) return;
  stage::cancel(std::exchange(timer_, 0));
  if (global) global->pop.letGo(what_);
  // Other holds may want the same spinner. This one is given back above, so the question concerns
  // only those that remain.
  if (what_.spinner && !(global && global->pop.holds(&Held::spinner))) helper::pop::waiting(false, "hold");
  if (!global) return;
  if (what_.queue && !global->pop.holds(&Held::queue)) global->pop.stopGetGameState();
  if (what_.aim && global->pop.getLayerAim() == what_.aim) global->pop.setLayerAim();
}

void Hold::giveUp() {
  // Has to be read first, since letGo() clears the timer.
  const bool held = holds();
  letGo();
  if (held && what_.aim && global) global->pop.runLayerFunc(*what_.aim);
}
