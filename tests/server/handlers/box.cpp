// Treasure boxes: won by play, unlocked one after the other of each kind, opened when their time is up.
#include "app/net/commands/box.h"

#include <algorithm>

#include "app/helper/logic.h"
#include "server/boxes.h"
#include "server/economy.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"
#include "stage/loop.h"

using LogicMsg_pb::TimeBoxInfo, LogicMsg_pb::TimeBoxInfoList;

namespace {

constexpr int first_item = 12;  // the boxes as things: 12 to 15
constexpr int most = 99;

auto boxOf(Player& me, int kind) { return me.row<TimeBoxInfoList>(&TimeBoxInfo::type, kind, "没有这种宝箱"); }

// The dot shows when a box still waits to be started or its time is up. One that is counting down
// doesn't light it, and neither does an empty list. It reads the stored times, so it has to run
// after they have changed.
void dot(Player& me) {
  const auto& list = me.of<TimeBoxInfoList>().list();
  me.flags().set_box_red(std::ranges::any_of(list, [](const auto& box) { return !box.begin_time() || box.end_time() <= Server::one().now(); }));
}

}  // namespace

void winBox(Player& me, int kind) {
  auto& boxes = *me.of<TimeBoxInfoList>().mutable_list();
  auto box = std::ranges::find(boxes, kind, &TimeBoxInfo::type);
  if (box == boxes.end()) {
    auto& fresh = *boxes.Add();
    fresh.set_type(kind);
    fresh.set_begin_time(0);
    fresh.set_end_time(0);
    // Adding a row may move the list's storage, so the iterator is taken anew.
    box = boxes.end() - 1;
  }
  box->set_num(std::min(most, box->num() + 1));
  dot(me);
  me.push<TIME_BOX_NUM_CHANGE_NOTIFY>();
}

SERVE_LIST(TIME_BOX_LIST)

SERVE(TIME_BOX_START) {
  const auto box = boxOf(me, request.id());
  if (box->begin_time()) refuse("这个宝箱已经在解锁了");
  box->set_begin_time(int32_t(Server::one().now()));
  // The timer goes by the kind, which lets TIME_BOX_SPEED_UP stop it, and what start returns
  // becomes the end time. The clamp keeps the table index within 1 to 4.
  box->set_end_time(int32_t(me.start("box_unlocked", economy::box_seconds.at(size_t(std::clamp(box->type(), 1, 4))), box->type())));
  dot(me);
  answer = *box;
}

WHEN(box_unlocked) { dot(me); }

SERVE(TIME_BOX_SPEED_UP) {
  const auto box = boxOf(me, request.id());
  const int64_t now = Server::one().now();
  if (!box->begin_time() || box->end_time() <= now) refuse("这个宝箱不用等了");
  me.take(POINT, helper::logic::getPrice(box->end_time(), now));
  me.stop("box_unlocked", box->type());
  // An end equal to now counts as over: TIME_BOX_FINISH refuses only a later one, so the box opens
  // within the same second.
  box->set_end_time(int32_t(now));
  dot(me);
  answer = *box;
}

SERVE(TIME_BOX_FINISH) {
  const auto box = boxOf(me, request.id());
  if (!box->begin_time() || box->end_time() > Server::one().now()) refuse("这个宝箱还打不开");
  // Kept aside, because the row may be erased below while the reward still needs the kind: kind 3
  // opens thing 12 + 3 - 1 = 14.
  const int kind = box->type();
  box->set_num(box->num() - 1);
  box->set_begin_time(0);
  box->set_end_time(0);
  if (box->num() <= 0) me.of<TimeBoxInfoList>().mutable_list()->erase(box);
  me.flags().set_box_unlock_total(me.flags().box_unlock_total() + 1);
  dot(me);
  count(me, "box_open");
  answer = reward(me, contents(first_item + kind - 1, me.info().level()));
  answer.set_type(kind);
}

BORN(box) {
  auto& box = *me.of<TimeBoxInfoList>().add_list();
  box.set_type(1);
  box.set_num(1);
  box.set_begin_time(0);
  box.set_end_time(0);
  dot(me);
}

LIVED(box) {
  for (int kind = 1; kind <= 4; ++kind) winBox(me, kind);
}

ORDER(box, "KIND  a treasure box, 1 to 4") { winBox(order.me(), int(std::clamp<int64_t>(order.number(1), 1, 4))); }
