/*
 * Writes the player's money and points into two counters at once and again ten times a second,
 * leaving them as they are while `global` is null.
 */
#include "app/component/purse.h"

#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/mystring.h"
#include "stage/kinds.h"

using namespace stage;

void showPurse(Node& purse) {
  const auto show = [coins = purse.child<Label>("coins/txt_num").get(), gems = purse.child<Label>("gems/txt_num").get()] {
    if (!global) return;
    coins->setText(helper::mystring::grouped(global->player.money()));
    gems->setText(helper::mystring::grouped(global->player.point()));
  };
  show();
  purse.every(0.1f, show);
}
