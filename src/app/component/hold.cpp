#include "app/component/hold.h"

#include <algorithm>
#include <vector>

#include "app/config/config.h"
#include "app/global/global.h"
#include "app/net/commands/login.h"
#include "app/system/upward.h"

namespace {

std::vector<const Hold*> holding;  // several windows may wait at once

}  // namespace

bool Hold::anybody(bool What::*wants) {
  return std::ranges::any_of(holding, [=](const Hold* hold) { return hold->what_.*wants; });
}

Hold::Hold(Listens& window, std::initializer_list<GameCmd> answers, What what) : what_(what) {
  for (const GameCmd cmd : answers) window.listenTo(cmd, [this](int, std::string_view, int) { letGo(); });
  window.listenTo(LOGIN_RESP, [this](int, std::string_view, int) { letGo(); });
}

void Hold::take() {
  letGo();
  timer_ = stage::after(what_.patience, [this] { letGo(); });
  holding.push_back(this);
  apply();
  if (what_.spinner) upward::waiting("hold", true);
  if (!global) return;
  if (what_.queue) global->pop.setGetGameState();
  if (what_.aim) global->pop.setLayerAim(what_.aim);
}

void Hold::letGo() {
  if (!timer_) return;
  stage::cancel(std::exchange(timer_, 0));
  std::erase(holding, this);
  apply();
  if (what_.spinner && !anybody(&What::spinner)) upward::waiting("hold", false);
  if (!global) return;
  if (what_.queue && !anybody(&What::queue)) global->pop.stopGetGameState();
  if (what_.aim && global->pop.getLayerAim() == what_.aim) global->pop.setLayerAim();
}

void Hold::apply() {
  auto& game = app.config.game;
  game.IS_DELAY_MONEY_PRICE = anybody(&What::coins);
  game.IS_OPEN_MONEY_PRICE = !game.IS_DELAY_MONEY_PRICE;
  game.IS_DELAY_LEVEL_PRICE = anybody(&What::level);
  game.IS_DELAY_SCOPE_PRICE = anybody(&What::data);
  game.IS_OPEN_CARD_PRICE = !anybody(&What::cards);
}
