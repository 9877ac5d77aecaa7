/*
 * Keeps the server's clock and the values of the activity buttons.
 */
#include "app/global/comm.h"

#include <utility>

#include "app/config/lang.h"
#include "app/global/hears.h"
#include "app/net/commands/promotion.h"
#include "app/system/upward.h"

void CommManager::updateServerTime(int64_t seconds, bool from_server) {
  server_time = seconds;
  if (!from_server) return;
  // Even a late time becomes the new base. The first has none to compare with, and a gap of
  // exactly 200 passes.
  const auto before = std::exchange(last_heart_time, seconds);
  if (!before || seconds - *before <= 200) return;
  global->toggleAccount();
  upward::toast(LANG("AWAY_TOO_LONG"));
}

IN_GAME(ACTIVE_BTN_NOTIFY, aloud) {
  auto& buttons = global->comm.active_buttons;
  buttons.clear();
  // Ids count from 1 in the order sent: values 5 and 0 become 1:5 and 2:0.
  for (const int value : answer.array()) buttons.emplace(int(buttons.size()) + 1, value);
}
IN_GAME(ACTIVE_BTN_NOTIFY_SINGLE, aloud) { global->comm.active_buttons[answer.id()] = answer.value(); }
