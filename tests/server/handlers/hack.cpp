// Hacking other companies, and being hacked.
#include "app/net/commands/hack.h"

#include <algorithm>

#include "server/serve.h"

using namespace LogicMsg_pb;

namespace {

constexpr int kinds = 3, attack_seconds = 600, shield_seconds = 1800;

HackInfo& hackOf(Player& target, int64_t kind) {
  if (kind < 1 || kind > kinds) refuse("没有这种攻击");
  return *target.of<HackInfoList>().mutable_list(int(kind) - 1);
}

void attack(Player& from, Player& target, int kind) {
  auto& hack = hackOf(target, kind);
  hack.set_from_id(from.id());
  hack.set_from_name(from.info().name());
  hack.set_employee_id(from.employees().list_size() ? from.employees().list(0).employee_id() : 111);
  hack.set_value(100 * kind);
  target.stop("hacked", kind);
  hack.set_expire_time(int32_t(target.start("hacked", attack_seconds, kind)));
  target.push<HACK_INFO_CHANGE_NOTIFY>(hack);
}

}  // namespace

SERVE(HACK_INFO_LIST) {
  auto* target = Server::one().playerById(request.id());
  if (!target) refuse("没有这家公司");
  answer = target->see<HackInfoList>();
}

// The attack is over; the company has its shield for a while.
WHEN(hacked) {
  auto& hack = hackOf(me, id);
  hack.set_from_id(0);
  me.push<HACK_INFO_CHANGE_NOTIFY>(hack);
  auto& shield = hackOf(me, kinds);
  shield.set_buff_expire(int32_t(Server::one().now() + Server::one().lasting(shield_seconds)));
  me.push<HACK_INFO_CHANGE_NOTIFY>(shield);
}

BORN(hack) {
  for (int type = 1; type <= kinds; ++type) {
    auto& hack = *me.of<HackInfoList>().add_list();
    hack.set_account_id(me.id());
    hack.set_type(type);
  }
}

LIVED(hack) {
  const auto robots = Server::one().robots();
  if (!robots.empty()) attack(*robots.back(), me, 1);
}

ORDER(hack, "KIND  a robot hacks the player: 1 money, 2 fans, 3 speed") { attack(*Server::one().robots().front(), order.me(), int(order.number(1))); }
