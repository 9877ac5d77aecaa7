/*
 * Keeps one slot per booth, and a filled slot means that a coin hangs over it on the map. The
 * constructor and the list and finish messages compare all booths with the stall data through
 * look(), while a change notice can only add a coin and a collect reply can only take one away. A
 * tap merely sends the request; the coin stays until the reply arrives.
 */
#include "app/module/city/booths.h"

#include <algorithm>
#include <climits>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/global/global.h"
#include "app/global/stall.h"
#include "app/helper/action.h"
#include "app/module/city/main_city.h"
#include "app/net/commands/booth.h"

using namespace stage;

Booths::Booths(MainCityNew& map) : map_(map) {
  look();
  for (const auto change : {STALL_LIST, STALL_FINISH}) listenTo(change, [this](auto...) { look(); });
  listen<STALL_CHANGE_NOTIFY>([this](const auto& stall) {
    if (stall.money() > 0) createBoothPop(StallManager::boothOf(stall.pos()));
  });
  listen<STALL_COLLECT>([this](const auto& taken) { emptied(StallManager::boothOf(taken.id()), taken.value()); });
}

void Booths::look() {
  for (int booth = 1; booth <= int(coins_.size()); ++booth) {
    const auto sellers = global->stall.getInfoByPos(booth);
    if (std::ranges::any_of(sellers, [](const auto& stall) { return stall->money() > 0; }))
      createBoothPop(booth);
    else
      emptied(booth, 0);
  }
}

void Booths::createBoothPop(int booth) {
  // Booths count from 1, slots from 0. A filled slot ends the call, so repeated news of the same
  // booth never hangs a second coin.
  if (booth < 1 || booth > int(coins_.size()) || coins_[size_t(booth) - 1]) return;
  const auto coin = app.loadJson(nullptr, "city/MakeAnimaEnding");
  coin->setName("booth_anim");
  coin->setPosition(map_.scroll_child->booth(booth) + Point{0, 190});
  map_.scroll_child->add(coin, INT_MAX);
  map_.keepReadable(*coin);
  map_.scroll_parent->hangLower(*coin);
  coin->child("img_pao")->onTouch(app.commClickHandler([this, booth] { onBtnBoothGet(booth); }));
  coins_[size_t(booth) - 1] = coin;
}

void Booths::onBtnBoothGet(int booth) {
  hold_.send<STALL_COLLECT>([booth](auto& request) {
    for (const auto& stall : global->stall.getInfoByPos(booth)) request.add_array(stall->pos());
  });
}

void Booths::emptied(int booth, int64_t taken) {
  if (booth < 1 || booth > int(coins_.size()) || !coins_[size_t(booth) - 1]) return;
  // The slot is cleared at once, while the local reference still holds the node for toWorld() and
  // remove(). look() passes 0 and so removes a coin without the reward animation.
  const auto coin = std::exchange(coins_[size_t(booth) - 1], {});
  if (taken > 0) helper::action::playRewardAnimNew(coin->toWorld({0, 40}), ITEM_MONEY, taken, {.flash = true});
  coin->remove();
}
