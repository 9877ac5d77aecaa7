#include "app/component/spend.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/pop.h"

namespace {

int64_t held(int item) {
  const auto& flags = global->player.getPlayerFlag();
  switch (item) {
    case 3: return flags.aptitude();
    case 7: return flags.data_point();
    case 8: return flags.dev_point();
    case 9: return flags.scope_point_1();
    case 10: return flags.scope_point_2();
    case 11: return flags.scope_point_3();
    default: return global->item.getItemNum(item);
  }
}

}  // namespace

Cost missing(const Cost& cost) {
  Cost lacks;
  for (const auto& [item, count] : cost)
    if (const int64_t missing = count - held(item); missing > 0) lacks.emplace_back(item, missing);
  return lacks;
}

bool spend(const Cost& cost, std::function<void()> request, Spending how) {
  how.lack.need = missing(cost);
  if (!how.lack.need.empty()) {
    how.lack.back_fun = std::move(request);
    if (how.leave) how.leave();
    doors::shortfall(how.lack);
    return false;
  }
  if (how.ask.text.empty() || !app.config.game.GOLD_CONFIRM_OPEN) {
    request();
    return true;
  }
  how.ask.func = std::move(request);
  if (how.ask.sure.empty()) how.ask.sure = LANG("GOLD_CONFIRM_BTN2_NAME");
  helper::pop::goldconfirm(how.ask);
  return true;
}
