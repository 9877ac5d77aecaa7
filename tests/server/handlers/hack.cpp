// Hacking other companies, being hacked, and standing guard.
#include "app/net/commands/hack.h"

#include <algorithm>
#include <numeric>

#include "app/comm/abilities.h"
#include "app/comm/markup.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/global/employee.h"
#include "app/global/hack.h"
#include "app/helper/mystring.h"
#include "app/helper/sale.h"
#include "app/net/commands/chat.h"
#include "app/net/commands/sale.h"
#include "server/economy.h"
#include "server/mail.h"
#include "server/ranking.h"
#include "server/serve.h"
#include "server/staff.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

namespace {

// A kind is also a position: its row stands at kind - 1 in the attack lists, the guard lists and
// the price tables, so speed is the third row. Renumbering would break all of these.
enum Kind { coins = 1, fans = 2, speed = 3 };
// Goes into an employee's is_in_hack. Whatever isn't zero makes hacker() turn him away, so one
// person can't attack and guard at once.
enum Busy { free_again, hacks, guards };
constexpr int kinds = 3, kept = 40;
// The attack time holds for attacks by companies that nobody plays and is the base of the
// slowdown. A player's own attack lasts as long as his employee needs.
constexpr int attack_seconds = 600, shield_seconds = 1800, grudge_seconds = 900;

// The rows are built in the order of their types, which is what lets Company::hack() pick one by
// its index.
HackInfoList threeRows(int64_t company) {
  HackInfoList list;
  for (int type = 1; type <= kinds; ++type) {
    auto& hack = *list.add_list();
    hack.set_account_id(company);
    hack.set_type(type);
  }
  return list;
}

// A player, or one of the league's companies that nobody plays.
struct Company {
  explicit Company(Player& who) : id(who.id()), player(&who) {}
  // One of the two pointers is set from here on, never both: the league is asked only if no player
  // has that id.
  explicit Company(int64_t id) : id(id), player(Server::one().playerById(id)) {
    if (!player) rival = ranking::rival(id).row;
    if (!player && !rival) refuse("没有这家公司");
  }
  int64_t id;
  Player* player;
  RankInfo* rival = nullptr;
  std::string name() const { return player ? player->info().name() : rival->name(); }
  // A league company has no player to keep its rows, so they lie in the world's store under its id
  // and are made when first asked for.
  HackInfoList& hacks() const {
    if (player) return player->of<HackInfoList>();
    auto& list = Server::one().world().of<HackInfoList>("company " + std::to_string(id));
    if (!list.list_size()) list = threeRows(id);
    return list;
  }
  // The kind may come straight from a request, so it is checked before it becomes an index.
  HackInfo& hack(int64_t kind) const {
    if (kind < 1 || kind > kinds) refuse("没有这种攻击");
    return *hacks().mutable_list(int(kind) - 1);
  }
  void tell(const HackInfo& changed) const {
    if (player) player->push<HACK_INFO_CHANGE_NOTIFY>(changed);
  }
};

// ---- What comes of it ----

void slowSales(Player& me, int seconds) {
  const int64_t now = Server::one().now();
  for (auto& sale : *me.of<SaleInfoList>().mutable_list()) {
    // Sales that have already ended can't be slowed any more.
    if (sale.end_time() <= now) continue;
    SaleInfo later = sale;
    // Both ends move by the same amount, so the sale keeps its length but has earned less by now.
    later.set_begin_time(sale.begin_time() + seconds);
    later.set_end_time(sale.end_time() + seconds);
    if (helper::sale::earned(later, now) < sale.collect_amount()) continue;  // that money is in his purse already
    sale = later;
    // The end has moved, so the old timer must go, or the sale would be sold out at its former
    // time.
    me.stop("sold_out", sale.id());
    me.startUntil("sold_out", sale.end_time(), sale.id());
  }
  me.push<SALE_LIST>(me.see<SaleInfoList>());  // a single sale's notice carries only whether it is collected
}

// Nobody loses more than he hardly notices.
int64_t takeFrom(const Company& target, int kind, int64_t wanted) {
  // For speed the result is the percentage, not an amount, and the wanted value plays no part. A
  // company without a player has no sales to slow, but reports the same number.
  if (kind == speed) {
    if (target.player) slowSales(*target.player, attack_seconds * economy::slowed_percent / 100);
    return economy::slowed_percent;
  }
  if (kind == coins) {
    // The limit is a twentieth: whoever has 1000 coins loses 50 at most. The assignment inside the
    // call matters, for the lowered amount is also what gets returned, and so what the attacker
    // earns.
    if (target.player) target.player->take(MONEY, wanted = std::min(wanted, target.player->has(MONEY) / 20));
    return wanted;
  }
  // A league company keeps its fans as the value of its row in the ranking.
  const int64_t all = target.player ? target.player->info().fans() : target.rival->value();
  wanted = std::min(wanted, all / 20);
  if (target.player)
    target.player->info().set_fans(int32_t(all - wanted));
  else
    target.rival->set_value(int32_t(all - wanted));
  return wanted;
}

// Why he has more now, or less.
void tellEffect(Player& me, const Company& other, int kind, int64_t value, bool attacked) {
  // Kind and side make up the key, such as SERVER_HACKED_1 for stolen coins. A value of 0 picks
  // the STOPPED text, whether a guard was there or there was nothing to take.
  const std::string key = std::string(attacked ? "SERVER_HACK_" : "SERVER_HACKED_") + (value ? std::to_string(kind) : "STOPPED");
  say(me, LANG(key, {{"name", withoutTags(other.name())}, {"num", helper::mystring::grouped(value)}}));
}

void note(Player& me, const Company& other, int kind, int64_t value, bool attacked) {
  auto& log = *me.of<HackRecordList>().mutable_list();
  auto& record = *log.Add();
  record.set_id(Server::one().newId());
  record.set_account_id(me.id());
  record.set_vs_id(other.id);
  record.set_vs_name(other.name());
  record.set_time(int32_t(Server::one().now()));
  record.set_type(kind);
  record.set_value(int32_t(value));
  record.set_is_atk(attacked);
  if (kind == speed) record.set_seconds(value ? attack_seconds : 0);
  // Each call adds one record, so dropping the oldest one is enough to stay at forty.
  if (log.size() > kept) log.erase(log.begin());
}

// Adds just the rows that are still lacking, in order of type, so calling it again changes
// nothing.
HackDefInfoList& guardsOf(Player& me) {
  auto& guards = me.of<HackDefInfoList>();
  for (int type = guards.list_size() + 1; type <= kinds; ++type) guards.add_list()->set_type(type);
  return guards;
}
// Null means that nobody stands guard: either no player owns the company, or the row has no
// employee.
HackDefInfo* guardOf(const Company& target, int kind) {
  if (!target.player) return nullptr;
  auto& guard = *guardsOf(*target.player).mutable_list(kind - 1);
  return guard.id_employee() ? &guard : nullptr;
}

// Timers and guard rows hold only an id, and its owner may be gone by the time they run out.
void release(Player& me, int64_t employee) {
  auto& staff = *me.employees().mutable_list();
  const auto found = std::ranges::find(staff, employee, &EmployeeInfo::id);
  if (found == staff.end()) return;  // he has left the company
  found->set_is_in_hack(free_again);
  tell(me, *found);
}

// The employee is released before his id is wiped from the row, since that id is the only way to
// find him.
void dismiss(Player& me, HackDefInfo& guard) {
  me.stop("guarded", guard.type());
  release(me, guard.id_employee());
  guard.set_id_employee(0);
  guard.set_expire_time(0);
}

// The attack is over: whoever stands guard has stopped it, or it has had its effect. The company is safe for a while.
void finish(const Company& from, const Company& target, int kind, int64_t wanted) {
  int64_t value = 0;
  // A guard leaves the value at 0, so nothing is taken. His block is counted first, and on
  // reaching guard_blocks he is dismissed before the notice goes out, so that it shows the post
  // already empty.
  if (auto* guard = guardOf(target, kind)) {
    guard->set_def_times(guard->def_times() + 1);
    if (guard->def_times() >= prices::guard_blocks) dismiss(*target.player, *guard);
    target.player->push<HACK_DEF_CHANGE_NOTIFY>(*guard);
  } else {
    value = takeFrom(target, kind, wanted);
  }
  // The attacker gets what was really taken, not what he hoped for. A slowdown earns him nothing.
  if (from.player && kind == coins) from.player->give(MONEY, value);
  if (from.player && kind == fans) from.player->info().set_fans(int32_t(from.player->info().fans() + value));
  // Both sides get a record and a message, each naming the other. The address comparison tells
  // which of them attacked.
  for (const auto& [company, other] : {std::pair(&from, &target), std::pair(&target, &from)})
    if (company->player) {
      note(*company->player, *other, kind, value, company == &from);
      tellEffect(*company->player, *other, kind, value, company == &from);
    }
  // Clearing the attacker comes before the notices below, so that the client sees the finished
  // row.
  target.hack(kind).set_from_id(0);
  target.hack(kind).set_expire_time(0);
  // The shield covers all three kinds, not only the one that was attacked.
  for (auto& hack : *target.hacks().mutable_list()) {
    hack.set_buff_expire(int32_t(Server::one().now() + Server::one().lasting(shield_seconds)));
    target.tell(hack);
  }
}

// Leaves the expiry to the caller, because the two sorts of attack run on different timers.
HackInfo& begin(const Company& from, const Company& target, int kind, int employee, int64_t value) {
  auto& hack = target.hack(kind);
  hack.set_from_id(from.id);
  hack.set_from_name(from.name());
  hack.set_employee_id(employee);
  hack.set_value(int32_t(value));
  return hack;
}

// A company that nobody plays attacks one.
void attack(int64_t from, Player& target, int kind) {
  const Company victim(target);
  const int level = target.info().level();
  // Without an employee the victim's own level sets the size of the loot, with an ability sum of
  // 0.
  auto& hack = begin(Company(from), victim, kind, 0, kind == coins ? economy::hackedMoney(level, 0) : economy::hackedFans(level, 0));
  target.stop("hacked", kind);
  // The timer's id is the kind, by which WHEN(hacked) finds the row again.
  hack.set_expire_time(int32_t(target.start("hacked", attack_seconds, kind)));
  victim.tell(hack);
}

// A row is open when no attack runs on it and its shield has run out.
bool open(const HackInfo& hack) { return !hack.from_id() && hack.buff_expire() < Server::one().now(); }

EmployeeInfo& hacker(Player& me, int64_t id) {
  auto& employee = me.employee(id);
  if (!EmployeeManager::isHacker(employee.employee_id())) refuse("这位不是黑客");
  if (employee.is_in_hack()) refuse("这位正忙着呢");
  return employee;
}

}  // namespace

