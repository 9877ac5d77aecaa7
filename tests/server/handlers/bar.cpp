// The bar: presents for the staff, and what comes of it when many like the company.
#include <algorithm>

#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/like_achieve.h"
#include "app/csv/tables/like_need.h"
#include "app/global/employee.h"
#include "app/net/commands/staff.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tasks.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

constexpr int gifts_at_once = 10;
enum Award { open = 0, ready = 1, claimed = 2 };

// How much of what one gives is welcome: twice, three and four times as much now and then.
int luck() {
  // A roll of 80 still gives 1, 81 gives 2, 94 gives 3 and 99 gives 4.
  const int dice = stage::random(1, 100);
  return dice > 98 ? 4 : dice > 93 ? 3 : dice > 80 ? 2 : 1;
}

// One gift may lift several levels. With 90 points, 100 needed and 130 more, 220 - 100 leaves 120
// for the next level; refresh runs in each round because the loop compares with next_like_exp
// again.
void befriend(EmployeeInfo& employee, int64_t more) {
  int64_t exp = employee.like_exp() + more;
  while (employee.next_like_exp() > 0 && exp >= employee.next_like_exp()) {
    exp -= employee.next_like_exp();
    employee.set_like_lv(employee.like_lv() + 1);
    refresh(employee);
  }
  // With no next level there is nothing to save for, so the rest is dropped.
  employee.set_like_exp(employee.next_like_exp() > 0 ? int32_t(exp) : 0);
}

// Worked out anew each time, except for what was claimed: that is noted, and stays claimed even if
// friends leave later.
int stateOf(Player& me, const csv::LikeAchieve& award) {
  if (me.notes("bar")["claimed"].contains(std::to_string(award.id))) return claimed;
  const auto friends = std::ranges::count_if(me.employees().list(), [&](const auto& who) { return who.like_lv() >= award.like_lv; });
  return friends >= award.count ? ready : open;
}

}  // namespace

SERVE(EMPLOYEE_SEND_GIFT) {
  // Three numbers: the employee, the item and how many of it.
  if (request.array_size() != 3) refuse("这份礼物送不出去");
  auto& employee = me.employee(request.array(0));
  const int64_t gift = request.array(1), count = request.array(2);
  const auto likes = csv::like_need(csv::employee(EmployeeManager::kindOf(employee.employee_id()))->species);
  // The test against 0 keeps an empty need in the table from passing as a gift.
  if (!likes || gift <= 0 || (gift != likes->need1 && gift != likes->need2)) refuse("人家不喜欢这个");
  if (count < 1 || count > gifts_at_once) refuse("这份礼物送不出去");
  if (employee.next_like_exp() <= 0) refuse("你们已经是最好的朋友了");
  // Taken only after the checks above, so a gift they refuse costs nothing.
  me.take(int(gift), count);
  const int64_t worth = csv::item(gift)->like;
  // Luck is rolled for each piece: three worth 10 with luck 1, 1 and 3 make 50. The answer lists
  // every roll beside the sum.
  for (int64_t i = 0; i < count; ++i) {
    auto& one = *answer.mutable_exps()->add_array();
    one.set_id(int32_t(worth));
    one.set_value(luck());
    answer.set_exp(answer.exp() + int32_t(one.value() * worth));
  }
  // The talent raises the sum once, not each piece, and befriend gets the raised figure.
  answer.set_exp(int32_t(grown(answer.exp(), talent(employee, Base_pb::TALENT_TYPE_LIKE_EXP_PER))));
  befriend(employee, answer.exp());
  tell(me, employee);
  ::count(me, "gift_num", int(count));
  *answer.mutable_info() = employee;
}

SERVE(LIKE_ACHIEVE_LIST) {
  for (const auto& row : csv::like_achieve) {
    auto& award = *answer.add_list();
    award.set_id(int32_t(row.id));
    award.set_status(stateOf(me, row));
  }
}

SERVE(LIKE_ACHIEVE_REWARD) {
  const auto award = csv::like_achieve(request.id());
  if (!award || stateOf(me, *award) != ready) refuse("这份奖励还不能领");
  // Noted before the reward is given, so that stateOf refuses the next request.
  me.notes("bar")["claimed"][std::to_string(award->id)] = true;
  answer = reward(me, csv::pairs(award->rewards_type, award->rewards_count));
}

LIVED(bar) {
  for (const int gift : {22301, 22303, 22305}) me.give(gift, 12);
  for (const int cap : {22510, 22511, 22512}) me.give(cap, 35);
}

ORDER(friends, "[LEVEL]  all of the staff like the company that well") {
  const int level = int(std::clamp<int64_t>(order.number(1), 0, 50));
  for (auto& employee : *order.me().employees().mutable_list()) {
    employee.set_like_lv(level);
    employee.set_like_exp(0);
    tell(order.me(), employee);
  }
}
