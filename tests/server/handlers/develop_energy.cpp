// Tired staff before a game: snacks and diamonds until everybody can start.
#include <algorithm>
#include <cmath>

#include "app/csv/tables/item.h"
#include "app/net/commands/staff.h"
#include "server/games.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

namespace {

// What was asked for last, since the snacks don't name a studio: who needs how much.
struct Thirst {
  std::vector<EmployeeInfo*> staff;
  int need;
  int missing() const {
    int all = 0;
    for (const EmployeeInfo* one : staff) all += std::max(0, need - one->energy());
    return all;
  }
};
Thirst thirst(Player& me) {
  const auto& asked = me.notes("develop")["thirst"];
  if (asked.is_null()) refuse("大家都精神着呢");
  return {freeStaff(me, me.studio(asked["studio"])), asked["need"]};
}

void refresh(Player& me, EmployeeInfo& one, int energy) {
  one.set_energy(std::min(energy, one.energy_max()));
  me.push<EMPLOYEE_CHANGE_NOTIFY>(one);
}

}  // namespace

// The studio, the platform, the copies; back: the energy of all of them when each has enough.
SERVE(EMPLOYEE_ENERGY_FILL_START) {
  if (request.array_size() < 3) refuse("没有这间工作室");
  const auto& studio = me.studio(int(request.array(0)));
  const auto staff = freeStaff(me, studio);
  if (staff.empty()) refuse("这里没有人能开工");
  const int copies = std::clamp(int(request.array(2)), 1, 10);
  const int need = int(std::ceil(double(energyOf(me, request.array(1))) * copies / double(staff.size())));
  if (std::ranges::any_of(staff, [=](const EmployeeInfo* one) { return one->energy_max() < need; })) refuse("一次做不了这么多");
  me.notes("develop")["thirst"] = {{"studio", studio.no()}, {"need", need}};
  int all = 0;
  for (const EmployeeInfo* one : staff) all += std::max(need, one->energy());
  answer.set_id(all);
}

SERVE(EMPLOYEE_ENERGY_FILL_ITEM) {
  if (!std::ranges::count(ITEM_SNACKS, request.id())) refuse("没有这个道具");
  const auto thirsty = thirst(me);
  if (!thirsty.missing()) refuse("大家都精神着呢");
  me.take(request.id());
  const auto turn = [](const EmployeeInfo* one) { return std::pair(one->energy() >= one->energy_max(), one->energy()); };
  for (int64_t left = csv::item(request.id())->energy; left > 0; --left) {  // bite by bite: whoever is most tired comes next
    EmployeeInfo& one = **std::ranges::min_element(thirsty.staff, {}, turn);
    one.set_energy(std::min(one.energy() + 1, one.energy_max()));
  }
  for (const EmployeeInfo* one : thirsty.staff) me.push<EMPLOYEE_CHANGE_NOTIFY>(*one);
}

SERVE(EMPLOYEE_ENERGY_FILL_POINT) {
  const auto thirsty = thirst(me);
  me.take(POINT, thirsty.missing());
  for (EmployeeInfo* one : thirsty.staff)
    if (one->energy() < thirsty.need) refresh(me, *one, thirsty.need);
}

ORDER(tire, "everybody is worn out") {
  for (auto& one : *order.me().employees().mutable_list()) refresh(order.me(), one, 1);
}