// ---- Attacks ----

SERVE(HACK_INFO_LIST) { answer = Company(request.id()).hacks(); }

SERVE(HACK_ATK) {
  if (request.target_id() == me.id()) refuse("不能黑自己");
  const Company target(request.target_id());
  if (!open(target.hack(request.type()))) refuse("现在黑不进去");
  auto& employee = hacker(me, request.id_employee());
  const auto can = abilities(employee.final_attrs());
  const double sum = std::accumulate(can.begin(), can.end(), 0.);
  const int kind = request.type(), level = employee.level();
  // The price is due only after the checks above, so a refused attack costs nothing.
  me.take(MONEY, prices::hack.at(size_t(kind) - 1));
  // Speed takes the second branch too, but takeFrom() ignores that figure.
  const int64_t loot = kind == coins ? economy::hackedMoney(level, sum) : economy::hackedFans(level, sum);
  auto& hack = begin(Company(me), target, kind, employee.employee_id(), grown(loot, talent(employee, Base_pb::TALENT_TYPE_HACK_EFFECT_PER)));
  hack.set_id_employee(employee.id());
  const int64_t seconds = grown(hackSeconds(employee), talent(employee, Base_pb::TALENT_TYPE_HACK_ATK_TIME_PER));
  // The timer carries the employee's id. Both it and id_employee must be in the row before it is
  // copied into "attacks", where WHEN(hack_done) searches for that id.
  hack.set_expire_time(int32_t(me.start("hack_done", double(seconds), employee.id())));
  *me.of<HackInfoList>("attacks").add_list() = hack;
  employee.set_is_in_hack(hacks);
  tell(me, employee);
  target.tell(hack);
  // The id serves only as a yes or no: all records of attacks by this target are marked as
  // avenged.
  if (request.revenge_id())  // for the last time that they came
    for (auto& record : *me.of<HackRecordList>().mutable_list())
      if (!record.is_atk() && record.vs_id() == target.id) record.set_revenged(1);
  answer = hack;
}

