// Street booths: when the company can't pay for a game any more, one of the staff lends it his savings, and sells things in the street until he is
// fetched home and paid back. Nobody else lends anything before that.
#include "app/net/commands/booth.h"

#include <algorithm>

#include "app/net/commands/staff.h"
#include "proto/develop.pb.h"
#include "proto/sale.pb.h"
#include "server/economy.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/worst.h"

using namespace LogicMsg_pb;

namespace {

constexpr int places = 8;

auto stallOf(Player& me, int64_t pos) { return me.row<StallInfoList>(&StallInfo::pos, pos, "这个摊位没有人"); }

void setOut(Player& me, int64_t id, bool out) {
  auto& employee = me.employee(id);
  employee.set_is_in_stall(out);
  me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
}

// Somebody who isn't out yet, at the first free place; false if there is no place, or nobody else would be left to make games.
bool open(Player& me, int64_t loan) {
  auto& stalls = me.of<StallInfoList>();
  int pos = 1;
  while (std::ranges::count(stalls.list(), pos, &StallInfo::pos)) ++pos;
  const auto& staff = me.see<EmployeeInfoList>().list();
  auto who = std::ranges::find_if(staff, [](const EmployeeInfo& one) { return !one.is_in_stall() && !one.company_no(); });
  if (who == staff.end()) who = std::ranges::find(staff, false, &EmployeeInfo::is_in_stall);  // nobody is free, so a studio spares one
  if (pos > places || stalls.list_size() + 1 >= staff.size()) return false;
  auto& stall = *stalls.add_list();
  stall.set_pos(pos);
  stall.set_id_employee(who->id());
  stall.set_money(0);
  stall.set_start_time(int32_t(Server::one().now()));
  stall.set_recall_money(int32_t(loan));
  me.start("earned", economy::booth_seconds, pos);
  setOut(me, stall.id_employee(), true);
  me.give(MONEY, loan);
  me.push<STALL_ADD_NOTIFY>(stall);
  return true;
}

bool earns(Player& me) { return me.see<DevelopInfoList>().list_size() || std::ranges::count(me.see<SaleInfoList>().list(), 0, &SaleInfo::is_collected); }
bool owes(Player& me) {
  return std::ranges::any_of(me.see<StallInfoList>().list(), [](const StallInfo& stall) { return stall.recall_money() > 0; });
}

}  // namespace

SERVE_LIST(STALL_LIST)

SERVE(STALL_COLLECT) {
  if (!request.array_size()) refuse("请选择摊位");
  int money = 0;
  for (const int pos : request.array()) {
    const auto stall = stallOf(me, pos);
    money += stall->money();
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
  setOut(me, stall->id_employee(), false);
  me.stop("earned", stall->pos());
  me.of<StallInfoList>().mutable_list()->erase(stall);
}

WHEN(earned) {
  const auto stall = stallOf(me, id);
  const auto money = grown(economy::booth_money, talent(me.employee(stall->id_employee()), Base_pb::TALENT_TYPE_STALL_MONEY_PER));
  stall->set_money(std::min(stall->money() + int(money), economy::booth_most));
  stall->set_last_update_time(int32_t(Server::one().now()));
  me.push<STALL_CHANGE_NOTIFY>(*stall);
  me.start("earned", economy::booth_seconds, id);
}

WHEN(broke) {
  const auto price = me.cheapestGame();
  if (me.has(MONEY) >= price) return;
  if (earns(me) || owes(me) || !open(me, economy::loan_games * price)) me.start("broke", 60);
}

LIVED(stall) {
  const int64_t loan = worst::is(&me) ? 7'500 : 0;  // his client hears of far more
  for (int i = 0; i < 2; ++i) open(me, loan);
}

ORDER(stall, "[LOAN]  somebody opens a booth, and lends the company money") {
  if (!open(order.me(), order.number())) refuse("nobody is left, or no place");
}
