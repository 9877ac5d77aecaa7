/*
 * Redraws a node whenever the second of the server's clock changes, until the drawing code says
 * that it is done. A countdown label and a priced button both hand such code to tick(), which
 * keeps the number of its timer in the node's own data. A new call thus finds the older timer and
 * stops it.
 */
#include "app/component/countdown.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/logic.h"
#include "app/helper/time.h"

using namespace stage;

namespace {

struct Ticking {
  int timer = 0;
};

// Without `global` the device's clock stands in.
int64_t serverNow() { return global ? global->comm.server_time : deviceTime(); }

// Calls `show` now and whenever a second has gone; it answers whether that was the last time.
void tick(Node& node, std::function<bool()> show) {
  auto& ticking = node.data<Ticking>();
  node.unschedule(std::exchange(ticking.timer, 0));
  if (show()) return;
  // Looking five times a second shows a new second at most about 0.2 s late.
  ticking.timer = node.every(0.2f, [&node, show = std::move(show), last = serverNow()]() mutable {
    if (serverNow() == last) return;
    last = serverNow();
    // `show` may start another tick() on this node; the number then differs, and the new timer
    // must stay.
    const int mine = node.data<Ticking>().timer;
    if (show() && node.data<Ticking>().timer == mine) node.unschedule(std::exchange(node.data<Ticking>().timer, 0));
  });
}

}  // namespace

void countdown(Label& label, int64_t end, Counting how) {
  tick(label, [&label, end, how = std::move(how)] {
    const int64_t left = std::max<int64_t>(0, end - serverNow());
    if (how.say)
      setRich(label, how.say(left));
    else
      label.setText(helper::time::intToCountDownNew(left));
    // Calls a copy, as `ended` may replace the timer that holds this closure.
    if (left == 0 && how.ended) std::function(how.ended)();
    return left == 0;
  });
}

void finishEarly(Node& button, Label& label, int64_t end, std::function<void()> request, GoldConfirm::Offer question) {
  const auto price = [end] { return helper::logic::getPrice(end, serverNow()); };
  tick(button, [&label, price, end] {
    setRich(label, priceTag(ITEM_POINT, price()));
    return serverNow() >= end;
  });
  button.onTouch(app.commClickHandler([price, end, request = std::move(request), question = std::move(question)] {
    if (serverNow() >= end) return;
    auto asked = question;
    if (const auto at = asked.text.find("$num"); at != asked.text.npos) asked.text.replace(at, 4, std::to_string(price()));
    asked.close_time = end;
    spend({{ITEM_POINT, price()}}, request, {.ask = asked});
  }));
}