// The employee is freed first, so he comes back even if no attack is found under his id.
WHEN(hack_done) {
  release(me, id);
  auto& attacks = *me.of<HackInfoList>("attacks").mutable_list();
  const auto mine = std::ranges::find(attacks, id, &HackInfo::id_employee);
  if (mine == attacks.end()) return;
  // A copy, because erasing the entry would leave the reference pointing at something else.
  const HackInfo done = *mine;
  attacks.erase(mine);
  const Company target(done.account_id());
  finish(Company(me), target, done.type(), done.value());
  // Companies without a person behind them strike back after a quarter of an hour. The timer's id
  // is the attacked company's.
  if (!target.player || target.player->account.starts_with("robot")) me.start("hit_back", grudge_seconds, target.id);
}

WHEN(hit_back) {
  const int kind = stage::random(1, kinds);
  // If the kind that was drawn is under attack or shielded, the revenge is dropped, not put off.
  if (open(me.of<HackInfoList>().list(kind - 1))) attack(id, me, kind);
}

WHEN(hacked) {
  const HackInfo done = me.of<HackInfoList>().list(int(id) - 1);
  // No attacker in the row means that this attack is already over.
  if (!done.from_id()) return;
  finish(Company(done.from_id()), Company(me), done.type(), done.value());
}

