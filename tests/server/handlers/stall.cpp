// Street booths: when money runs short, somebody goes out and earns some.
#include <algorithm>

#include "app/net/commands/stall.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

namespace {

// Each booth earns 120 every five minutes, which makes 1440 an hour.
constexpr int places = 8, earned_at_once = 120, earn_seconds = 300;

// Gives an iterator into the player's own list, so callers can change the booth or erase it.
auto stallOf(Player& me, int64_t pos) {
  auto& list = *me.of<StallInfoList>().mutable_list();
  const auto found = std::ranges::find(list, int32_t(pos), &StallInfo::pos);
  if (found == list.end()) refuse("这个摊位没有人");
  return found;
}

// Somebody who isn't out yet, at the first free place; none if there is no such person or place.
const StallInfo* open(Player& me, int loan) {
  auto& stalls = me.of<StallInfoList>();
  const auto taken = [&](auto field, int64_t value) { return std::ranges::any_of(stalls.list(), [&](const StallInfo& stall) { return (stall.*field)() == value; }); };
  // Finds the lowest gap: with 1, 2 and 4 taken it is 3. With all eight taken it comes to 9, which
  // the check below turns away.
  int pos = 1;
  while (taken(&StallInfo::pos, pos)) ++pos;
  const auto& staff = me.see<EmployeeInfoList>().list();
  const auto who = std::ranges::find_if(staff, [&](const EmployeeInfo& one) { return !taken(&StallInfo::id_employee, one.id()); });
  if (pos > places || who == staff.end()) return nullptr;
  auto& stall = *stalls.add_list();
  stall.set_pos(pos);
  stall.set_id_employee(who->id());
  stall.set_money(0);
  stall.set_start_time(int32_t(Server::one().now()));
  // STALL_FINISH takes this sum back from the company when the booth closes.
  stall.set_recall_money(loan);
  // The place is the timer's id: the earned handler finds the booth by it, and STALL_FINISH stops
  // the timer by it.
  me.start("earned", earn_seconds, pos);
  return &stall;
}

}  // namespace

SERVE_LIST(STALL_LIST)

SERVE(STALL_COLLECT) {
  if (!request.array_size()) refuse("请选择摊位");
  int money = 0;
  for (const int pos : request.array()) {
    const auto stall = stallOf(me, pos);
    money += stall->money();
    // Emptied while the sum is made, so a place named twice in the request pays only once.
    stall->set_money(0);
    me.push<STALL_CHANGE_NOTIFY>(*stall);
  }
  me.give(MONEY, money);
  answer.set_id(request.array(0));
  answer.set_value(money);
}

SERVE(STALL_FINISH) {
  const auto stall = stallOf(me, request.id());
  if (stall->recall_money() > 0) me.take(MONEY, stall->recall_money());
  if (stall->money() > 0) me.give(MONEY, stall->money());
  answer = *stall;
  // A timer left running would look for a booth that is gone. The erase comes last, since stall is
  // not valid after it.
  me.stop("earned", stall->pos());
  me.of<StallInfoList>().mutable_list()->erase(stall);
}

WHEN(earned) {
  const auto stall = stallOf(me, id);
  stall->set_money(stall->money() + earned_at_once);
  stall->set_last_update_time(int32_t(Server::one().now()));
  me.push<STALL_CHANGE_NOTIFY>(*stall);
  // Sets the next payment; without it the booth would earn only once.
  me.start("earned", earn_seconds, id);
}

LIVED(stall) {
  for (int i = 0; i < 2; ++i) open(me, 0);
}

ORDER(stall, "[LOAN]                         somebody opens a booth, and lends the company money") {
  const int loan = int(order.number());
  const auto* stall = open(order.me(), loan);
  if (!stall) refuse("nobody is left, or no place");
  order.me().give(MONEY, loan);
  order.me().push<STALL_ADD_NOTIFY>(*stall);
}
