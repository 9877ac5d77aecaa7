// The talent market: fairs where people look for work. What a fair costs decides who comes.
#include "app/net/commands/restaurant.h"

#include <algorithm>
#include <array>

#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/mission.h"
#include "app/global/employee.h"
#include "app/net/commands/task.h"
#include "server/serve.h"
#include "server/tables/salon.h"
#include "server/tasks.h"
#include "server/tutorial.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

namespace {

constexpr int not_open = -1, first_guest = 161;
constexpr double half_an_hour = 1800;

struct Fair {
  int vouchers, guests;
  bool special;                // those whom only points bring
  std::array<int, 5> chances;  // of the five qualities, in percent
};
constexpr std::array fairs{Fair{1, 5, false, {45, 43, 12, 0, 0}}, Fair{3, 6, false, {10, 45, 38, 7, 0}}, Fair{0, 6, true, {0, 0, 68, 28, 4}},
                           Fair{0, 8, true, {0, 0, 35, 48, 17}}};

int drawQuality(const Fair& fair) {
  int drawn = stage::random(1, 100), tier = 0;
  for (const int chance : fair.chances) {
    if ((drawn -= chance) <= 0) break;
    ++tier;
  }
  return 10 * tier;
}

void invite(SalonItemInfoList& all, int64_t kind) {
  auto& guest = *all.add_list();
  guest.set_id(all.list_size());
  guest.set_item_id(int32_t(kind));
  guest.set_item_num(1);
  guest.set_price(int32_t(csv::employee(kind)->engage_count));
  guest.set_type(MONEY);
}

bool knows(int64_t kind, int64_t subject) { return std::ranges::count(csv::numbers(csv::employee(kind)->game_subject), subject) > 0; }

// A mission may ask for a game that nobody here knows how to make: somebody comes who does, the least sought-after.
void inviteExpert(Player& me, SalonItemInfoList& all) {
  for (const auto& mission : me.see<MissionInfoList>().list()) {
    const auto row = csv::mission(mission.mission_id());
    if (!row || row->co_type_1 != "develop_match") continue;
    const auto able = [&](const EmployeeInfo& one) { return knows(EmployeeManager::kindOf(one.employee_id()), row->co_type_id_1); };
    if (std::ranges::any_of(me.see<EmployeeInfoList>().list(), able)) continue;
    const csv::Salon* expert = nullptr;
    for (const auto& one : csv::salon)
      if (!one.special && knows(one.item_id, row->co_type_id_1) && (!expert || one.quality < expert->quality)) expert = &one;
    if (expert) return invite(all, expert->item_id);
  }
}

// Nobody comes twice. A company's very first guest is the one for whom its first mission finds a chair.
SalonItemInfoList guests(Player& me, const Fair& fair) {
  SalonItemInfoList all;
  if (learning(me))
    invite(all, first_guest);
  else if (!fair.special)
    inviteExpert(me, all);
  while (all.list_size() < fair.guests) {
    const int quality = drawQuality(fair);
    std::vector<const csv::Salon*> pool;
    for (const auto& row : csv::salon)
      if (row.special == fair.special && row.quality == quality && !std::ranges::count(all.list(), row.item_id, &SalonItemInfo::item_id)) pool.push_back(&row);
    if (pool.empty()) continue;
    invite(all, stage::oneOf(pool)->item_id);
  }
  return all;
}

void over(Player& me) {
  me.of<SalonItemInfoList>().clear_list();
  me.stop("fair_over");
}

}  // namespace

SERVE_LIST(SALON_ITEM_LIST)

// While the tutorial leads a company, its fairs are on the house.
SERVE(SALON_OPEN) {
  if (request.id() < 1 || request.id() > int(fairs.size())) refuse("没有这种招聘会");
  const Fair& fair = fairs[size_t(request.id()) - 1];
  const auto price = GameConfig().TALENT_MARKET_PRICE[size_t(request.id()) - 1];
  if (!learning(me) || price.type != MONEY) me.take({{ITEM_FAIR_VOUCHER, fair.vouchers}, {price.type, price.num}});
  over(me);
  answer = me.of<SalonItemInfoList>() = guests(me, fair);
  me.flags().set_salon_expire_time(int32_t(me.start("fair_over", half_an_hour)));
}

// Whoever works here already leaves his pieces.
SERVE(SALON_HIRE) {
  const auto guest = me.row<SalonItemInfoList>(&SalonItemInfo::id, request.id(), "这位已经走了");
  if (!guest->item_num()) refuse(LANG("ZONE_SHA_KONG"));
  me.take(MONEY, guest->price());
  guest->set_item_num(0);
  me.join(guest->item_id(), 1);
  recount(me);
}

SERVE(SALON_CLOSE) {
  over(me);
  me.flags().set_salon_expire_time(not_open);
}

WHEN(fair_over) { over(me); }

BORN(salon) { me.give(ITEM_FAIR_VOUCHER, 2); }  // the first colleagues are soon found
LIVED(salon) { me.give(ITEM_FAIR_VOUCHER, 3); }