// What the player did comes in the order in which he did it, what was done to him with the last first: so they are read.
SERVE(HACK_RECORD_LIST) {
  const auto& log = me.see<HackRecordList>().list();
  for (const auto& record : log)
    if (record.is_atk()) *answer.add_list() = record;
  for (auto record = log.rbegin(); record != log.rend(); ++record)
    if (!record->is_atk()) *answer.add_list() = *record;
}

// ---- Guards ----

SERVE(HACK_DEF_LIST) { answer = guardsOf(me); }

SERVE(HACK_DEF_SET) {
  // Called for its effect: the row looked up next must exist.
  guardsOf(me);
  const auto guard = me.row<HackDefInfoList>(&HackDefInfo::type, request.value(), "没有这种攻击");
  if (guard->id_employee()) refuse("这里已经有人守着了");
  auto& employee = hacker(me, request.id());
  me.take(MONEY, prices::hack_guard.at(size_t(guard->type()) - 1));
  guard->set_id_employee(employee.id());
  // The count starts afresh, or a new guard would inherit the blocks of the one before him.
  guard->set_def_times(0);
  guard->set_expire_time(int32_t(me.start("guarded", prices::guard_seconds, guard->type())));
  employee.set_is_in_hack(guards);
  tell(me, employee);
  answer = *guard;
}

WHEN(guarded) {
  auto& guard = *me.of<HackDefInfoList>().mutable_list(int(id) - 1);
  dismiss(me, guard);
  me.push<HACK_DEF_CHANGE_NOTIFY>(guard);
}

// ---- From the first day on ----

BORN(hack) { me.of<HackInfoList>() = threeRows(me.id()); }

// Once a day one of its rivals pays a company of the league a visit.
DAY(hack) {
  // At most one prowler waits at a time. He comes an hour after the daily call.
  if (ranking::takesPart(me) && !me.account.starts_with("robot") && !me.waits("prowler")) me.start("prowler", 3600);
}
WHEN(prowler) {
  const auto rivals = ranking::group(me.info().rank_id());
  const auto& one = stage::oneOf(rivals);
  const int kind = stage::random(1, kinds);
  // The group may yield the player himself, and then nobody comes that day.
  if (one.id() != me.id() && open(me.of<HackInfoList>().list(kind - 1))) attack(one.id(), me, kind);
}

LIVED(hack) {
  const auto robots = Server::one().robots();
  // The made-up past below needs three robots to name.
  if (robots.size() < 3) return;
  const auto robot = [&](size_t i) { return Company(*robots[i]); };
  note(me, robot(1), fans, 12, false);
  note(me, robot(0), coins, 2600, true);
  note(me, robot(2), speed, economy::slowed_percent, false);
  attack(robots.back()->id(), me, coins);
}

ORDER(hack, "KIND  a robot hacks the player: 1 money, 2 fans, 3 speed") { attack(Server::one().robots().front()->id(), order.me(), int(order.number(1))); }
ORDER(hacked, "all attacks that run are over") {
  auto& me = order.me();
  // Attacks by the player end by employee, those against him, further down, by kind.
  for (const auto& hack : me.see<HackInfoList>("attacks").list()) me.start("hack_done", 0.01, hack.id_employee());
  for (const auto& hack : me.see<HackInfoList>().list())
    if (hack.from_id()) me.start("hacked", 0.01, hack.type());
}
